/*
 * Splits a format at its first colon into the texts for true and false, and reads such texts back
 * into values.
 */
#include "Reuse/Format/CBooleanFormat.h"

#include "Reuse/Messages/Language.h"
#include "platform/text/stored_text.h"
#include "user_texts.h"

namespace ZRReuse {

void CBooleanFormat::Parse(std::u16string_view format) {
  if (format.empty()) {
    trueText_ = GetLangString(TextId::Yes);
    falseText_ = GetLangString(TextId::No);
    return;
  }
  const std::size_t colon = format.find(u':');
  trueText_ = format.substr(0, colon);
  falseText_ = colon == format.npos ? std::u16string_view() : format.substr(colon + 1);
}

std::optional<bool> CBooleanFormat::ValueOf(std::u16string_view text) const {
  // A format without a colon shows false as an empty text, yet an empty text reads back as no
  // value.
  if (text.empty()) return std::nullopt;
  if (text == trueText_) return true;
  if (text == falseText_) return false;
  return platform::BooleanOfText(text);
}

}  // namespace ZRReuse
