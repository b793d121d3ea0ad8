/*
 * Rewrites a GS1 text by copying it field by field and dropping the parentheses around
 * identifiers.
 */
#include "Reuse/Barcode/GS1Text.h"

namespace ZRReuse {

namespace {

// Gives the identifier whose opening parenthesis begins the text, or nothing.
std::string_view IdentifierAt(std::string_view text) {
  if (!text.starts_with('(')) return {};
  // An identifier has 2 to 5 digits or points. Other parentheses stay in the data.
  const std::size_t end = text.substr(0, 7).find_first_not_of("0123456789.", 1);
  return end != text.npos && end > 2 && text[end] == ')' ? text.substr(1, end - 1) : "";
}

bool HasKnownLength(std::string_view id) {
  if (id.size() != 2 || id.find('.') != id.npos) return false;
  return id <= "04" || (id >= "11" && id <= "20") || (id >= "31" && id <= "36") || id == "41";
}

}  // namespace

std::string ParseGS1Text(std::string_view text, char separator) {
  std::string result;
  if (IdentifierAt(text).empty()) return result;
  for (bool needsSeparator = false; !text.empty();) {
    if (const std::string_view id = IdentifierAt(text); !id.empty()) {
      // The separator waits for the next identifier, so the last field gets none: "(10)AB(21)7"
      // becomes "10AB%217" with a percent sign.
      if (needsSeparator) result += separator;
      result += id;
      needsSeparator = !HasKnownLength(id);
      text.remove_prefix(id.size() + 2);
    } else {
      result += text.front();
      text.remove_prefix(1);
    }
  }
  return result;
}

}  // namespace ZRReuse
