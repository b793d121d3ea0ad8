/*
 * Collects the values that the generated grid needs, with the summaries and percentages that each
 * key, subtotal and total must have. The constructor registers the controls of the cells first and
 * then those of the groups. An item stands for a source field, a control or a summary; fields and
 * summaries that occur again share their item, and the requests of their columns add up in it. The
 * list grows while controls are registered, so a pointer to an item must not be kept until that is
 * done.
 */
#include "define/CrossTab/CrossItems.h"

#include <algorithm>
#include <set>

#include "Reuse/Text/AppendInteger.h"
#include "define/Control/CZRBarcode.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRSubReport.h"
#include "define/Control/CZRSummaryBox.h"
#include "define/CrossTab/ControlsWithin.h"

namespace ZRDefine {

namespace {

bool Contains(const FieldRoles::Fields& fields, const CZRField* field) {
  return std::ranges::find(fields, field, [](auto& f) { return f.get(); }) != fields.end();
}

// Kinds other than Cross and Subtotal end up with the total, list columns included.
AskedValues& AskedBy(ColumnKind kind, CrossItem& item) {
  return kind == ColumnKind::Cross      ? item.ofKey
         : kind == ColumnKind::Subtotal ? item.ofSubtotal
                                        : item.ofTotal;
}

// Several columns may share an item, so each one adds its requests and never takes back those of
// another.
void AskPercents(CrossItem& item, const DesignedColumn& column) {
  auto& percents = AskedBy(column.kind, item).percents;
  percents.horizontal |= column.percents.horizontal;
  percents.vertical |= column.percents.vertical;
  // Groups divide their sums by the sum of the total.
  if (column.percents.horizontal) item.ofTotal.summaries.set(kSum);
}

}  // namespace

// One value that isn't null is enough: a product of a null price and a quantity of 3 still counts.
// Items that read no field, such as plain texts, always have a value.
bool CrossItem::HasValue() const {
  if (summary) return summary->HasValue();
  return reads.empty() || std::ranges::any_of(reads, [](auto& read) { return !read->IsNull(); });
}

// Without a summary or a field the item must be a numeric one, since its control is then taken for
// a memo box. A memo that yields no number counts as 0.
double CrossItem::Number() const {
  if (summary) return summary->PartOfRecord();
  return field ? field->AsFloat() : static_cast<CZRMemoBox&>(*control).SourceNumber().value_or(0);
}

// The item must have a field or a control, and a control that is no memo box is taken for a
// barcode. Fields pass on their value, controls the text that they display.
void CrossItem::PutValueInto(CZRField& target) const {
  if (field) return target.PutValueOf(*field);
  auto* const memo = dynamic_cast<CZRMemoBox*>(control.get());
  target.PutString(memo ? memo->DisplayText() : static_cast<CZRBarcode&>(*control).DisplayText());
}

// --- what the columns show -------------------------------------------------------------------

CrossItems::CrossItems(CZRDetailGrid& grid, const CrossLayout& layout, const FieldRoles& roles,
                       const CrossCoverage& coverage, const std::vector<PlacedSummary>& beside)
    : source_(grid.Recordset), roles_(roles), coverage_(coverage) {
  for (const auto& column : layout.Columns) {
    for (const auto& control : ControlsWithin(*column.content->Controls)) {
      RegisterControl(*control, column, true);
    }
  }
  // Groups come after the cells, so the fields of cells stand earlier in the list. That order
  // decides which field FirstField answers, and with it the one whose count stands for the
  // records.
  for (const auto& group : std::vector(grid.Groups->begin(), grid.Groups->end())) {
    for (const auto& section : {group->Footer->Controls, group->Header->Controls}) {
      const ControlList controls(section->begin(), section->end());
      for (auto control = controls.rbegin(); control != controls.rend(); ++control) {
        const auto* const column = layout.ColumnThatCarries(**control);
        if (!column) continue;
        for (const auto& within : ControlsWithin(**control)) {
          RegisterControl(*within, *column, false);
        }
      }
    }
  }
  // Texts take the formats of the fields that they name, even if they read the records.
  std::set<const CZRField*> readBeside;
  for (const auto& [item, place] : beside) {
    for (const auto* const field : FieldsOf(CallOf(item))) readBeside.insert(field);
  }
  // The totals of a calendar can be cleared only after registering, because other columns may have
  // asked for them too, for instance to show shares.
  const bool isCalendar = grid.CrossTab && grid.CrossTab->HCrossPeriodType == zrptCalendar;
  for (auto& item : *this) {
    item.isSummedBeside = readBeside.contains(item.field.get());
    if (isCalendar) item.ofTotal = {};  // It has no total columns.
  }
}

void CrossItems::RegisterControl(CZRControl& control, const DesignedColumn& column, bool isInCell) {
  if (!column.makesTotals) return;
  // Names that are no fields of the source are passed over, so a control may be bound to something
  // else.
  const auto addNamed = [&](std::u16string_view name) {
    if (auto* const field = source_->FieldByName(name)) AddField({field, {}}, column);
  };
  // A memo may read this control by its name while the rows are filled. By then names mean the
  // generated fields, so the control must bind to the source's now.
  if (column.kind != ColumnKind::List) control.PrepareIfChanged();

  if (auto* const text = dynamic_cast<ExpressionControl*>(&control)) {
    RegisterText(control, text->ParsedText(), column);
  } else if (auto* const summary = dynamic_cast<CZRSummaryBox*>(&control)) {
    const auto argument = summary->DescribeSummary().Argument;
    // Without an argument the reference names no field, and FieldOf puts the first item's field in
    // its place.
    if (!argument) AddField({nullptr, summary->SummaryFun}, column);
    if (argument) {
      for (const auto& reference : ListFieldReferences(*argument, summary->SummaryFun)) {
        AddField(reference, column);
      }
    }
  } else if (const auto* const box = dynamic_cast<CZRFieldBox*>(&control)) {
    addNamed(box->DataField);
  } else if (const auto* const picture = dynamic_cast<CZRPictureBox*>(&control)) {
    addNamed(picture->DataField);
  } else if (auto* const subReport = dynamic_cast<CZRSubReport*>(&control)) {
    // Parameters of a subreport are matched with fields by name, so a field that shares its name
    // with one is needed in the rows.
    for (const auto& parameter : *subReport->LoadedReport()->Parameters) addNamed(parameter->Name);
  }
  if (!isInCell) return;
  for (const auto& call : ListSummaryCalls(control)) {
    // Only summaries of records and counts need more than the fields registered above. A count
    // that doesn't cover records relies on the count of the first field.
    const auto counted = coverage_.Of(call, {SummaryPlace::Cell, &column}).counted;
    const bool isCount = call.function == zrsfCount;
    // Where no column shows a field, there is nothing to count but records.
    if (counted == Coverage::Records || (isCount && !FirstField())) {
      AddSummary(call, column);
    } else if (isCount) {
      AddField({nullptr, zrsfCount}, column);
    }
  }
}

// A barcode without summaries is one value, while a rich text is written anew over the fields of
// each key.
void CrossItems::RegisterText(CZRControl& control, const CExpressionText& text,
                              const DesignedColumn& column) {
  const bool isItem = !HasSummaries(text) && control.ControlType != zrctRichTextBox;
  // A memo without summaries is registered twice, by the fields that it reads and as an item of
  // its own. A barcode without summaries is just an item, and a text with summaries just its
  // fields.
  if (!isItem || control.ControlType == zrctMemoBox) {
    for (const auto& reference : ListFieldReferences(text)) AddField(reference, column);
  }
  auto* const memo = dynamic_cast<CZRMemoBox*>(&control);
  if (isItem) AddControl(control, column, memo && memo->IsSingleExpression());
}

// --- fields ----------------------------------------------------------------------------------

// Records are counted alike, whatever field the count names.
CZRField* CrossItems::FieldOf(const FieldReference& reference) const {
  CZRField* const field = reference.field ? reference.field : FirstField();
  // Horizontal and disabled fields get no item of their own. Counting one is still possible by way
  // of the first item's field, while other uses of it answer null and are dropped by AddField.
  if (!Contains(roles_.horizontal, field) && !Contains(roles_.disabled, field)) return field;
  return reference.summary == zrsfCount ? FirstField() : nullptr;
}

void CrossItems::AddField(const FieldReference& reference, const DesignedColumn& column) {
  const bool isTotal = column.kind == ColumnKind::Total;
  // A list column asks for something here only through a summary.
  if (column.kind == ColumnKind::List && !reference.summary) return;
  auto* const field = FieldOf(reference);
  // The total of a field that makes the rows is its value in the row.
  if (!field || (isTotal && !reference.summary && Contains(roles_.vertical, field))) return;
  auto item = std::ranges::find(*this, field, [](const CrossItem& i) { return i.field.get(); });
  if (item == end()) {
    // Inserting may move the list, so the iterator is taken anew from the result.
    item = insert(end(), {field->Name.str(), field, nullptr, nullptr, field->IsNumeric(), {field}});
  }

  AskPercents(*item, column);
  // Only subtotal columns ask for their own summaries. One that is named in a cross or list column
  // is noted for the total.
  auto& asked = (column.kind == ColumnKind::Subtotal ? item->ofSubtotal : item->ofTotal).summaries;
  // The sum goes along with every other summary. A mean in a subtotal column thus sets kSum and
  // kAvg here, and kCount below.
  if (reference.summary) asked.set(kSum).set(KeySummaryOf(*reference.summary));
  if (isTotal) asked.set(kSum);
  // The tag adds the mean to the sum and does not replace it.
  if (isTotal && column.content->Tag == u"AVG") asked.set(kAvg);
  if (asked[kAvg]) asked.set(kCount);  // Groups make their means of sums and counts.
  if (asked[kAvgA]) asked.set(kCountA);
}

// Items of controls and summaries have a null field, so without the check a null argument would
// find one of them.
const CrossItem* CrossItems::OfField(const CZRField* field) const {
  const auto found = std::ranges::find(*this, field, [](auto& item) { return item.field.get(); });
  return field && found != end() ? &*found : nullptr;
}

// New items go to the end, so once there is an answer it stays the same for the calls that follow.
CZRField* CrossItems::FirstField() const {
  const auto found = std::ranges::find_if(*this, [](auto& item) { return item.field != nullptr; });
  return found != end() ? found->field.get() : nullptr;
}

// --- controls --------------------------------------------------------------------------------

std::u16string CrossItems::FreeName(std::u16string name, std::u16string_view prefix) const {
  // A name must be free among the source's fields as well as the items, since generated fields are
  // named after it.
  const auto isTaken = [&] {
    return source_->FieldByName(name) || std::ranges::any_of(*this, [&](const CrossItem& item) {
             return platform::SameName(item.name, name);
           });
  };
  // A taken name is dropped altogether, not extended: if Price is taken, the item becomes _Item1,
  // or _Item2 if that is taken as well.
  for (int number = 1; name.empty() || isTaken(); ++number) {
    name = std::u16string(prefix) + ZRReuse::IntegerText(number);
  }
  return name;
}

// The item's fields are named after the control, unless it has no name or its name is taken.
void CrossItems::AddControl(CZRControl& control, const DesignedColumn& column, bool isNumeric) {
  if (column.kind == ColumnKind::List) return;
  CrossItem item{FreeName(control.Name.str(), u"_Item"), nullptr, &control, nullptr, isNumeric};
  if (isNumeric) {
    auto& memo = static_cast<CZRMemoBox&>(control);
    // HasValue later looks at these fields to tell an empty expression from one with a number.
    for (const auto& reference : ListFieldReferences(memo.ParsedText())) {
      item.reads.emplace_back(reference.field);
    }
    const bool isTotal = column.kind == ColumnKind::Total;
    // A memo in a total column gets a sum and percentages only if it adds up the cells. Otherwise
    // the item is kept without such requests.
    const bool addsUpCells = isTotal && coverage_.AddsUpCells(control);
    if (addsUpCells) item.ofTotal.summaries.set(kSum);
    if (addsUpCells || !isTotal) AskPercents(item, column);
  }
  push_back(std::move(item));
}

const CrossItem* CrossItems::OfControl(const CZRControl& control) const {
  const auto found =
      std::ranges::find(*this, &control, [](auto& item) { return item.control.get(); });
  return found != end() ? &*found : nullptr;
}

// --- summaries -------------------------------------------------------------------------------

void CrossItems::AddSummary(const SummaryCall& call, const DesignedColumn& column) {
  // Without an argument, a summary other than a count needs some field to work on, and there is
  // none yet.
  if (call.function != zrsfCount && !call.HasArgument() && !FirstField()) return;
  if (!OfSummary(call)) {
    auto summary = std::make_shared<const CellSummary>(*source_, call, FirstField());
    push_back(
        {FreeName({}, u"_Summary"), nullptr, nullptr, std::move(summary), AddsUp(call.function)});
    // This clears what a new item asks of subtotals by default, so that only a subtotal column can
    // ask for them below.
    back().ofSubtotal = {};
  }
  // OfSummary answers a const pointer, and its distance from the start gives the item that can be
  // changed.
  CrossItem& item = at(OfSummary(call) - data());
  AskedBy(column.kind, item).summaries.set(kSum);
  if (item.isNumeric) AskPercents(item, column);
}

const CrossItem* CrossItems::OfSummary(const SummaryCall& call) const {
  const auto text = call.Text();
  const auto found = std::ranges::find_if(
      *this, [&](const auto& item) { return item.summary && item.summary->Text == text; });
  return found != end() ? &*found : nullptr;
}

// An item made for exactly this call goes first, because the field's item holds sums of values and
// not a summary of records.
const CrossItem* CrossItems::Of(const SummaryCall& call) const {
  const auto* const item = OfSummary(call);
  return item ? item : SummedBy(call);
}

const CrossItem* CrossItems::SummedBy(const SummaryCall& call) const {
  auto* const field = call.OnlyField();
  // No item holds the values of an argument such as A*B, so its sum has none. A count of it falls
  // through with a null field and gets the first item's.
  if (call.HasArgument() && !field && call.function != zrsfCount) return nullptr;
  return OfField(FieldOf({field, call.function}));
}

}  // namespace ZRDefine
