// Reads lists of names, such as "Year; Month".
#pragma once

#include <string_view>
#include <vector>

#include "Reuse/Text/SplitText.h"
#include "platform/text/locale.h"

namespace ZRReuse {

// Answers what the names of the list stand for, and passes over unknown ones. `find` answers a
// pointer, which is null for a name that it doesn't know. Blanks around a name don't count, unless
// they belong to it.
template <class Find>
auto FindNamed(std::u16string_view list, const Find& find) {
  std::vector<decltype(find(list))> found;
  for (const auto name : SplitText(list, u";")) {
    auto* named = find(name);
    if (!named) named = find(platform::Trim(name));
    if (named) found.push_back(named);
  }
  return found;
}

}  // namespace ZRReuse
