// Task memory with an owner, and a way for tests to let memory run out.
#pragma once

#include <cstddef>
#include <memory>

#include "platform/com/abi.h"

namespace platform {

// release() hands such a block across an interface.
struct TaskMemoryDeleter {
  void operator()(void* block) const { CoTaskMemFree(block); }
};
using TaskMemory = std::unique_ptr<std::byte, TaskMemoryDeleter>;

// This system grants more memory than it has, so tests of "out of memory" set the size of the
// largest block that the layer still hands out.
void SetLargestBlock(std::size_t size);
bool MayAllocate(std::size_t size);

}  // namespace platform
