#include "Reuse/Record/SortSpec.h"

#include "Reuse/Text/SplitText.h"
#include "platform/text/locale.h"

namespace ZRReuse {

using NameTest = std::function<bool(std::u16string_view)>;

// Answers the longest name that ends before a blank or at the item's end. Without one it is empty.
static std::u16string_view LongestName(std::u16string_view item, const NameTest& isName) {
  while (!item.empty() && !isName(item)) {
    const auto blank = item.rfind(u' ');
    item = item.substr(0, blank == item.npos ? 0 : blank);
  }
  return item;
}

static void ApplyWord(std::u16string_view word, SortField& field) {
  using platform::SameName;
  if (SameName(word, u"ASC")) field.ascending = true;
  if (SameName(word, u"DESC")) field.ascending = false;
  if (SameName(word, u"CASE")) field.caseSensitive = true;
  if (SameName(word, u"CASEIN")) field.caseSensitive = false;
}

std::vector<SortField> ParseSortSpec(std::u16string_view text, bool ascending, bool caseSensitive,
                                     const NameTest& isName) {
  std::vector<SortField> fields;
  for (std::u16string_view item : SplitText(text, u";")) {
    auto name = LongestName(item, isName);
    if (name.empty()) {  // Blanks before a name belong to it only where it is known with them.
      item = platform::Trim(item);
      name = LongestName(item, isName);
    }
    if (name.empty()) name = item.substr(0, item.find(u' '));
    if (name.empty()) continue;
    SortField& field =
        fields.emplace_back(SortField{std::u16string(name), ascending, caseSensitive});
    for (const auto word : SplitText(item.substr(name.size()), u" ")) ApplyWord(word, field);
  }
  return fields;
}

}  // namespace ZRReuse
