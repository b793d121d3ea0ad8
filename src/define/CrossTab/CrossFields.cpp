/*
 * Makes the fields of the generated recordset and finds the one that a generated column is to
 * show. The constructor starts with the fields that belong to a row; AddKey, AddSubtotal and
 * AddTotals then add the value fields that the items ask for. Lookups for repeated columns and
 * subtotals answer from the key or subtotal added last, so a column must be bound before the next
 * one of its kind is added. All new names pass through one set, which keeps them distinct.
 */
#include "define/CrossTab/CrossFields.h"

#include <algorithm>

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Text/AppendInteger.h"
#include "define/Control/CZRMemoBox.h"
#include "user_texts.h"

namespace ZRDefine {

CrossFields::CrossFields(const CrossDesign& design, CZRRecordset& generated)
    : Recordset(generated), design_(design) {
  generated.Editable = 1;
  generated.RemoveAllFields();
  for (const auto& source : *design.Grid.Recordset->Fields) {
    // Reserves the name even if the field is skipped below, so that no value field takes it by
    // accident. AddValueField frees it for a field's own total.
    names_.insert(source->Name.str());
    if (design.Items.OfField(source.get()) && !design.Coverage.IsOfRow(*source)) continue;
    auto* const copy = generated.Fields->Add();
    copy->Assign(source.get());
    ListFields.push_back({source, copy});
  }
}

// --- making fields ---------------------------------------------------------------------------

void CrossFields::AddTotals() { Totals = AddValueFields({ColumnKind::Total}, &CrossItem::ofTotal); }

// The horizontal copies keep the order of Roles.horizontal, because FieldFor finds them by
// position.
void CrossFields::AddKey(const CrossKey& key) {
  auto& fields = Keys.emplace_back();
  for (const auto& source : design_.Roles.horizontal) {
    fields.horizontal.push_back(&AddCopy(*source, source->Name.str() + key.suffix));
  }
  fields.items = AddValueFields(key, &CrossItem::ofKey);
}

// A subtotal covers the keys added since the previous one, so it must be added right after its
// last key. With three keys the first gets 0 to 3, the end excluded; after two more keys the next
// gets 3 to 5.
void CrossFields::AddSubtotal(const CrossKey& key) {
  const std::size_t first = Subtotals.empty() ? 0 : Subtotals.back().endKey;
  Subtotals.push_back({first, Keys.size(), AddValueFields(key, &CrossItem::ofSubtotal)});
}

// Answers one entry for each item, in the order of design_.Items and even if nothing is asked of
// it, since ValueOf finds the entry by the item's index. The member pointer selects whether the
// wishes for keys, subtotals or totals count.
std::vector<ValueFields> CrossFields::AddValueFields(const CrossKey& key,
                                                     AskedValues CrossItem::*asked) {
  std::vector<ValueFields> all;
  for (const auto& item : design_.Items) {
    auto [summaries, percents] = item.*asked;
    // Changes a copy of the wishes. The item itself still tells whether a total column asked for
    // the sum, which FieldOfRow relies on.
    if (key.kind == ColumnKind::Total && item.isSummedBeside) summaries.set(kSum);
    const auto addPercent = [&](Percents which) {
      auto& field = AddField(MakeGeneratedFieldName(item.name, key, kSum, which), zrftFloat);
      field.SetFormat(design_.Settings.PercentFormat);
      return &field;
    };
    auto& fields = all.emplace_back();
    for (std::size_t i = 0; i < summaries.size(); ++i) {
      if (summaries[i]) fields.summaries[i] = &AddValueField(item, key, static_cast<KeySummary>(i));
    }
    if (percents.horizontal) fields.horizontalPercent = addPercent({.horizontal = true});
    if (percents.vertical) fields.verticalPercent = addPercent({.vertical = true});
  }
  return all;
}

CZRField& CrossFields::AddValueField(const CrossItem& item, const CrossKey& key,
                                     KeySummary summary) {
  const auto name = MakeGeneratedFieldName(item.name, key, summary);
  if (item.summary) {
    CZRField& field = AddField(name, zrftFloat);
    item.summary->Define(field);
    return field;
  }
  // The total of a field takes its place, unless the rows have a value of the field.
  const bool isOwnTotal = key.kind == ColumnKind::Total && summary == kSum && item.field;
  // The constructor reserved the source's names. If the total's name is among them, AddField would
  // otherwise number it, as in "Amount_n2".
  if (isOwnTotal && !design_.Coverage.IsOfRow(*item.field)) names_.erase(name);
  // A count is neither an amount nor a date, whatever it counts.
  const bool isCount = summary == kCount || summary == kCountA;
  if (isCount || (item.isNumeric && key.kind == ColumnKind::Subtotal && summary != kSum)) {
    return AddField(name, zrftFloat);
  }
  CZRField& field = item.field ? AddCopy(*item.field, name) : AddField(name, zrftString);
  // Numbers are kept as floating point whatever the source's type. A computed text without a field
  // began as a string just above.
  if (item.isNumeric) field.SetFieldType(zrftFloat);
  if (key.kind == ColumnKind::Total) field.GetDisplayTextScript = {};
  auto* const memo = dynamic_cast<CZRMemoBox*>(item.control.get());
  if (memo && item.isNumeric && memo->IsSingleExpression()) {
    const auto& expression = *memo->ParsedText().Pieces()[0].expression;
    // The format written in the expression wins. Without one, that of its only field serves, if
    // there is such a field.
    const auto format = expression.GetFormatText();
    const auto* const named = format.empty() ? expression.OnlyField() : nullptr;
    field.SetFormat(named ? named->Format.str() : format);
  }
  return field;
}

// Inserting both tests and reserves the name. If "Amount" is taken, "Amount_n2" is tried, then
// "Amount_n3", each made from the wanted name and not from the last attempt.
CZRField& CrossFields::AddField(std::u16string name, ZRFieldType type) {
  const auto wanted = name;
  for (int number = 2; !names_.insert(name).second; ++number) {
    name = wanted + u"_n" + ZRReuse::IntegerText(number);
  }
  return *Recordset.AddField(name, type);
}

CZRField& CrossFields::AddCopy(CZRField& source, const std::u16string& name) {
  CZRField& field = AddField(name, source.FieldType());
  // The name found free is put back after Assign, so that the field stays in step with names_.
  const auto freeName = field.Name;
  field.Assign(&source);
  field.Name = freeName;
  field.SetDBFieldName({});
  return field;
}

// Answers the field itself if the format makes no difference, and else a copy that all users of
// the same field and format share. FillCopies must fill it, as nothing else here gives it a value.
CZRField& CrossFields::ShownAs(CZRField& field, std::u16string_view format) {
  if (field.FieldType() == zrftString || field.Format == format) return field;
  for (const auto& [original, copy] : copies_) {
    if (original == &field && copy->Format == format) return *copy;
  }
  CZRField& copy = AddCopy(field, field.Name.str());
  copy.SetFormat(format);
  copies_.push_back({&field, &copy});
  return copy;
}

// Must run once the originals have their values for the row, or the copies would take stale ones.
void CrossFields::FillCopies() const {
  for (const auto& [field, copy] : copies_) copy->PutValueOf(*field);
}

// --- finding them ----------------------------------------------------------------------------

const std::vector<ValueFields>* CrossFields::LatestFields(ColumnKind kind) const {
  switch (kind) {
    case ColumnKind::Cross: return Keys.empty() ? nullptr : &Keys.back().items;
    case ColumnKind::Subtotal: return Subtotals.empty() ? nullptr : &Subtotals.back().items;
    // List columns share the fields of the totals, since both stand for the whole row.
    case ColumnKind::List:
    case ColumnKind::Total: return Totals.empty() ? nullptr : &Totals;
  }
  return nullptr;
}

// The end is excluded: with four keys a cross column gets 3 to 4. A key or subtotal must exist
// already, or this reads past an empty list. Other columns cover all keys.
std::pair<std::size_t, std::size_t> CrossFields::LatestKeys(ColumnKind kind) const {
  if (kind == ColumnKind::Cross) return {Keys.size() - 1, Keys.size()};
  if (kind == ColumnKind::Subtotal) return {Subtotals.back().firstKey, Subtotals.back().endKey};
  return {0, SIZE_MAX};
}

CrossValue CrossFields::ValueOf(const CrossItem& item, ColumnKind kind, KeySummary summary,
                                Percents percents) const {
  const auto* const all = LatestFields(kind);
  if (!all) return {};
  // The index comes from the address, so the item must be the element of design_.Items and not a
  // copy of it.
  const ValueFields& fields = (*all)[&item - design_.Items.data()];
  CrossValue value{fields.summaries[summary], fields.summaries[summary]};
  // A horizontal percentage is only shown, while the number stays the sum, so groups go on adding
  // amounts. A vertical one replaces both, and groups add up the percentages.
  if (summary == kSum && percents.horizontal && fields.horizontalPercent) {
    value.shown = fields.horizontalPercent;
  } else if (summary == kSum && percents.vertical && fields.verticalPercent) {
    value.shown = value.number = fields.verticalPercent;
  }
  if (!value.number || !value.number->IsNumeric()) return value;
  // Minima and maxima combine by the same function, sums and counts by adding.
  value.ofGroup = {value.number, summary == kMin ? zrsfMin : summary == kMax ? zrsfMax : zrsfSum};
  if (item.IsGathered()) value.ofGroup.ofRecords = item.summary.get();
  // Averages can't be averaged again. Sums of 10 over 2 records and 20 over 3 make 30 over 5,
  // which is 6, while the mean of 5 and 6.67 is 5.83. So the group gets the sum and its count.
  if (summary == kAvg || summary == kAvgA) {
    value.ofGroup = {fields.summaries[kSum], zrsfSum,
                     fields.summaries[summary == kAvg ? kCount : kCountA]};
  }
  return value;
}

// A total column that makes no totals has no fields of its own, so there the field's serve.
CrossValue CrossFields::ValueOf(const SummaryCall& call, const DesignedColumn& column) const {
  const auto covered = design_.Coverage.Of(call, {SummaryPlace::Cell, &column});
  const auto valueOf = [&](const CrossItem* item, KeySummary summary) {
    return item ? ValueOf(*item, column.kind, summary, column.percents) : CrossValue();
  };
  // A summary with an item of its own has its result in the place of the sum, whatever its
  // function. It comes first only if records are counted; otherwise the values of the field's item
  // are preferred.
  const auto own = valueOf(design_.Items.OfSummary(call), kSum);
  if (own.shown && covered.counted == Coverage::Records) return own;
  const auto ofField = valueOf(design_.Items.SummedBy(call), KeySummaryOf(call.function));
  if (ofField.shown || own.shown) return ofField.shown ? ofField : own;
  // All counts are the same, whatever they name.
  return call.function == zrsfCount ? valueOf(design_.Items.SummedBy({zrsfCount}), kCount) : own;
}

CZRField* CrossFields::FieldFor(const CZRField& source, ColumnKind kind) const {
  const auto& horizontal = design_.Roles.horizontal;
  const auto found = std::ranges::find(horizontal, &source, [](auto& f) { return f.get(); });
  if (kind == ColumnKind::Cross && found != horizontal.end()) {
    return Keys.back().horizontal[found - horizontal.begin()];
  }
  const auto* const item = design_.Items.OfField(&source);
  const bool isRepeated = kind == ColumnKind::Cross || kind == ColumnKind::Subtotal;
  // Without a value field in this column the field of the row serves, which may be null.
  auto* const field = item && isRepeated ? ValueOf(*item, kind).shown : nullptr;
  return field ? field : FieldOfRow(source);
}

// Prefers the copy made by the constructor, then the total if a total column asked for it. A sum
// made only for summaries beside the cells doesn't count, and then the answer is null.
CZRField* CrossFields::FieldOfRow(const CZRField& source) const {
  const auto listed =
      std::ranges::find(ListFields, &source, [](auto& field) { return field.source.get(); });
  if (listed != ListFields.end()) return listed->generated;
  const auto* const item = design_.Items.OfField(&source);
  const bool isShown = item && item->ofTotal.summaries[kSum];
  return isShown ? ValueOf(*item, ColumnKind::Total).shown : nullptr;
}

// Every row keeps room for all its numbers, also for those that it lacks.
void CrossFields::RequireRoomFor(std::size_t rows) const {
  const std::size_t fields = Recordset.Fields->Count();
  // One bit for each field, rounded up to whole bytes: ten fields take (10 + 7) / 8 = 2. Copies
  // made by ShownAs take room too, so all fields must exist by now.
  std::size_t rowSize = (fields + 7) / 8;
  for (const auto& field : *Recordset.Fields) rowSize += field->Helper().RawSize();
  // The whole table must stay below 4294967295 bytes. At 1000 bytes a row, 4000000 rows pass and
  // 4300000 throw.
  if (rows * rowSize < UINT32_MAX) return;
  throw ZRReuse::CZRException(TextId::CrossTabTooLarge,
                              {ZRReuse::IntegerText(rows), ZRReuse::IntegerText(Keys.size())});
}

}  // namespace ZRDefine
