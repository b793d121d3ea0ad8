/*
 * Sends texts, also those inside variants, through one date parser.
 */
#include "Reuse/Record/CDateTimeFieldHelper.h"

#include "Reuse/Format/DateTimeText.h"

namespace ZRReuse {

Taken CDateTimeFieldHelper::SetVariant(const VARIANT& value) {
  const VARIANT direct = platform::Dereferenced(value);
  if (direct.vt == VT_BSTR) return SetString(platform::ViewOf(direct.bstr));
  // Anything but a text gets the general conversion, which answers Null when it fails.
  return CFieldHelperImpl::SetVariant(direct);
}

Taken CDateTimeFieldHelper::SetString(std::u16string_view text) {
  const auto date = ParseDateTimeText(text);
  return date ? SetDateTime(*date) : Taken::Null;
}

}  // namespace ZRReuse
