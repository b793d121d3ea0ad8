// The instruction of a field that shows a sign of a font, such as SYMBOL 109 \f "Symbol" \s 12.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace ZRReuse {

struct RtfSymbolField {
  char16_t Code = 0;        // A code below 256 is a byte of the font's code page.
  std::u16string Font{};    // It is empty when the sign has the font of the text.
  std::int32_t Points = 0;  // With 0 the sign has the size of the text.
};

// Answers nothing for the instructions of other fields.
std::optional<RtfSymbolField> ReadSymbolField(std::u16string_view instruction);

}  // namespace ZRReuse
