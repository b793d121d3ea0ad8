/*
 * Tells plain names from others and puts the others in brackets. An empty name isn't plain and
 * becomes "[]".
 */
#include "Reuse/Text/Identifier.h"

#include <algorithm>

namespace ZRReuse {

bool IsPlainIdentifier(std::u16string_view text) {
  return !text.empty() && IsIdentifierStartChar(text[0]) &&
         std::all_of(text.begin(), text.end(), IsIdentifierChar);
}

std::u16string BracketNameIfNeeded(std::u16string_view name) {
  if (IsPlainIdentifier(name)) return std::u16string(name);
  return u"[" + std::u16string(name) + u"]";
}

}  // namespace ZRReuse
