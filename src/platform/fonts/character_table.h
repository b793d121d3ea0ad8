// A value for each character, found by blocks of 256 characters at the first need. Any thread may
// ask. A block is filled under the font lock and published when it is whole, so reading takes no
// lock, and a failure on the way leaves nothing behind.
#pragma once

#include <array>
#include <atomic>
#include <memory>
#include <vector>

#include "platform/fonts/font_lock.h"

namespace platform {

template <class Value>
class CharacterTable {
 public:
  // Calls find(character) for each character of a block that is not there yet.
  template <class Find>
  const Value& Of(char32_t character, Find find) const {
    if (character > 0x10FFFF) character = 0xFFFD;
    const Block* const block = published_[character >> 8].load(std::memory_order_acquire);
    return (block ? *block : Load(character >> 8, find))[character & 0xFF];
  }

 private:
  using Block = std::array<Value, 256>;

  template <class Find>
  [[gnu::noinline]] const Block& Load(char32_t number, Find find) const {
    const FontLock lock;
    if (const Block* const loadedMeanwhile = published_[number]) return *loadedMeanwhile;
    auto block = std::make_unique<Block>();
    for (char32_t i = 0; i < 256; ++i) (*block)[i] = find(number * 256 + i);
    const Block& kept = *blocks_.emplace_back(std::move(block));
    published_[number] = &kept;
    return kept;
  }

  mutable std::array<std::atomic<const Block*>, 0x1100> published_{};
  mutable std::vector<std::unique_ptr<Block>> blocks_;
};

}  // namespace platform
