// Values that data give to the report's parameters and controls by name.
#include "define/Control/CZRBarcode.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

// A control of none of these four kinds stays as it is, and the caller gets no error.
static void SetControlText(CZRControl& control, const platform::Text& text) {
  if (auto* const staticBox = dynamic_cast<CZRStaticBox*>(&control)) {
    staticBox->Text = text;
  } else if (auto* const memoBox = dynamic_cast<CZRMemoBox*>(&control)) {
    memoBox->Text = text;
  } else if (auto* const barcode = dynamic_cast<CZRBarcode*>(&control)) {
    barcode->Text = text;
  } else if (auto* const pictureBox = dynamic_cast<CZRPictureBox*>(&control)) {
    pictureBox->LoadFromText(text);
  }
}

// A parameter hides a control of the same name, because the controls are searched only when no
// parameter is found. A name that neither has is ignored.
void CZRReport::SetTextByName(std::u16string_view name, std::u16string_view text) {
  if (auto* const parameter = ParameterByName(name)) {
    parameter->SetAsString(text);
  } else if (auto* const control = ControlByName(name)) {
    SetControlText(*control, text);
  }
}

void CZRReport::SetValueByName(std::u16string_view name, const VARIANT& value) {
  if (auto* const parameter = ParameterByName(name)) return parameter->SetValue(value);
  auto* const control = ControlByName(name);
  if (!control) return;
  const bool isNull = value.vt == VT_EMPTY || value.vt == VT_NULL;
  const auto bytes = platform::BytesOf(value);
  auto* const pictureBox = dynamic_cast<CZRPictureBox*>(control);
  // Null empties the picture, and bytes replace it. Any other value, such as a string, goes on to
  // the text path below.
  if (pictureBox && (isNull || bytes)) {
    // The index is reset as well, so that null clears both sources of the picture.
    if (isNull) pictureBox->ImageIndex = 0;
    return pictureBox->Picture()->SetBytes(std::string(bytes.value_or(std::string_view())));
  }
  platform::Variant text;
  // Null and values that do not convert to a string clear the text instead of leaving the old one.
  const bool isText = !isNull && SUCCEEDED(VariantChangeType(text, value, VT_BSTR));
  SetControlText(*control, isText ? platform::ViewOf(text.bstr) : std::u16string_view());
}

}  // namespace ZRDefine
