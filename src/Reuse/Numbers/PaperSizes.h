// The paper sizes that templates and printers name by number.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace ZRReuse {

struct PaperSize {
  std::int16_t number;
  std::int16_t width, length;  // Both are in tenths of a millimetre.
  std::u16string_view name;
};

std::span<const PaperSize> PaperSizes();
// Answers null for a number that the table lacks.
const PaperSize* FindPaperSize(std::int32_t number);

}  // namespace ZRReuse
