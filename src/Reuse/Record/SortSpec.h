// Reads the texts that say how records are sorted, such as "Name DESC;City CASE".
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace ZRReuse {

struct SortField {
  std::u16string name;
  bool ascending = true;
  bool caseSensitive = false;
  bool operator==(const SortField&) const = default;
};

// A name may hold blanks: it is the longest beginning that `isName` knows, or else the first word.
// The words ASC, DESC, CASE and CASEIN after it override the defaults; others mean nothing.
std::vector<SortField> ParseSortSpec(std::u16string_view text, bool ascending, bool caseSensitive,
                                     const std::function<bool(std::u16string_view)>& isName);

}  // namespace ZRReuse
