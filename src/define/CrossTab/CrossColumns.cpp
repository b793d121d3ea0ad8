#include "define/CrossTab/CrossColumns.h"

#include <algorithm>

#include "Reuse/Text/AppendInteger.h"
#include "define/Control/CZRBarcode.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Control/CZRSubReport.h"
#include "define/FreeGrid/CZRFreeGrid.h"

namespace ZRDefine {

namespace {

using ZRReuse::CZRExpression;

std::u16string TextShowing(std::u16string_view field) {
  return u"[#" + CZRExpression::NameToText(field) + u"#]";
}

void RenameParameterReferences(CZRControl& control, std::u16string_view oldName,
                               std::u16string_view newName) {
  if (auto* const memo = dynamic_cast<CZRMemoBox*>(&control)) {
    if (auto text = ReplaceBracedNameInText(memo->Text, oldName, newName)) memo->Text = *text;
  } else if (auto* const box = dynamic_cast<CZRStaticBox*>(&control)) {
    if (box->Parameter == oldName) box->Parameter = newName;
  } else if (const auto* const grid = dynamic_cast<CZRFreeGrid*>(&control)) {
    for (const auto* const cell : grid->ListCells()) {  // Reports list no boxes of plain cells.
      if (auto* const text = cell->TextBox()) RenameParameterReferences(*text, oldName, newName);
    }
  }
}

}  // namespace

bool RebindMemoDateReference(CZRMemoBox& memo, const CZRField& date, std::u16string_view newName) {
  const auto start = u"[#" + date.Name.str() + u':';
  if (!memo.Text.view().starts_with(start)) return false;
  memo.Text = u"[#" + std::u16string(newName) + memo.Text.str().substr(start.size() - 1);
  return true;
}

CZRColumn& CrossColumns::Add(const DesignedColumn& designed, const CrossKey& key) {
  CZRColumn& column = *grid_.Columns->Add();
  column.Assign(designed.column.get());
  column.Name = NewName(designed, key);
  column.ContentCell()->Assign(designed.content.get());

  const ColumnCopy copy{designed, key, column};
  const auto& controls = *column.ContentCell()->Controls;
  for (std::int32_t position = 1; position <= controls.Count(); ++position) {
    auto* const original = designed.content->Controls->ItemAt(position);
    auto& control = *controls.ItemAt(position);
    if (original && original->ControlType == control.ControlType) Rebind(*original, control, copy);
  }
  groups_.CopyGroupSectionControls(copy);
  return column;
}

// The sums of groups find their columns by name, so no two may have the same.
std::u16string CrossColumns::NewName(const DesignedColumn& designed, const CrossKey& key) {
  const auto wanted = designed.column->Name.str() + key.suffix;
  auto name = wanted;
  for (int number = 2; name.empty() || !names_.insert(name).second; ++number) {
    name = wanted + u'#' + ZRReuse::IntegerText(number);
  }
  return name;
}

void CrossColumns::Rebind(CZRControl& designed, CZRControl& control, const ColumnCopy& copy) {
  const auto shownName = [&](std::u16string_view item) {
    return MakeGeneratedFieldName(item, copy.key, kSum, copy.designed.percents).shown;
  };
  if (auto* const box = dynamic_cast<CZRFieldBox*>(&control)) {
    BindToField(*box, box->DataField, kSum, copy);
  } else if (auto* const summary = dynamic_cast<CZRSummaryBox*>(&designed)) {
    RebindSummary(*summary, control, copy);
  } else if (auto* const memo = dynamic_cast<CZRMemoBox*>(&control)) {
    RebindMemo(static_cast<CZRMemoBox&>(designed), *memo, copy);
  } else if (copy.key.kind == ColumnKind::List) {
    return;
  } else if (auto* const picture = dynamic_cast<CZRPictureBox*>(&control)) {
    if (!picture->DataField.empty()) picture->DataField = shownName(picture->DataField);
  } else if (auto* const barcode = dynamic_cast<CZRBarcode*>(&control)) {
    const auto* const item = ItemShownBy(designed, copy.key);
    barcode->Text =
        item ? TextShowing(item->name + copy.key.suffix)
             : RewriterFor(copy, false).Rewrite(static_cast<CZRBarcode&>(designed).ParsedText());
  } else if (auto* const subReport = dynamic_cast<CZRSubReport*>(&control)) {
    RenameParameters(*subReport->Report(), copy.key);
  }
}

// --- fields ----------------------------------------------------------------------------------

void CrossColumns::BindToField(CZRTextBox& box, platform::Text& dataField, KeySummary summary,
                               const ColumnCopy& copy) {
  const auto* const item = design_.Items.OfField(design_.Grid.Recordset->FieldByName(dataField));
  const auto name = MakeGeneratedFieldName(dataField, copy.key, summary, copy.designed.percents);
  if (!dataField.empty()) dataField = name.shown;
  AddSumOfField(box, name, item, copy);
}

void CrossColumns::AddSumOfField(CZRTextBox& box, const GeneratedFieldName& name,
                                 const CrossItem* item, const ColumnCopy& copy) {
  const auto* const field = fields_.Find(name.summed);
  CrossGroups::Sum sum{box, {}};
  if (field && field->IsNumeric()) sum.expression = CZRExpression::NameToText(name.summed);
  if (name.shown != name.summed) sum.shareOfItem = item;
  groups_.AddGroupSums(copy, sum);
}

// The row has the summary in a field already, so a field box shows it.
void CrossColumns::RebindSummary(CZRSummaryBox& designed, CZRControl& control,
                                 const ColumnCopy& copy) {
  auto& box = static_cast<CZRFieldBox&>(
      copy.column.ContentCell()->Controls->ChangeKind(control, zrctFieldBox));
  const auto argument = designed.DescribeSummary().Argument;
  const CZRField* source = design_.Items.FirstField();
  if (argument) {
    source = argument->OnlyOperand(CZRExpression::Kind::Variable) ? argument->OnlyField() : nullptr;
  }
  box.DataField = source ? source->Name : designed.DataField;
  BindToField(box, box.DataField, KeySummaryOf(designed.SummaryFun), copy);
  const auto format = OwnFormatIn(copy.designed, designed);
  auto* const field = fields_.Find(box.DataField);
  if (field && !format.empty()) field->SetFormat(format);
}

// --- texts with expressions ------------------------------------------------------------------

// A memo or barcode that is an item has a generated field in each key, and in each subtotal if it
// is a number. In other columns this answers null, and its text is rewritten over the generated
// fields.
const CrossItem* CrossColumns::ItemShownBy(const CZRControl& designed, const CrossKey& key) const {
  const auto* const item = design_.Items.OfControl(designed);
  const bool hasValue = item && (key.kind == ColumnKind::Cross ||
                                 (key.kind == ColumnKind::Subtotal && item->isNumeric));
  return hasValue ? item : nullptr;
}

// In a text that is one number, a field outside a summary means the total of the row. So
// Sum(Amount)/Amount is the key's share of it.
ExpressionRewriter CrossColumns::RewriterFor(const ColumnCopy& copy, bool isOneNumber) const {
  const auto nameOf = [this, &copy, isOneNumber](const FieldReference& reference) {
    const auto* const field = reference.field ? reference.field : design_.Items.FirstField();
    if (!field) return std::u16string();
    if (reference.summary) {
      return fields_.SummedName(*field, copy.key, KeySummaryOf(*reference.summary),
                                copy.designed.percents);
    }
    if (isOneNumber && fields_.Find(field->Name)) return field->Name.str();
    return fields_.SummedName(*field, copy.key);
  };
  return {nameOf, true, !copy.designed.percents.vertical};
}

void CrossColumns::RebindMemo(CZRMemoBox& designed, CZRMemoBox& memo, const ColumnCopy& copy) {
  if (design_.IsCalendar()) {
    const CZRField& date = *design_.HFields[0];
    if (RebindMemoDateReference(memo, date, date.Name.str() + copy.key.suffix)) return;
  }
  if (const auto* const item = ItemShownBy(designed, copy.key)) {
    const auto percents = item->isNumeric ? copy.designed.percents : Percents();
    const auto name = MakeGeneratedFieldName(item->name, copy.key, kSum, percents);
    memo.Text = TextShowing(name.shown);
    return AddSumOfField(memo, name, item, copy);
  }
  const auto& text = designed.ParsedText();
  if (copy.key.kind == ColumnKind::List && !HasSummaries(text)) return;
  const auto rewriter = RewriterFor(copy, designed.IsSingleExpression());
  memo.Text = rewriter.Rewrite(text);
  CrossGroups::Sum sum{memo, {}};
  if (designed.IsSingleExpression()) {
    sum.expression = rewriter.Rewrite(*text.Pieces()[0].expression);
    sum.format = rewriter.FormatOf(text, text.Pieces()[0]);
  }
  groups_.AddGroupSums(copy, sum);
}

// A sub-report's parameters take the values of the fields that have their names.
void CrossColumns::RenameParameters(CZRReport& child, const CrossKey& key) const {
  for (const auto& parameter : *child.Parameters) {
    const auto oldName = parameter->Name.str();
    const auto* const field = design_.Grid.Recordset->FieldByName(oldName);
    if (!field || !fields_.Find(oldName + key.suffix)) continue;
    parameter->Name = oldName + key.suffix;
    for (const auto& control : child.AllControls()) {
      RenameParameterReferences(*control, oldName, parameter->Name);
    }
  }
}

}  // namespace ZRDefine
