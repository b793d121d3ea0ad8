// Numbers distinct values from 0, in the order in which they first come. A value that the standard
// library can't hash has a member Hash().
#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <unordered_map>

namespace ZRExport {

// A key may be a view of the value, since values never move.
template <class Value, class Key = Value>
class ValueTable {
 public:
  ValueTable() = default;
  ValueTable(const ValueTable&) = delete;
  ValueTable& operator=(const ValueTable&) = delete;

  std::uint32_t Add(const Key& key) {
    if (const auto found = indexes_.find(key); found != indexes_.end()) return found->second;
    const auto index = static_cast<std::uint32_t>(values_.size());
    indexes_.emplace(values_.emplace_back(key), index);
    return index;
  }
  const Value& operator[](std::size_t index) const { return values_[index]; }
  std::size_t size() const { return values_.size(); }
  auto begin() const { return values_.begin(); }
  auto end() const { return values_.end(); }

 private:
  struct Hash {
    std::size_t operator()(const Key& key) const {
      if constexpr (requires { key.Hash(); }) {
        return key.Hash();
      } else {
        return std::hash<Key>()(key);
      }
    }
  };
  std::deque<Value> values_;
  std::unordered_map<Key, std::uint32_t, Hash> indexes_;
};

using TextTable = ValueTable<std::u16string, std::u16string_view>;

}  // namespace ZRExport
