// The encoders turn the bytes of a text into these symbols, and know neither reports nor devices.
// An empty symbol says that the text can't be encoded.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace ZRReuse {

enum class ModuleKind : std::uint8_t { Space, Bar, ShortBar, LongBar, UpperHalfBar, LowerHalfBar };

struct BarRun {
  ModuleKind Kind;
  std::uint8_t WidthIndex;  // It runs from 0, the narrow width, to 3.
};

struct LinearSymbol {
  std::vector<BarRun> Runs;
  std::string Caption;  // It is the text as the bars hold it: padded, or with its check digit.
};

struct ModuleGrid {
  std::int32_t Columns = 0, Rows = 0;
  // Each module is 1 or 0. They stand row by row from the top.
  std::vector<std::uint8_t> Dark{};
};

}  // namespace ZRReuse
