/*
 * Turns the box's settings into an expression and a formatter, hands the summary to a collector,
 * and shows the result. Prepare drops the binding in value_, so CollectSummaries must run after a
 * change of settings before there is a result to show. In a group the result is kept in a field,
 * and elsewhere in a SummaryResult; the value, text and cell methods read both through value_.
 */
#include "define/Control/CZRSummaryBox.h"

#include "define/Expression/CZRMemoBoxExpression.h"
#include "define/Report/CZRReport.h"
#include "define/Summary/SummaryRules.h"
#include "enum_names.h"
#include "shells/IZRSummaryBox.h"

namespace ZRDefine {

const PropertyTable<CZRSummaryBox>& CZRSummaryBox::Properties() {
  using Box = CZRSummaryBox;
  static const PropertyTable<Box> table{
      Include(CZRTextBox::Properties()),
      StringProperty(u"DataField", &Box::DataField),
      StringProperty(u"DisplayField", &Box::DisplayField),
      EnumProperty(u"SummaryFun", &Box::SummaryFun, ZRReuse::ZRSummaryFunNames),
      Property(u"RankNo", &Box::RankNo),
      StringProperty(u"Format", &Box::Format),
      StringProperty(u"ConditionScript", &Box::ConditionScript),
  };
  return table;
}

platform::ComPtr<CZRSummaryBox> CZRSummaryBox::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRSummaryBox>(owner);
}

void CZRSummaryBox::Prepare(CZRReport& report) {
  value_ = {};
  // An engaged dateFormat_ selects dates over numbers in the methods below, so an old one must go.
  dateFormat_.reset();
  // The name of a field may look like an expression.
  const auto data = report.FindRecordsetField(DataField)
                        ? ZRReuse::CZRExpression::NameToText(DataField)
                        : DataField.str();
  data_ = data.empty() ? nullptr : std::make_shared<CZRRunTimeExpression>(report, data);
  displayField_ = FindsRecord(SummaryFun) && !DisplayField.empty()
                      ? report.FindRecordsetField(DisplayField)
                      : nullptr;

  auto* const field = data_ && SummaryFunUsesFieldFormat(SummaryFun) ? data_->OnlyField() : nullptr;
  // The property itself changes, so a template that is saved later holds the field's format.
  // Texts for true and false are no format for a number of them.
  if (field && field->FieldType() == zrftBoolean) {
    if (Format == field->Format) Format = {};
  } else if (field && Format.empty()) {
    Format = field->Format;
  }
  if (field && field->FieldType() == zrftDateTime) {
    dateFormat_.emplace(Format);
  } else {
    numberFormat_.Init(Format);
  }
  // The copy comes last because Format may have changed above. Taken earlier, it would differ from
  // the box, and the next check would prepare again and drop value_.
  prepared_ = *this;
}

SummaryItem CZRSummaryBox::DescribeSummary() {
  PrepareIfChanged();
  return {RankNo, SummaryFun, std::make_shared<SummaryResult>(), data_,
          platform::ComPtr<CZRField>(displayField_.get())};
}

void CZRSummaryBox::CollectSummaries(SummaryCollector& collector) {
  // The item is described before value_ is set, for describing may prepare the box and clear
  // value_.
  const SummaryItem item = DescribeSummary();
  value_ = collector.AddSummary(item);
}

double CZRSummaryBox::Value() {
  auto* const owner = Parent();
  // A group's field holds a result for each instance, so the group moves to its record before the
  // number is read.
  if (value_.Field && owner) owner->MoveGroupToRecord();
  return value_.Number();
}

void CZRSummaryBox::SetValue(double value) {
  if (value_.Field) {
    value_.Field->SetAsFloat(value);
  } else {
    value_.Result->Number = value;
    value_.Result->IsBlank = false;
  }
}

bool CZRSummaryBox::ShowsText() const { return YieldsText(SummaryFun) || displayField_; }

std::u16string_view CZRSummaryBox::GetValueText(platform::Text& buffer) {
  PrepareIfChanged();
  if (ShowsText()) {
    buffer = value_.Field ? value_.Field->DisplayText() : platform::Text(value_.Current().Text);
    if (JoinsTexts(SummaryFun)) buffer = FormatTextValue(buffer, Format);
    return buffer;
  }
  if (value_.IsNull()) return {};
  const double value = value_.Number();
  buffer = dateFormat_ ? dateFormat_->Format(value) : numberFormat_.Format(value);
  return buffer;
}

platform::Text CZRSummaryBox::_ExportXlsFormat() {
  PrepareIfChanged();
  if (ShowsText() || dateFormat_) return {};
  return numberFormat_.ToExcelFormat();
}

CellValue CZRSummaryBox::GetCellValue() {
  PrepareIfChanged();
  if (ShowsText()) return {.Type = zrftString};
  // numberFormat_ may be left from earlier settings when dateFormat_ is set, so a date is ruled
  // out first.
  const bool isNumber = !dateFormat_ && numberFormat_.Kind() == ZRReuse::ValueFormatKind::Sections;
  return {value_.Number(), Format, isNumber ? zrftFloat : zrftString};
}

}  // namespace ZRDefine
