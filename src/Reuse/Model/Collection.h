// Collection<T>: an ordered list of engine objects that hosts see as a collection.
//
// A collection class derives from it and adds its Add(). Engine code walks the items with a
// range-for. Positions count from 1, as hosts give them. Items are found by name through
// their member Name, a field or a function that answers a reference or a view; items without
// one are never found by name.
#pragma once

#include <algorithm>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/com/object.h"
#include "platform/com/text.h"

namespace ZRReuse {

// This base holds all that does not depend on the kind of item.
class CollectionBase : public platform::Object {
 public:
  std::int32_t Count() const { return static_cast<std::int32_t>(ItemCount()); }
  // Finds the name without regard to the case of A to Z, or answers -1. A null name is never found.
  std::int32_t IndexByName(std::u16string_view name) const;
  // Takes a text as a name and a number as a position, whether or not an item stands there.
  std::int32_t IndexOf(const VARIANT& index) const;
  // The enumerator walks the list itself and no copy of it, and survives every change of the list.
  platform::ComPtr<IEnumVARIANT> _NewEnum();

  // Answers the dispatch interface of the item at a position that counts from 0, or null behind the
  // end.
  virtual IDispatch* DispatchAt(std::size_t position) const = 0;

 private:
  virtual std::size_t ItemCount() const = 0;
  virtual std::u16string_view NameAt(std::size_t position) const = 0;
};

template <class T>
class Collection : public CollectionBase {
 public:
  auto begin() const { return items_.begin(); }
  auto end() const { return items_.end(); }
  bool empty() const { return items_.empty(); }

  T* ItemAt(std::int32_t position) const {
    return position >= 1 && position <= Count() ? items_[position - 1].get() : nullptr;
  }
  T* Item(const VARIANT& index) const { return ItemAt(IndexOf(index)); }
  T* ItemByName(std::u16string_view name) const { return ItemAt(IndexByName(name)); }
  // Answers the item's position, or the one behind the last when it is not in the list.
  std::int32_t PositionOf(const T* item) const {
    return static_cast<std::int32_t>(std::find(begin(), end(), item) - begin()) + 1;
  }

  void Remove(const VARIANT& index) { Erase(Item(index)); }
  void RemoveAll() { std::vector<platform::ComPtr<T>>().swap(items_); }

  // The new position is clamped to those that exist.
  void ChangeItemOrder(const VARIANT& index, std::int32_t newPosition) {
    const auto position = IndexOf(index);
    if (!ItemAt(position)) return;
    const auto from = items_.begin() + position - 1;
    const auto to = items_.begin() + std::clamp(newPosition, 1, Count()) - 1;
    if (from < to) {
      std::rotate(from, from + 1, to + 1);
    } else {
      std::rotate(to, from, from + 1);
    }
  }

  IDispatch* DispatchAt(std::size_t position) const final {
    return position < items_.size() ? items_[position]->Dispatch() : nullptr;
  }

 protected:
  void Append(platform::ComPtr<T> item) { items_.push_back(std::move(item)); }
  // The position is clamped to those that an item can take.
  void Insert(std::int32_t position, platform::ComPtr<T> item) {
    items_.insert(begin() + (std::clamp(position, 1, Count() + 1) - 1), std::move(item));
  }
  void Erase(const T* item) {
    const auto position = PositionOf(item);
    // The item ends after it has left the list.
    if (const platform::ComPtr<T> kept = ItemAt(position)) items_.erase(begin() + position - 1);
  }

 private:
  std::size_t ItemCount() const final { return items_.size(); }
  std::u16string_view NameAt(std::size_t position) const final {
    T& item = *items_[position];
    if constexpr (requires { item.Name(); }) {
      static_assert(std::is_reference_v<decltype(item.Name())> ||
                        std::is_same_v<decltype(item.Name()), std::u16string_view>,
                    "Name() must not answer a text that ends with the call");
      return item.Name();
    } else if constexpr (requires { item.Name; }) {
      return item.Name;
    } else {
      return {};
    }
  }

  std::vector<platform::ComPtr<T>> items_;
};

}  // namespace ZRReuse
