#include "Reuse/Model/EnumNameTable.h"

#include "platform/text/locale.h"

namespace ZRReuse {

std::optional<std::int32_t> FindIdByName(EnumNameTable table, std::u16string_view name) {
  for (const auto& row : table) {
    if (platform::SameName(row.name, name)) return row.value;
  }
  return std::nullopt;
}

std::u16string_view FindNameById(EnumNameTable table, std::int32_t value) {
  for (const auto& row : table) {
    if (row.value == value) return row.name;
  }
  return {};
}

std::u16string NamesOfFlags(EnumNameTable table, std::int32_t flags) {
  std::u16string names;
  for (const auto& row : table) {
    if (!(row.value & flags)) continue;
    if (!names.empty()) names += u'|';
    names += row.name;
  }
  return names;
}

std::optional<std::int32_t> FlagsOfNames(EnumNameTable table, std::u16string_view names) {
  std::int32_t flags = 0;
  while (!names.empty()) {
    const auto length = names.find(u'|');
    const auto flag = FindIdByName(table, names.substr(0, length));
    if (!flag) return std::nullopt;
    flags |= *flag;
    names = length == names.npos ? std::u16string_view() : names.substr(length + 1);
  }
  return flags;
}

}  // namespace ZRReuse
