/*
 * Splits a field's instruction into words and reads the code, font and size of a SYMBOL field from
 * them. Each TakeWord shortens the text, which ends the loop over the switches.
 */
#include "Reuse/RichText/RtfSymbolField.h"

#include <algorithm>

#include "platform/text/characters.h"
#include "platform/text/locale.h"
#include "platform/text/number_text.h"

namespace ZRReuse {

namespace {

constexpr std::int32_t kMostPoints = 1638;

// Takes the next word off the text. Quotes hold blanks together.
std::u16string_view TakeWord(std::u16string_view& text) {
  text = platform::Trim(text);
  const bool isQuoted = text.starts_with(u'"');
  text.remove_prefix(isQuoted);
  const std::size_t end = std::min(text.find(isQuoted ? u'"' : u' '), text.size());
  const std::u16string_view word = text.substr(0, end);
  text.remove_prefix(std::min(end + 1, text.size()));
  return word;
}

char16_t CodeOf(std::u16string_view word) {
  if (!word.starts_with(u"0x")) return static_cast<char16_t>(platform::LeadingInteger(word));
  int code = 0;
  // At most four digits count, so the code fits 16 bits. A wrong digit counts as 0.
  for (const char16_t c : word.substr(2, 4)) code = code * 16 + std::max(platform::HexDigit(c), 0);
  return static_cast<char16_t>(code);
}

}  // namespace

std::optional<RtfSymbolField> ReadSymbolField(std::u16string_view instruction) {
  if (!platform::SameName(TakeWord(instruction), u"SYMBOL")) return std::nullopt;
  RtfSymbolField field{.Code = CodeOf(TakeWord(instruction))};
  // Unknown switches are passed over word by word.
  while (!instruction.empty()) {
    const std::u16string_view word = TakeWord(instruction);
    if (word == u"\\f") field.Font = TakeWord(instruction);
    if (word == u"\\s")
      field.Points = std::clamp(platform::LeadingInteger(TakeWord(instruction)), 0, kMostPoints);
  }
  return field;
}

}  // namespace ZRReuse
