#include "Reuse/ZRDataSource/TextDataAdaptor.h"

#include <algorithm>

namespace ZRReuse {

bool SameNames(const std::vector<std::u16string>& a, const std::vector<std::u16string>& b) {
  return std::ranges::equal(a, b, platform::SameName);
}

}  // namespace ZRReuse
