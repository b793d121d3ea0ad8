#include "define/CrossTab/CrossCoverage.h"

#include <algorithm>

#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRMemoBox.h"
#include "define/CrossTab/ControlsWithin.h"
#include "define/Expression/NamedOperands.h"

namespace ZRDefine {

namespace {

bool Contains(const FieldRoles::Fields& fields, const CZRField* field) {
  return std::ranges::find(fields, field, [](auto& f) { return f.get(); }) != fields.end();
}

// Answers the field that the control adds up in each cell, or of which it shows the first value.
const CZRField* FieldShownBy(CZRControl& control, const CZRRecordset& source) {
  if (const auto* const box = dynamic_cast<CZRFieldBox*>(&control)) {
    return source.FieldByName(box->DataField);
  }
  const auto calls = ListSummaryCalls(control);
  if (calls.size() == 1) return IsSum(calls[0].function) ? calls[0].OnlyField() : nullptr;
  auto* const memo = dynamic_cast<CZRMemoBox*>(&control);
  const bool isAlone = memo && memo->ParsedText().IsSingleExpression();
  return isAlone ? memo->ParsedText().Pieces()[0].expression->OnlyField() : nullptr;
}

// Answers the sum that the text shows for each cell, if it is a number that is computed. A
// quotient's total is that of the sums, and so another number.
std::optional<SummaryCall> SumShownBy(CZRControl& control) {
  auto* const memo = dynamic_cast<CZRMemoBox*>(&control);
  if (!memo || !memo->IsSingleExpression() || HasSummaries(memo->ParsedText())) return std::nullopt;
  const auto& expression = *memo->ParsedText().Pieces()[0].expression;
  const auto isField = [](const CExpressionField& operand) {
    return dynamic_cast<const CExpRecordsetField*>(&operand) != nullptr;
  };
  const bool isName = expression.OnlyOperand(ZRReuse::CZRExpression::Kind::Variable) != nullptr;
  if (isName || DividesBy(expression, isField)) return std::nullopt;
  return SummaryCall{.function = zrsfSum, .argument = &expression};
}

}  // namespace

// --- what the columns show -------------------------------------------------------------------

CrossCoverage::CrossCoverage(const CrossLayout& layout, const FieldRoles& roles,
                             const CZRRecordset& source)
    : roles_(roles) {
  for (const auto& column : layout.Columns) {
    for (const auto& control : ControlsWithin(*column.content->Controls)) {
      NoteShownBy(*control, column, source);
    }
  }
}

void CrossCoverage::NoteShownBy(CZRControl& control, const DesignedColumn& column,
                                const CZRRecordset& source) {
  const bool isRepeated = column.kind == ColumnKind::Cross;
  const auto noteSummary = [&](const SummaryCall& call) {
    shown_.emplace(&column, call.Text());
    if (isRepeated) repeated_.insert(call.Text());
  };
  std::ranges::for_each(ListSummaryCalls(control), noteSummary);
  if (const auto sum = SumShownBy(control)) noteSummary(*sum);
  if (const auto* const field = FieldShownBy(control, source)) {
    if (field->IsNumeric()) summed_.emplace(&column, field);
    if (isRepeated) inCells_.insert(field);
  }
  if (column.kind != ColumnKind::List) return;
  if (const auto* const box = dynamic_cast<CZRFieldBox*>(&control)) {
    listed_.insert(source.FieldByName(box->DataField));
  } else if (auto* const text = dynamic_cast<ExpressionControl*>(&control)) {
    for (const auto& reference : ListFieldReferences(text->ParsedText())) {
      if (!reference.summary) listed_.insert(reference.field);
    }
  }
}

bool CrossCoverage::IsOfRow(const CZRField& field) const {
  return Contains(roles_.vertical, &field) || Contains(roles_.disabled, &field) ||
         (listed_.contains(&field) && !inCells_.contains(&field));
}

// The product of two totals means nothing, so it is added up even if no cell shows it.
bool CrossCoverage::AddsUpCells(CZRControl& control) const {
  const auto isSummed = [&](const CExpressionField& operand) {
    const auto* const read = dynamic_cast<const CExpRecordsetField*>(&operand);
    return read && !IsOfRow(read->Field);
  };
  const auto sum = SumShownBy(control);
  return sum && (repeated_.contains(sum->Text()) || Multiplies(*sum->argument, isSummed));
}

// --- what a summary covers -------------------------------------------------------------------

Coverage CrossCoverage::Of(const SummaryCall& call, const SummaryPlace& place) const {
  const auto counted = place.kind == SummaryPlace::Cell    ? InCell(call, *place.column)
                       : place.kind == SummaryPlace::Group ? UnderColumn(call, *place.column)
                       : IsOfRow(call)                     ? Coverage::Rows
                                                           : Coverage::Records;
  return {counted, place.firstKey, place.endKey};
}

// The sum of a field is that of its values. Other columns than the repeated ones summarize what
// these show, unless that is the same summary or not enough.
Coverage::Counted CrossCoverage::InCell(const SummaryCall& call,
                                        const DesignedColumn& column) const {
  const bool isCount = call.function == zrsfCount;
  if (!isCount && Contains(roles_.disabled, call.OnlyField())) return Coverage::Numbers;
  if (IsSumOfField(call)) return Coverage::Values;
  const bool isOfRecords = column.kind == ColumnKind::Cross || repeated_.contains(call.Text());
  return isOfRecords || !AreValuesEnough(call) ? Coverage::Records : Coverage::Values;
}

// Under a column a summary covers what the cells show: the records of theirs if it is the same, and
// else their numbers. Only what they don't show is read from the records.
Coverage::Counted CrossCoverage::UnderColumn(const SummaryCall& call,
                                             const DesignedColumn& column) const {
  if (shown_.contains({&column, call.Text()})) {
    const auto counted = InCell(call, column);
    return counted == Coverage::Records && AddsUp(call.function) ? Coverage::Values : counted;
  }
  if (ShowsNumbersFor(call, column)) return Coverage::Numbers;
  return IsOfRow(call) ? Coverage::Rows : Coverage::Records;
}

// A number can't tell which of its records has the extreme, only which row.
bool CrossCoverage::ShowsNumbersFor(const SummaryCall& call, const DesignedColumn& column) const {
  if (call.displayField && !IsOfRow(*call.displayField)) return false;
  return call.function == zrsfCount || !call.HasArgument() || IsSumOfField(call) ||
         Contains(roles_.disabled, call.OnlyField()) ||
         summed_.contains({&column, call.OnlyField()});
}

bool CrossCoverage::IsOfRow(const SummaryCall& call) const {
  const auto fields = FieldsOf(call);
  return !fields.empty() && !repeated_.contains(call.Text()) &&
         std::ranges::all_of(fields, [&](auto* field) { return IsOfRow(*field); });
}

// Only the values of numeric fields are added up, so the sum of another is a summary of its own.
bool CrossCoverage::IsSumOfField(const SummaryCall& call) const {
  const auto* const field = call.OnlyField();
  return IsSum(call.function) && (!call.HasArgument() || (field && field->IsNumeric() &&
                                                          !Contains(roles_.horizontal, field)));
}

// Of texts and dates the cells show only the first, so these can only be counted there.
bool CrossCoverage::AreValuesEnough(const SummaryCall& call) const {
  if (call.function == zrsfCount || !call.HasArgument()) return true;
  const auto* const field = call.OnlyField();
  if (!field || call.displayField || !inCells_.contains(field)) return false;
  switch (KeySummaryOf(call.function)) {
    case kSum: return false;
    case kCount:
    case kCountA: return true;
    default: return field->IsNumeric();
  }
}

}  // namespace ZRDefine
