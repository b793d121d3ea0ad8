/*
 * Reads one data field and answers it as text, number, Excel format and cell value. Each reader
 * calls PrepareIfChanged before it takes field_, so that it works with the field DataField names
 * now, and has its own answer for a null field.
 */
#include "define/Control/CZRFieldBox.h"

#include "define/Report/CZRReport.h"
#include "shells/IZRFieldBox.h"

namespace ZRDefine {

const PropertyTable<CZRFieldBox>& CZRFieldBox::Properties() {
  static const PropertyTable<CZRFieldBox> table{
      Include(CZRTextBox::Properties()),
      StringProperty(u"DataField", &CZRFieldBox::DataField),
  };
  return table;
}

platform::ComPtr<CZRFieldBox> CZRFieldBox::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRFieldBox>(owner);
}

void CZRFieldBox::Prepare(CZRReport& report) { field_.Bind(report, DataField); }

std::u16string_view CZRFieldBox::GetValueText(platform::Text& buffer) {
  PrepareIfChanged();
  auto* const field = field_.get();
  buffer = field ? field->DisplayText() : platform::Text();
  // The view points into buffer, so it lasts only as long as the caller leaves buffer alone.
  return buffer;
}

std::optional<double> CZRFieldBox::SourceNumber() {
  PrepareIfChanged();
  auto* const field = field_.get();
  // A null field yields an optional that holds 0, not an empty one.
  return field ? field->AsFloat() : 0;
}

platform::Text CZRFieldBox::_ExportXlsFormat() {
  PrepareIfChanged();
  auto* const field = field_.get();
  return field ? field->Helper().GetExcelFormat() : std::u16string();
}

CellValue CZRFieldBox::GetCellValue() {
  PrepareIfChanged();
  auto* const field = field_.get();
  if (!field) return {};
  if (field->IsNull()) return {.Format = field->Format};
  return {field->AsFloat(), field->Format, field->ShownKind()};
}

}  // namespace ZRDefine
