/*
 * Gives each name its one shared symbol, made on first use and filled then with the builtin and
 * constant of that name.
 */
#include "platform/script/vbscript/tree.h"

#include "platform/script/vbscript/builtins.h"

namespace platform::vbscript {

Symbol& Symbols::Of(std::u16string_view name) {
  const auto [entry, isNew] = symbols_.try_emplace(std::u16string(name));
  Symbol& symbol = entry->second;
  if (isNew) {
    symbol.name = name;
    symbol.builtin = FindBuiltin(name);
    symbol.constant = FindConstant(name);
  }
  return symbol;
}

}  // namespace platform::vbscript
