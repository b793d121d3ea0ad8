#include "Reuse/Record/SortSpec.h"

#include "Reuse/Text/SplitText.h"
#include "platform/text/locale.h"

namespace ZRReuse {

std::vector<SortField> ParseSortSpec(std::u16string_view text, bool ascending, bool caseSensitive) {
  using platform::SameName;
  std::vector<SortField> fields;
  for (const std::u16string_view piece : SplitText(text, u";")) {
    const TextPieces words = SplitText(piece, u" ");
    if (words.empty()) continue;
    SortField field{std::u16string(words[0]), ascending, caseSensitive};
    for (std::size_t i = 1; i < words.size(); ++i) {
      if (SameName(words[i], u"ASC")) field.ascending = true;
      if (SameName(words[i], u"DESC")) field.ascending = false;
      if (SameName(words[i], u"CASE")) field.caseSensitive = true;
      if (SameName(words[i], u"CASEIN")) field.caseSensitive = false;
    }
    fields.push_back(std::move(field));
  }
  return fields;
}

}  // namespace ZRReuse
