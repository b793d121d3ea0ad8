/*
 * Cuts the text from the front of rest_, so each token is read once and views from TakeBinary
 * point into the caller's text. Next skips line breaks and leaves backslashes to ReadControl.
 */
#include "Reuse/RichText/RtfTokens.h"

#include <algorithm>

#include "platform/text/locale.h"

namespace ZRReuse {

namespace {

using platform::HexDigit, platform::IsAsciiLetter, platform::IsDigit;

}  // namespace

std::int32_t RtfToken::Length() const { return std::clamp(Number.value_or(0), -31680, 31680); }

// A count that is negative or too large takes nothing or what is left.
std::u16string_view RtfTokens::TakeBinary(std::int32_t count) {
  const std::u16string_view taken = rest_.substr(0, std::max(count, 0));
  rest_.remove_prefix(taken.size());
  return taken;
}

RtfToken RtfTokens::Next() {
  while (!rest_.empty()) {
    const char16_t c = TakeBinary(1).front();
    if (c == u'{') return {RtfToken::kGroupBegin};
    if (c == u'}') return {RtfToken::kGroupEnd};
    if (c == u'\\') return ReadControl();
    if (c >= u' ' || c == u'\t')
      return {.Type = isOfBytes_ && c >= 0x80 ? RtfToken::kByte : RtfToken::kCharacter, .Unit = c};
  }
  return {};
}

RtfToken RtfTokens::ReadControl() {
  if (rest_.empty()) return {};
  const char16_t c = TakeBinary(1).front();
  if (c == u'\\' || c == u'{' || c == u'}') return {.Type = RtfToken::kCharacter, .Unit = c};
  // A backslash before a line break means the same as \par.
  if (c == u'\r' || c == u'\n') return {RtfToken::kWord, "par"};
  // Without two hex digits this becomes a word named by the apostrophe, and what follows is read
  // as text.
  if (c == u'\'' && rest_.size() >= 2 && HexDigit(rest_[0]) >= 0 && HexDigit(rest_[1]) >= 0) {
    const auto digits = TakeBinary(2);
    return {.Type = RtfToken::kByte,
            .Unit = static_cast<char16_t>(HexDigit(digits[0]) * 16 + HexDigit(digits[1]))};
  }
  RtfToken token{RtfToken::kWord, std::string(1, c < 0x80 ? static_cast<char>(c) : '?')};
  if (!IsAsciiLetter(c)) return token;
  while (!rest_.empty() && IsAsciiLetter(rest_.front()))
    token.Word += static_cast<char>(TakeBinary(1).front());
  // A minus without a digit behind it isn't part of the word and stays in the text.
  const std::size_t sign = rest_.starts_with(u'-');
  if (rest_.size() > sign && IsDigit(rest_[sign])) {
    token.Number = platform::LeadingInteger(rest_);
    rest_.remove_prefix(std::min(rest_.find_first_not_of(u"0123456789", sign), rest_.size()));
  }
  // One blank belongs to the word, and a second one is text.
  rest_.remove_prefix(rest_.starts_with(u' '));
  return token;
}

}  // namespace ZRReuse
