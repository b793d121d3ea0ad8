// Texts for true and false, from a format such as "on:off".
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

class CBooleanFormat {
 public:
  explicit CBooleanFormat(std::u16string_view format = {}) { Parse(format); }

  // An empty format gives the Yes and No of the user's language; a format without ":" is the text
  // for true.
  void Parse(std::u16string_view format);
  const std::u16string& GetText(bool value) const { return value ? trueText_ : falseText_; }
  const std::u16string& Format(double value) const { return GetText(value != 0); }

 private:
  std::u16string trueText_, falseText_;
};

}  // namespace ZRReuse
