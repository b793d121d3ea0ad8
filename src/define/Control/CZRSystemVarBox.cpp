/*
 * Shows a value that the report works out for a system variable, formatted as a date for the
 * current time and as a number otherwise. Prepare turns the settings into variable_ and group_ and
 * leaves the properties alone, while saving, and loading an old template, rewrite the properties
 * themselves. The text and cell methods begin with SourceNumber, which prepares the box, so the
 * variable and its formatter belong together.
 */
#include "define/Control/CZRSystemVarBox.h"

#include "define/Expression/NamedOperands.h"
#include "define/Report/CZRReport.h"
#include "enum_names.h"
#include "shells/IZRSystemVarBox.h"

namespace ZRDefine {

const PropertyTable<CZRSystemVarBox>& CZRSystemVarBox::Properties() {
  static const PropertyTable<CZRSystemVarBox> table{
      Include(CZRTextBox::Properties()),
      StringProperty(u"Format", &CZRSystemVarBox::Format),
      EnumProperty(u"SystemVar", &CZRSystemVarBox::SystemVar, ZRReuse::FullSystemVarNames),
      Property(u"GroupIndex", &CZRSystemVarBox::GroupIndex),
  };
  return table;
}

platform::ComPtr<CZRSystemVarBox> CZRSystemVarBox::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRSystemVarBox>(owner);
}

void CZRSystemVarBox::Normalize() {
  if (const auto* const report = OwnerReport()) report->NormalizeSystemVar(SystemVar, GroupIndex);
}

// Templates have no names for the variables that early versions had for each of three groups.
void CZRSystemVarBox::PrepareToSave() {
  ControlKind::PrepareToSave();
  Normalize();
}

bool CZRSystemVarBox::LoadProperties(CRPropertyDecoderBase& reader) {
  const bool loaded = ControlKind::LoadProperties(reader);
  // GroupOrderNo means the innermost group, which is not known before all groups are loaded.
  if (reader.Version < 6 && SystemVar != zrsvGroupOrderNo) Normalize();
  return loaded;
}

void CZRSystemVarBox::Prepare(CZRReport& report) {
  // The settings are kept as they were set. With the normalized ones, HasChanged could stay true
  // and the box would be prepared at each use.
  prepared_ = *this;
  variable_ = SystemVar;
  group_ = GroupIndex;
  report.NormalizeSystemVar(variable_, group_);
  if (IsDate()) {
    dateFormat_.Init(Format);
  } else {
    numberFormat_.Init(Format);
  }
  report.PrepareGroupPageVar(variable_, group_);
}

std::optional<double> CZRSystemVarBox::SourceNumber() {
  PrepareIfChanged();
  auto* const report = OwnerReport();
  return report ? report->CalcSystemVarValue(variable_, group_) : 0;
}

std::u16string_view CZRSystemVarBox::GetValueText(platform::Text& buffer) {
  // This call must come first, for it brings variable_ up to date. Without a report it answers 0,
  // not an empty value.
  const double value = *SourceNumber();
  const auto* const report = OwnerReport();
  const bool hasPages = report && report->DisplayMode() != zrrdmScreenView;
  // On the screen there are no pages to count, so a page variable shows no text there.
  if (!hasPages && IsPageVariable(variable_)) return {};
  buffer = IsDate() ? dateFormat_.Format(value) : numberFormat_.Format(value);
  return buffer;
}

platform::Text CZRSystemVarBox::_ExportXlsFormat() {
  PrepareIfChanged();
  return IsDate() ? std::u16string() : numberFormat_.ToExcelFormat();
}

CellValue CZRSystemVarBox::GetCellValue() {
  const double value = *SourceNumber();
  const bool isNumber = numberFormat_.Kind() == ZRReuse::ValueFormatKind::Sections;
  return {value, Format, IsDate() ? zrftDateTime : isNumber ? zrftFloat : zrftString};
}

}  // namespace ZRDefine
