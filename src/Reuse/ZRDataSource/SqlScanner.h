// Walks through the text of a query and knows whether it stands in quotes or at a comment.
#pragma once

#include <algorithm>
#include <string_view>

namespace ZRReuse {

class SqlScanner {
 public:
  SqlScanner(std::u16string_view query, bool backslashEscapes)
      : rest_(query), backslashEscapes_(backslashEscapes) {}

  std::u16string_view Rest() const { return rest_; }
  // Answers the character that will end the quoted text or name in which the scanner stands, or 0.
  char16_t Quote() const { return quote_; }

  // Takes characters without looking at them.
  std::u16string_view Take(std::size_t length) {
    const auto taken = rest_.substr(0, length);
    rest_.remove_prefix(taken.size());
    return taken;
  }

  // Answers an empty text when no comment begins here.
  std::u16string_view TakeComment() {
    const auto upTo = [&](std::u16string_view end, std::size_t start) {
      return Take(std::min(rest_.find(end, start), rest_.size() - end.size()) + end.size());
    };
    if (quote_) return {};
    if (rest_.starts_with(u"/*")) return upTo(u"*/", 2);
    return rest_.starts_with(u"--") ? upTo(u"\n", 1) : std::u16string_view();
  }

  // Takes one character, or a backslash with the one that it escapes, and follows the quotes.
  std::u16string_view TakeCharacter() {
    const char16_t c = rest_.front();
    if (quote_) {
      if (c == u'\\' && backslashEscapes_ && (quote_ == u'\'' || quote_ == u'"')) return Take(2);
      if (c == quote_) quote_ = 0;
    } else if (c == u'\'' || c == u'"' || c == u'`' || c == u'[') {
      quote_ = c == u'[' ? u']' : c;
    }
    return Take(1);
  }

 private:
  std::u16string_view rest_;
  const bool backslashEscapes_;
  char16_t quote_ = 0;
};

}  // namespace ZRReuse
