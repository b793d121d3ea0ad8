#include "define/CrossTab/CrossFields.h"

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Text/AppendInteger.h"
#include "define/Control/CZRMemoBox.h"

namespace ZRDefine {

static constexpr std::uint32_t kTooManyCells = 27158;

CrossFields::CrossFields(const CrossDesign& design, CZRRecordset& generated)
    : Recordset(generated), design_(design) {
  generated.Editable = 1;
  generated.RemoveAllFields();
  for (const auto& source : *design.Grid.Recordset->Fields) {
    if (design.Items.OfField(source.get())) continue;
    auto* const copy = generated.Fields->Add();
    copy->Assign(source.get());
    byName_.emplace(copy->Name.str(), copy);
    ListFields.push_back({source, copy});
  }
}

void CrossFields::AddTotals() { Totals = AddValueFields({ColumnKind::Total}, &CrossItem::ofTotal); }

void CrossFields::AddKey(const CrossKey& key) {
  auto& fields = Keys.emplace_back();
  for (const auto& source : design_.HFields) {
    fields.horizontal.push_back(&AddCopy(*source, source->Name.str() + key.suffix));
  }
  fields.items = AddValueFields(key, &CrossItem::ofKey);
}

void CrossFields::AddSubtotal(const CrossKey& key) {
  const std::size_t first = Subtotals.empty() ? 0 : Subtotals.back().endKey;
  Subtotals.push_back({first, Keys.size(), AddValueFields(key, &CrossItem::ofSubtotal)});
}

std::vector<ValueFields> CrossFields::AddValueFields(const CrossKey& key,
                                                     AskedValues CrossItem::*asked) {
  std::vector<ValueFields> all;
  for (const auto& item : design_.Items) {
    const auto& [summaries, percents] = item.*asked;
    const auto addPercent = [&](Percents which) {
      auto& field = AddField(MakeGeneratedFieldName(item.name, key, kSum, which).shown, zrftFloat);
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
  const auto name = MakeGeneratedFieldName(item.name, key, summary).shown;
  // A count is neither an amount nor a date, whatever it counts.
  const bool isCount = summary == kCount || summary == kCountA;
  if (isCount || (item.isNumeric && key.kind == ColumnKind::Subtotal && summary != kSum)) {
    return AddField(name, zrftFloat);
  }
  CZRField& field = item.field ? AddCopy(*item.field, name) : AddField(name, zrftString);
  if (item.isNumeric) field.SetFieldType(zrftFloat);
  if (key.kind == ColumnKind::Total) field.GetDisplayTextScript = {};
  auto* const memo = dynamic_cast<CZRMemoBox*>(item.control.get());
  if (memo && item.isNumeric && memo->IsSingleExpression()) {
    field.SetFormat(memo->ParsedText().Pieces()[0].expression->GetFormatText());
  }
  return field;
}

CZRField& CrossFields::AddField(const std::u16string& name, ZRFieldType type) {
  auto* const field = Recordset.AddField(name, type);
  byName_.emplace(name, field);
  return *field;
}

CZRField& CrossFields::AddCopy(CZRField& source, const std::u16string& name) {
  CZRField& field = AddField(name, source.FieldType());
  field.Assign(&source);
  field.Name = name;
  field.SetDBFieldName({});
  return field;
}

CZRField* CrossFields::Find(std::u16string_view name) const {
  const auto found = byName_.find(name);
  return found == byName_.end() ? nullptr : found->second;
}

std::u16string CrossFields::SummedName(const CZRField& source, const CrossKey& key,
                                       KeySummary summary, Percents percents) const {
  auto name = MakeGeneratedFieldName(source.Name, key, summary, percents).summed;
  return Find(name) ? name : source.Name.str();
}

// Every row keeps room for all its numbers, also for those that it lacks.
void CrossFields::RequireRoomFor(std::size_t rows) const {
  const std::size_t fields = Recordset.Fields->Count();
  std::size_t rowSize = (fields + 7) / 8;
  for (const auto& field : *Recordset.Fields) rowSize += field->Helper().RawSize();
  if (rows * rowSize < UINT32_MAX) return;
  throw ZRReuse::CZRException(kTooManyCells,
                              {ZRReuse::IntegerText(rows), ZRReuse::IntegerText(Keys.size())});
}

}  // namespace ZRDefine
