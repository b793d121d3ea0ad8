// Reads the texts that say how records are sorted, such as "Name DESC;City CASE".
#pragma once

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

// The words ASC, DESC, CASE and CASEIN after a name override the defaults; others mean nothing.
std::vector<SortField> ParseSortSpec(std::u16string_view text, bool ascending, bool caseSensitive);

}  // namespace ZRReuse
