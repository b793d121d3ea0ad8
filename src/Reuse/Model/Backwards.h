// Shows the items of a container from the last one to the first, for loops. clang reads
// std::views::reverse of this standard library only since its version 16.
#pragma once

namespace ZRReuse {

template <class T>
class Backwards {
 public:
  explicit Backwards(T& items) : items_(items) {}
  auto begin() const { return items_.rbegin(); }
  auto end() const { return items_.rend(); }

 private:
  T& items_;
};

}  // namespace ZRReuse
