#pragma once

#include <string_view>

namespace ZRReuse {

// What the readers of data texts don't load.
enum class Unread {
  Nothing,  // a list or an element that is empty
  Null,     // a field of a record that has no value
  Value,    // a text that stands outside of records
  Records,  // a list of records within an object, or a web page
};

// An adaptor that derives from this class too hears of all that, and so can tell a text without
// data from one that was meant for others.
class UnreadData {
 public:
  virtual void PassOver(Unread what, std::u16string_view name) = 0;
  // The whole text has been read. This throws CZRException when it was meant for others.
  virtual void EndText() = 0;

 protected:
  ~UnreadData() = default;
};

}  // namespace ZRReuse
