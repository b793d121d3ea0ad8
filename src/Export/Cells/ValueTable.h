// Numbers distinct values from 0, in the order in which they first come. A value that the standard
// library can't hash has a member Hash().
#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

namespace ZRExport {

template <class Value>
class ValueTable {
 public:
  std::uint32_t Add(const Value& value) {
    const auto [entry, isNew] = indexes_.try_emplace(value, values_.size());
    if (isNew) values_.push_back(value);
    return entry->second;
  }
  const Value& operator[](std::size_t index) const { return values_[index]; }
  std::size_t size() const { return values_.size(); }
  auto begin() const { return values_.begin(); }
  auto end() const { return values_.end(); }

 private:
  struct Hash {
    std::size_t operator()(const Value& value) const {
      if constexpr (requires { value.Hash(); }) {
        return value.Hash();
      } else {
        return std::hash<Value>()(value);
      }
    }
  };
  std::vector<Value> values_;
  std::unordered_map<Value, std::uint32_t, Hash> indexes_;
};

}  // namespace ZRExport
