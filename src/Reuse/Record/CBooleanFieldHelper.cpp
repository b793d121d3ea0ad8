#include "Reuse/Record/CBooleanFieldHelper.h"

#include "platform/text/locale.h"
#include "platform/text/stored_text.h"

namespace ZRReuse {

Taken CBooleanFieldHelper::SetString(std::u16string_view text) {
  using platform::SameName;
  if (text == format_.GetText(true) || SameName(text, u"true") || SameName(text, u"T")) {
    return SetBoolean(true);
  }
  if (text == format_.GetText(false) || SameName(text, u"false") || SameName(text, u"F")) {
    return SetBoolean(false);
  }
  double number;
  return SetBoolean(platform::DoubleOfStoredText(text, number) && std::nearbyint(number) != 0);
}

}  // namespace ZRReuse
