// The names under which templates and expressions store enumeration values. The tables are
// written by the build from the type library (enum_names.h).
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace ZRReuse {

struct EnumName {
  std::int32_t value;
  const char16_t* name;
};
using EnumNameTable = std::span<const EnumName>;

// Names compare without regard to the case of A to Z. The first row that fits counts: a table
// may hold further spellings of a value, which are only read.
std::optional<std::int32_t> FindIdByName(EnumNameTable table, std::u16string_view name);
// Answers the null text when the value has no name.
std::u16string_view FindNameById(EnumNameTable table, std::int32_t value);

// Writes a set of flags as the names of all rows that share a bit with it, joined by "|".
std::u16string NamesOfFlags(EnumNameTable table, std::int32_t flags);
// Answers nothing when one of the names is unknown. An empty text is the empty set.
std::optional<std::int32_t> FlagsOfNames(EnumNameTable table, std::u16string_view names);

}  // namespace ZRReuse
