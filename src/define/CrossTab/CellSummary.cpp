/*
 * Finds the summaries that a control asks for, and works one of them out for a generated cell.
 * ListSummaryCalls reads them from a control's expressions or from a summary box, as calls that
 * can be compared by their text. A CellSummary is built from such a call and parses the argument
 * anew against the source's report. HasValue and PartOfRecord then judge the record that is
 * loaded, while Define and Describe prepare the field and the item for the result.
 */
#include "define/CrossTab/CellSummary.h"

#include <algorithm>

#include "Reuse/Text/AppendInteger.h"
#include "define/Control/CZRSummaryBox.h"
#include "define/Control/ExpressionControl.h"
#include "define/Expression/NamedOperands.h"
#include "define/Report/CZRReport.h"
#include "define/Summary/SummaryRules.h"
#include "enum_names.h"

namespace ZRDefine {

using ZRReuse::CZRExpression;

namespace {

std::vector<SummaryCall> CallsIn(const CExpressionText& text) {
  std::vector<SummaryCall> calls;
  for (const auto& piece : text.Pieces()) {
    for (const auto* const call : ListSummaries(*piece.expression)) {
      calls.push_back(CallIn(text, *call));
    }
  }
  return calls;
}

// Writes the argument anew, so that blanks and the case of letters make no difference.
std::u16string PlainText(const CZRRunTimeExpression& argument) {
  const auto nameOf = [](const CZRField& field) { return CZRExpression::NameToText(field.Name); };
  return ExpressionRewriter{nameOf}.Rewrite(argument);
}

std::u16string ArgumentOf(const SummaryCall& call, const CZRField* standIn) {
  if (call.HasArgument()) return PlainText(*call.argument);
  return standIn ? CZRExpression::NameToText(standIn->Name) : std::u16string();
}

}  // namespace

// --- what a control asks for -----------------------------------------------------------------

CZRField* SummaryCall::OnlyField() const {
  // The field has to be the whole argument. An argument that calculates with a field gives null,
  // even if it uses no other.
  const bool isVariable = argument && argument->OnlyOperand(CZRExpression::Kind::Variable);
  return isVariable ? argument->OnlyField() : nullptr;
}

// With the argument A, the rank 3, the display field D and the separator "/", a ranked function
// gives its name followed by (A,3,D)/. Calls that differ in one of these parts thus get different
// texts.
std::u16string SummaryCall::Text() const {
  std::u16string text(ZRReuse::FindNameById(ZRReuse::ZRSummaryFunNames, function));
  text += u'(';
  // A count leaves its argument out, so counts over different arguments have the same text.
  if (argument && function != zrsfCount) text += PlainText(*argument);
  if (HasRank(function)) text += u',' + ZRReuse::IntegerText(rank);
  if (displayField) text += u',' + displayField->Name.str();
  return text + u')' + separator;
}

SummaryCall CallIn(const CExpressionText& text, const CExpSummaryFunField& call) {
  // The argument is borrowed from the parsed text, so the call must not be used after that text is
  // gone.
  SummaryCall found{call.Function, call.N, call.Argument.get(), call.DisplayField.get()};
  for (const auto& piece : text.Pieces()) {
    // The format of a piece serves as separator only if this very call is all of the piece. In a
    // longer expression the format belongs to the result of the whole.
    const bool isWholePiece = piece.expression->OnlyOperand(CZRExpression::Kind::Function) == &call;
    if (isWholePiece && JoinsTexts(call.Function))
      found.separator = piece.expression->GetFormatText();
  }
  return found;
}

std::vector<SummaryCall> ListSummaryCalls(CZRControl& control) {
  auto* const text = dynamic_cast<ExpressionControl*>(&control);
  if (text) return CallsIn(text->ParsedText());
  auto* const box = dynamic_cast<CZRSummaryBox*>(&control);
  if (!box) return {};
  const SummaryItem item = box->DescribeSummary();
  // A summary box has no expression text around its function, so its own format is the separator
  // when the function joins texts.
  return {{item.Function, item.N, item.Argument.get(), item.DisplayField.get(),
           JoinsTexts(item.Function) ? box->Format.str() : std::u16string()}};
}

// The separator stays empty here, even for a function that joins texts.
SummaryCall CallOf(const SummaryItem& summary) {
  return {summary.Function, summary.N, summary.Argument.get(), summary.DisplayField.get()};
}

// The display field comes first, then the fields of the argument. References without a field are
// skipped, but nothing removes duplicates, so a display field that the argument also uses can come
// twice.
std::vector<CZRField*> FieldsOf(const SummaryCall& call) {
  std::vector<CZRField*> fields;
  if (call.displayField) fields.push_back(call.displayField);
  if (!call.argument) return fields;
  for (const auto& reference : ListFieldReferences(*call.argument, call.function)) {
    if (reference.field) fields.push_back(reference.field);
  }
  return fields;
}

// --- a cell ----------------------------------------------------------------------------------

bool AddsUp(ZRSummaryFun function) { return RulesOf(function).Part != nullptr; }

bool IsSum(ZRSummaryFun function) { return function == zrsfSum || IsRunningTotal(function); }

// The expression is parsed again, because its control may go, or read other fields by then.
CellSummary::CellSummary(CZRRecordset& source, const SummaryCall& call, const CZRField* standIn)
    : Text(call.Text()),
      Function(call.function),
      DisplayField(call.displayField),
      source_(&source),
      rank_(call.rank),
      separator_(call.separator),
      argument_(std::make_shared<CZRRunTimeExpression>(*source.Report, ArgumentOf(call, standIn))) {
}

// This may be called only if AddsUp holds for the function, for otherwise there is no Part to
// call.
double CellSummary::PartOfRecord() const { return RulesOf(Function).Part(*argument_); }

// The function's rule decides what a null does. With the operands 5 and null, LeftOut answers
// false because one null is enough, while Empty answers true because not all of them are null.
bool CellSummary::HasValue() const {
  const auto& operands = argument_->Operands();
  switch (RulesOf(Function).Null) {
    case SummaryRules::Counted: return true;
    case SummaryRules::LeftOut: return !argument_->HasNullOperand();
    case SummaryRules::Empty: break;
  }
  // An argument without operands, such as a constant, has a value for every record. The test is
  // needed because all_of is true for an empty list.
  return operands.empty() || !std::ranges::all_of(operands, &CExpressionField::IsNull);
}

void CellSummary::Define(CZRField& result) const {
  const CZRField* const field = DisplayField ? DisplayField.get() : argument_->OnlyField();
  const bool keepsType =
      DisplayField || (FindsRecord(Function) && field && field->FieldType() == zrftDateTime);
  // A text result wins over the field's type. A function that finds a record keeps the type of a
  // date field, but over a numeric field without a display field the result is a float.
  result.SetFieldType(YieldsText(Function) ? zrftString
                      : keepsType          ? field->FieldType()
                                           : zrftFloat);
  const bool isAlike = keepsType || (field && field->IsNumeric());
  // The format can be kept where the type is not: a numeric field passes its format on to a float
  // result if the function uses the field's format.
  if (isAlike && SummaryFunUsesFieldFormat(Function)) result.SetFormat(field->Format);
}

// Each call makes a new result, so items described from one summary share the parsed argument but
// not their values.
SummaryItem CellSummary::Describe() const {
  return {.N = rank_,
          .Function = Function,
          .Result = std::make_shared<SummaryResult>(),
          .Argument = argument_,
          .DisplayField = DisplayField};
}

std::u16string CellSummary::ShownText(std::u16string_view text) const {
  return JoinsTexts(Function) ? FormatTextValue(text, separator_) : std::u16string(text);
}

void CellSummary::PutFoundValue(Record record, CZRField& field) const {
  auto& store = *source_->Store();
  // The display field reads whatever record is loaded. The found record is therefore loaded just
  // for the copy, and the former one afterwards, so that a caller going through the records keeps
  // its place. DisplayField must be set.
  const Record current = store.CurrentRecord();
  store.LoadRecord(record);
  field.PutValueOf(*DisplayField);
  store.LoadRecord(current);
}

}  // namespace ZRDefine
