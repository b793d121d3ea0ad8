// A list of texts of one line each. It asks only for the texts that it shows, so its length costs
// nothing.
#pragma once

#include <functional>
#include <string>

#include "Reuse/Window/BasicWindow.h"

namespace ZRReuse {

// The user has chosen the entry of that index, with the mouse or the keys.
using ListHandler = std::function<void(std::int32_t index)>;

class ListBox : public BasicWindow {
 public:
  using TextOfEntry = std::function<std::u16string(std::int32_t index)>;
  // No entry is chosen afterwards.
  virtual void SetEntries(std::int32_t /*count*/, TextOfEntry) {}
};

}  // namespace ZRReuse
