// Keeps a value for each measure key (CPrntSectionRoot.h). Keys count the rows of the detail grid
// upwards from 0 and the pages downwards, both without gaps, so two vectors serve as the table.
#pragma once

#include <cstdint>
#include <vector>

namespace ZRPrint {

template <class T>
class KeyTable {
 public:
  // Grows the table to the key; a new value is T{}.
  T& operator[](std::int32_t key) {
    auto& values = key < 0 ? below_ : above_;
    const std::size_t index = key < 0 ? -std::int64_t{key} : key;
    if (index >= values.size()) values.resize(index + 1);
    return values[index];
  }
  // Answers null for a key beyond the table.
  T* Find(std::int32_t key) {
    auto& values = key < 0 ? below_ : above_;
    const std::size_t index = key < 0 ? -std::int64_t{key} : key;
    return index < values.size() ? &values[index] : nullptr;
  }

 private:
  std::vector<T> above_, below_;
};

}  // namespace ZRPrint
