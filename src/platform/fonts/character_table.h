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
  // Answers null while the character's block is not there.
  const Value* Find(char32_t character) const {
    character = Possible(character);
    const Block* const block = published_[character >> 8].load(std::memory_order_acquire);
    return block ? &(*block)[character & 0xFF] : nullptr;
  }

  // Makes the character's block by calls of find(character).
  template <class FindValue>
  const Value& Load(char32_t character, FindValue find) const {
    const FontLock lock;
    if (const Value* const loadedMeanwhile = Find(character)) return *loadedMeanwhile;
    character = Possible(character);
    const char32_t number = character >> 8;
    auto block = std::make_unique<Block>();
    for (char32_t i = 0; i < 256; ++i) (*block)[i] = find(number * 256 + i);
    const Block& kept = *blocks_.emplace_back(std::move(block));
    published_[number] = &kept;
    return kept[character & 0xFF];
  }

 private:
  using Block = std::array<Value, 256>;

  static char32_t Possible(char32_t character) {
    return character > 0x10FFFF ? U'\uFFFD' : character;
  }

  mutable std::array<std::atomic<const Block*>, 0x1100> published_{};
  mutable std::vector<std::unique_ptr<Block>> blocks_;
};

}  // namespace platform
