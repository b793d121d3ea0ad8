/*
 * Turns variants and texts into a boolean, asking the format first.
 */
#include "Reuse/Record/CBooleanFieldHelper.h"

#include "platform/text/locale.h"
#include "platform/text/stored_text.h"

namespace ZRReuse {

Taken CBooleanFieldHelper::SetVariant(const VARIANT& value) {
  const VARIANT direct = platform::Dereferenced(value);
  if (direct.vt == VT_BSTR) {
    const auto truth = format_.ValueOf(platform::ViewOf(direct.bstr));
    if (truth) return CFieldHelperImpl::SetVariant(platform::Variant(*truth));
  }
  // A text that the format doesn't know gets the general conversion; if that fails the field
  // becomes null, whereas SetString makes it false.
  return CFieldHelperImpl::SetVariant(direct);
}

Taken CBooleanFieldHelper::SetString(std::u16string_view text) {
  if (const auto truth = format_.ValueOf(text)) return SetBoolean(*truth);
  double number;
  // In the default rounding mode 0.5 rounds to 0 and is false, while 0.6 is true.
  return SetBoolean(platform::DoubleOfStoredText(text, number) && std::nearbyint(number) != 0);
}

}  // namespace ZRReuse
