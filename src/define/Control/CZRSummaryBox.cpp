#include "define/Control/CZRSummaryBox.h"

#include "Reuse/Format/SummaryFunFormat.h"
#include "define/Expression/CZRMemoBoxExpression.h"
#include "define/Report/CZRReport.h"
#include "define/Summary/SummaryCollector.h"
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
  groupField_ = {};
  dateFormat_.reset();
  data_ = DataField.empty() ? nullptr : std::make_unique<CZRRunTimeExpression>(report, DataField);
  displayField_ = FindsRecord(SummaryFun) && !DisplayField.empty()
                      ? report.FindRecordsetField(DisplayField)
                      : nullptr;

  auto* const field =
      data_ && ZRReuse::SummaryFunUsesFieldFormat(SummaryFun) ? data_->OnlyField() : nullptr;
  // The property itself changes, so a template that is saved later holds the field's format.
  if (field && Format.empty()) Format = field->Format;
  if (field && field->FieldType() == zrftDateTime) {
    dateFormat_.emplace(Format);
  } else {
    numberFormat_.Init(Format);
  }
}

SummaryItem CZRSummaryBox::DescribeSummary() {
  PrepareIfChanged();
  return {RankNo, SummaryFun, &value_, &text_, data_.get(), displayField_.get(), &isBlank_};
}

void CZRSummaryBox::CollectSummaries(SummaryCollector& collector) {
  groupField_ = collector.AddSummary(DescribeSummary());
}

double CZRSummaryBox::Value() {
  auto* const field = groupField_.get();
  if (!field) return value_;
  if (auto* const owner = Parent()) owner->MoveGroupToRecord();
  return field->AsFloat();
}

void CZRSummaryBox::SetValue(double value) {
  if (auto* const field = groupField_.get()) {
    field->SetAsFloat(value);
  } else {
    value_ = value;
    isBlank_ = false;
  }
}

std::u16string_view CZRSummaryBox::GetValueText(platform::Text& buffer) {
  PrepareIfChanged();
  auto* const field = groupField_.get();
  if (ShowsText()) {
    buffer = field ? field->DisplayText() : platform::Text(text_);
    if (SummaryFun == zrsfJoin || SummaryFun == zrsfJoinUnique) {
      buffer = FormatTextValue(buffer, Format);
    }
    return buffer;
  }
  if (field ? field->IsNull() : isBlank_) return {};
  const double value = field ? field->AsFloat() : value_;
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
  auto* const field = groupField_.get();
  const bool isNumber = !dateFormat_ && numberFormat_.Kind() == ZRReuse::ValueFormatKind::Sections;
  return {field ? field->AsFloat() : value_, Format, isNumber ? zrftFloat : zrftString};
}

}  // namespace ZRDefine
