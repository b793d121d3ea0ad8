/*
 * Keeps one block of task memory that grows to the exact size with each part, and notes the parts'
 * lengths so that a reader can cut the block again.
 */
#include "Reuse/Files/CTaskMemBuffer.h"

#include <cstring>

#include "Reuse/Messages/CZRException.h"
#include "platform/memory/large_pages.h"
#include "user_texts.h"

namespace ZRReuse {

void CTaskMemBuffer::Append(std::string_view part) {
  void* grown = CoTaskMemRealloc(block_.get(), size_ + part.size());
  if (!grown) throw CZRException(TextId::OutOfMemory);
  // The reallocation has already disposed of the old block, so it is let go without being freed a
  // second time.
  block_.release();
  block_.reset(static_cast<std::byte*>(grown));
  platform::PreferLargePages(grown, size_ + part.size());
  std::memcpy(block_.get() + size_, part.data(), part.size());
  size_ += part.size();
  partLengths_.push_back(part.size());
}

void CTaskMemBuffer::Assign(std::string_view bytes) {
  *this = {};
  Append(bytes);
  // Append has noted a part, but assigned bytes count as one file without parts.
  partLengths_.clear();
}

void CTaskMemBuffer::Attach(platform::TaskMemory block, std::size_t size) {
  *this = {};
  block_ = std::move(block);
  size_ = size;
}

platform::TaskMemory CTaskMemBuffer::Detach(std::size_t& size) {
  size = size_;
  platform::TaskMemory block = std::move(block_);
  *this = {};
  return block;
}

}  // namespace ZRReuse
