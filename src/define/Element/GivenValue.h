// A value that the template, the host, a script or a data text has given. What a query finds covers
// it until the report's data are loaded anew. Then the given value is back, unless somebody has
// given another one meanwhile.
#pragma once

#include <optional>
#include <utility>

namespace ZRDefine {

template <class T>
class GivenValue : public T {
 public:
  GivenValue() = default;
  GivenValue(T value) : T(std::move(value)) {}
  // A copy has what the other one shows, as given.
  GivenValue(const GivenValue& other) : T(other) {}
  GivenValue& operator=(const GivenValue& other) { return *this = static_cast<const T&>(other); }
  GivenValue& operator=(T value) {
    given_.reset();
    T::operator=(std::move(value));
    return *this;
  }

  void Cover(T value) {
    if (!given_) given_ = static_cast<const T&>(*this);
    T::operator=(std::move(value));
  }
  void Uncover() {
    if (given_) *this = *std::exchange(given_, std::nullopt);
  }

 private:
  std::optional<T> given_;
};

}  // namespace ZRDefine
