// The order and equality of texts: by the locale for data, and by ASCII for names.
#pragma once

#include <string>
#include <string_view>

namespace platform {

// Answers below 0, 0 or above 0, in the locale's order with digits and Latin before Chinese.
int CompareText(std::u16string_view a, std::u16string_view b, bool caseSensitive);
// Appends bytes that compare as the text does, which sorts many texts faster. Only the last is 0.
void AppendSortKey(std::string& keys, std::u16string_view text, bool caseSensitive);

// Names and keywords compare without regard to the case of A to Z, whatever the locale.
bool SameName(std::u16string_view a, std::u16string_view b);
inline bool StartsWithName(std::u16string_view text, std::u16string_view name) {
  return SameName(text.substr(0, name.size()), name);
}
struct NameLess {
  using is_transparent = void;
  bool operator()(std::u16string_view a, std::u16string_view b) const;
};

}  // namespace platform
