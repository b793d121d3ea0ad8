/*
 * Maps a few yes and no words to a boolean; after trimming, a text outside both lists gives
 * nullopt, not false.
 */
#include "platform/text/stored_text.h"

#include "platform/text/locale.h"

namespace platform {

std::optional<bool> BooleanOfText(std::u16string_view text) {
  text = Trim(text);
  for (const auto word : {u"1", u"t", u"true", u"y", u"yes"}) {
    if (SameName(text, word)) return true;
  }
  for (const auto word : {u"0", u"f", u"false", u"n", u"no"}) {
    if (SameName(text, word)) return false;
  }
  return std::nullopt;
}

}  // namespace platform
