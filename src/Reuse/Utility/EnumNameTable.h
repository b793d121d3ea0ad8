// The names under which templates and expressions store enumeration values. The tables are
// written by the build from the type library (enum_names.h).
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace ZRReuse {

struct EnumName {
  std::int32_t value;
  const char16_t* name;
};
using EnumNameTable = std::span<const EnumName>;

}  // namespace ZRReuse
