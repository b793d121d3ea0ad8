/*
 * Cuts texts at delimiters, line breaks or a single character, and completes line breaks to CR LF.
 * The cutting functions copy no characters, so the given text must outlive their results.
 */
#include "Reuse/Text/SplitText.h"

#include "platform/text/locale.h"

namespace ZRReuse {

TextPieces SplitText(std::u16string_view text, std::u16string_view delimiters) {
  TextPieces pieces;
  // A text of nothing but delimiters gives no pieces.
  std::size_t start = text.find_first_not_of(delimiters);
  while (start != text.npos) {
    const std::size_t end = std::min(text.find_first_of(delimiters, start), text.size());
    pieces.push_back(text.substr(start, end - start));
    start = text.find_first_not_of(delimiters, end);
  }
  return pieces;
}

TextPieces SplitLines(std::u16string_view text) {
  TextPieces lines;
  while (!text.empty()) {
    const std::size_t end = std::min(text.find_first_of(u"\r\n"), text.size());
    lines.push_back(text.substr(0, end));
    const bool isPair = text.substr(end).starts_with(u"\r\n");
    // Empty lines are kept: "a\n\nb" gives three. The limit serves a last line without a break,
    // where one more character would go past the end.
    text.remove_prefix(std::min(end + (isPair ? 2 : 1), text.size()));
  }
  return lines;
}

void SplitAtChar(std::u16string_view text, char16_t character, std::u16string_view& left,
                 std::u16string_view& right) {
  const std::size_t place = text.find(character);
  left = platform::Trim(text.substr(0, place));
  if (place != text.npos) right = platform::Trim(text.substr(place + 1));
}

std::u16string ExpandLfToCrLf(std::u16string_view text) {
  std::u16string result;
  result.reserve(text.size() + text.size() / 16);
  char16_t before = 0;
  for (const char16_t c : text) {
    // `before` is the last character read, not written, so an existing CR LF stays as it is.
    if (c == u'\n' && before != u'\r') result += u'\r';
    result += c;
    before = c;
  }
  return result;
}

}  // namespace ZRReuse
