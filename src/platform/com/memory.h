// Memory that runs out on demand: this system grants more than it has, so tests of "out of
// memory" set the size of the largest block that the layer still hands out.
#pragma once

#include <cstddef>

namespace platform {

void SetLargestBlock(std::size_t size);
bool MayAllocate(std::size_t size);

}  // namespace platform
