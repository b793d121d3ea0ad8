// What the encoders make of a text's bytes. They know neither reports nor devices. An empty symbol
// says that the text can't be encoded.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace ZRReuse {

enum class ModuleKind : std::uint8_t { Space, Bar, ShortBar, LongBar, UpperHalfBar, LowerHalfBar };

struct BarRun {
  ModuleKind Kind;
  std::uint8_t WidthIndex;  // from 0, the narrow width, to 3
};

struct LinearSymbol {
  std::vector<BarRun> Runs;
  std::string Caption;  // the text as the bars hold it: padded, or with its check digit
};

struct ModuleGrid {
  std::int32_t Columns = 0, Rows = 0;
  std::vector<std::uint8_t> Dark{};  // 1 or 0 for each module, row by row from the top
};

}  // namespace ZRReuse
