// Texts for true and false, from a format such as "on:off".
#pragma once

#include <optional>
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
  // Answers what a text of data means. The two texts of the format come before the words that are
  // usual, so "no:yes" keeps its meaning.
  std::optional<bool> ValueOf(std::u16string_view text) const;

 private:
  std::u16string trueText_, falseText_;
};

}  // namespace ZRReuse
