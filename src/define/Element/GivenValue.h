// A value that the template, the host or a script has given. Data may cover it: a query until the
// report's data are loaded anew, and a data text, or the report around a sub-report, until other
// data come. Whoever reads the value gets what covers it. Templates hold what was given.
#pragma once

#include <optional>
#include <utility>

namespace ZRDefine {

template <class T>
class GivenValue : public T {
 public:
  GivenValue() = default;
  GivenValue(T value) : T(std::move(value)) {}
  GivenValue& operator=(T value) {
    given_.reset();
    filled_.reset();
    T::operator=(std::move(value));
    return *this;
  }

  const T& Given() const { return given_ ? *given_ : *this; }
  // Gives a part of the value, such as one number of a table, which is then seen at once.
  void GivePart(const auto& give) {
    give(static_cast<T&>(*this));
    if (given_) give(*given_);
    if (filled_) give(*filled_);
  }

  void Cover(T value) {  // The value is that of a query.
    KeepGiven();
    T::operator=(std::move(value));
  }
  void Uncover() {
    if (given_) T::operator=(filled_ ? *filled_ : *std::exchange(given_, std::nullopt));
  }
  void Fill(T value) {  // The value lasts until other data come.
    Cover(value);
    filled_ = std::move(value);
  }
  // From now on the value may be changed in place, as Cover does it.
  void KeepGiven() {
    if (!given_) given_ = static_cast<const T&>(*this);
  }
  void GiveShown() { *this = T(*this); }  // What covers the value counts as given.

 private:
  std::optional<T> given_, filled_;
};

}  // namespace ZRDefine
