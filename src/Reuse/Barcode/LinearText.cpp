/*
 * Turns typed text into one byte per character, treating a label up to the last colon apart from
 * the data behind it.
 */
#include "Reuse/Barcode/LinearText.h"

#include "platform/text/characters.h"

namespace ZRReuse {

namespace {

constexpr char kForeign = '\x80';

// Answers the letter or digit that the character is, plain or wide, or else 0.
char PlainOf(char16_t c) {
  // Wide forms lie at a fixed distance from the plain ones.
  constexpr char16_t kFromPlainToWide = u'Ａ' - u'A';
  if (c > kFromPlainToWide) c -= kFromPlainToWide;
  return platform::IsDigit(c) || platform::IsAsciiLetter(c) ? static_cast<char>(c) : '\0';
}

}  // namespace

std::string LinearText(std::u16string_view text, CharacterSet characters) {
  // Without a colon, npos + 1 wraps to 0 and the label is empty.
  const std::size_t label = text.find_last_of(u":：") + 1;
  std::string bytes;
  for (const char16_t c : text.substr(0, label)) {
    const bool isSkipped = characters == CharacterSet::Capitals && c >= u'a' && c <= u'z';
    bytes += c < 0x80 && !isSkipped ? static_cast<char>(c) : kForeign;
  }
  const std::u16string_view data = text.substr(label);
  for (std::size_t i = 0; i < data.size(); ++i) {
    // The neighbours are read from the text as typed, so of two wide hyphens in a row neither
    // becomes plain.
    const bool isInside =
        i > 0 && i + 1 < data.size() && PlainOf(data[i - 1]) && PlainOf(data[i + 1]);
    const char plain = data[i] == u'－' && isInside ? '-' : PlainOf(data[i]);
    bytes += plain ? plain : data[i] < 0x80 ? static_cast<char>(data[i]) : kForeign;
  }
  return bytes;
}

}  // namespace ZRReuse
