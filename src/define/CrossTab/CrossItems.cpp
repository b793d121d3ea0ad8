#include "define/CrossTab/CrossItems.h"

#include <algorithm>

#include "Reuse/Text/AppendInteger.h"
#include "define/Control/CZRBarcode.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRSubReport.h"
#include "define/Control/CZRSummaryBox.h"

namespace ZRDefine {

namespace {

// The controls are held, because the host may change the design during the message that a
// sub-report's file is missing.
ControlList HeldControls(const CZRControls& controls) { return {controls.begin(), controls.end()}; }

void AskPercents(CrossItem& item, const DesignedColumn& column) {
  auto& asked = column.kind == ColumnKind::Cross      ? item.ofKey
                : column.kind == ColumnKind::Subtotal ? item.ofSubtotal
                                                      : item.ofTotal;
  asked.percents.horizontal |= column.percents.horizontal;
  asked.percents.vertical |= column.percents.vertical;
  // Groups divide their sums by the sum of the total.
  if (column.percents.horizontal) item.ofTotal.summaries.set(kSum);
}

}  // namespace

double CrossItem::Number() const {
  return field ? field->AsFloat() : static_cast<CZRMemoBox&>(*control).SourceNumber().value_or(0);
}

void CrossItem::PutValueInto(CZRField& target) const {
  if (field) return target.PutValueOf(*field);
  auto* const memo = dynamic_cast<CZRMemoBox*>(control.get());
  target.PutString(memo ? memo->DisplayText() : static_cast<CZRBarcode&>(*control).DisplayText());
}

CrossItems::CrossItems(CZRDetailGrid& grid, const CrossLayout& layout,
                       std::vector<ZRReuse::RecordField*> excluded)
    : source_(grid.Recordset), excluded_(std::move(excluded)) {
  for (const auto& column : layout.Columns) {
    const bool asksAverage = column.kind == ColumnKind::Total && column.content->Tag == u"AVG";
    for (const auto& control : HeldControls(*column.content->Controls)) {
      RegisterControl(*control, column, asksAverage);
    }
  }
  for (const auto& group : std::vector(grid.Groups->begin(), grid.Groups->end())) {
    for (const auto& controls :
         {HeldControls(*group->Footer->Controls), HeldControls(*group->Header->Controls)}) {
      for (auto control = controls.rbegin(); control != controls.rend(); ++control) {
        const auto* const column = layout.ColumnThatCarries(**control);
        if (column) RegisterControl(**control, *column, false);
      }
    }
  }
}

void CrossItems::RegisterControl(CZRControl& control, const DesignedColumn& column,
                                 bool asksAverage) {
  if (!column.makesTotals) return;
  const auto addNamed = [&](std::u16string_view name) {
    if (auto* const field = source_->FieldByName(name)) AddField({field, {}}, column, asksAverage);
  };
  // A memo may read this control by its name while the rows are filled. By then names mean the
  // generated fields, so the control must bind to the source's now.
  if (column.kind != ColumnKind::List) control.PrepareIfChanged();

  if (auto* const memo = dynamic_cast<CZRMemoBox*>(&control)) {
    RegisterMemo(*memo, column, asksAverage);
  } else if (auto* const summary = dynamic_cast<CZRSummaryBox*>(&control)) {
    const auto argument = summary->DescribeSummary().Argument;
    if (!argument) return AddField({nullptr, summary->SummaryFun}, column, asksAverage);
    for (const auto& reference : ListFieldReferences(*argument, summary->SummaryFun)) {
      AddField(reference, column, asksAverage);
    }
  } else if (const auto* const box = dynamic_cast<CZRFieldBox*>(&control)) {
    addNamed(box->DataField);
  } else if (const auto* const picture = dynamic_cast<CZRPictureBox*>(&control)) {
    addNamed(picture->DataField);
  } else if (auto* const subReport = dynamic_cast<CZRSubReport*>(&control)) {
    for (const auto& parameter : *subReport->LoadedReport()->Parameters) addNamed(parameter->Name);
  } else if (control.ControlType == zrctBarcode) {
    AddControl(control, column, false);
  }
}

void CrossItems::RegisterMemo(CZRMemoBox& memo, const DesignedColumn& column, bool asksAverage) {
  for (const auto& reference : ListFieldReferences(memo.ParsedText())) {
    AddField(reference, column, asksAverage);
  }
  if (!HasSummaries(memo.ParsedText())) AddControl(memo, column, memo.IsSingleExpression());
}

void CrossItems::AddField(const FieldReference& reference, const DesignedColumn& column,
                          bool asksAverage) {
  if (column.kind == ColumnKind::List && !reference.summary) return;
  auto* const field = reference.field ? reference.field : FirstField();
  if (!field || std::ranges::find(excluded_, field) != excluded_.end()) return;
  auto item = std::ranges::find(*this, field, [](const CrossItem& i) { return i.field.get(); });
  if (item == end()) item = insert(end(), {field->Name.str(), field, nullptr, field->IsNumeric()});

  AskPercents(*item, column);
  auto& asked = (column.kind == ColumnKind::Subtotal ? item->ofSubtotal : item->ofTotal).summaries;
  if (reference.summary) asked.set(kSum).set(KeySummaryOf(*reference.summary));
  if (column.kind == ColumnKind::Total) asked.set(kSum);
  if (asksAverage) asked.set(kAvg);
}

// The item's fields are named after the control, unless it has no name or its name is taken.
void CrossItems::AddControl(CZRControl& control, const DesignedColumn& column, bool isNumeric) {
  if (column.kind == ColumnKind::List) return;
  const auto isTaken = [&](std::u16string_view name) {
    return source_->FieldByName(name) || std::ranges::any_of(*this, [&](const CrossItem& item) {
             return platform::SameName(item.name, name);
           });
  };
  auto name = control.Name.str();
  for (int number = 1; name.empty() || isTaken(name); ++number) {
    name = u"_Item" + ZRReuse::IntegerText(number);
  }
  push_back({std::move(name), nullptr, &control, isNumeric});
  if (isNumeric && column.kind != ColumnKind::Total) AskPercents(back(), column);
}

const CrossItem* CrossItems::OfField(const CZRField* field) const {
  const auto found = std::ranges::find(*this, field, [](auto& item) { return item.field.get(); });
  return field && found != end() ? &*found : nullptr;
}

const CrossItem* CrossItems::OfControl(const CZRControl& control) const {
  const auto found =
      std::ranges::find(*this, &control, [](auto& item) { return item.control.get(); });
  return found != end() ? &*found : nullptr;
}

CZRField* CrossItems::FirstField() const {
  const auto found = std::ranges::find_if(*this, [](auto& item) { return !item.control; });
  return found != end() ? found->field.get() : nullptr;
}

}  // namespace ZRDefine
