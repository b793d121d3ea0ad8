#include "Reuse/Json/JsonText.h"

#include "Reuse/Text/HexDigits.h"

namespace veltrane {
namespace {

constexpr std::u16string_view kLetters = u"nrtbf\"\\/";
constexpr std::u16string_view kMeanings = u"\n\r\t\b\f\"\\/";

// Answers the character that the four digits at the front stand for, or 0.
char16_t CharacterOfHex(std::u16string_view digits) {
  if (digits.size() < 4) return 0;
  int value = 0;
  for (char16_t c : digits.substr(0, 4)) {
    const int digit = ZRReuse::HexDigit(c);
    if (digit < 0) return 0;
    value = value * 16 + digit;
  }
  return static_cast<char16_t>(value);
}

bool NeedsEscape(std::u16string_view text) {
  for (char16_t c : text) {
    if (c < u' ' || c == u'"' || c == u'\\') return true;
  }
  return false;
}

void AppendEscaped(std::u16string& out, std::u16string_view text) {
  for (char16_t c : text) {
    const std::size_t known = c == u'/' ? std::u16string_view::npos : kMeanings.find(c);
    if (known != std::u16string_view::npos) {
      out += {u'\\', kLetters[known]};
    } else if (c < u' ') {
      out += u"\\u00";
      out += c < 16 ? u'0' : u'1';
      out += u"0123456789abcdef"[c % 16];
    } else {
      out += c;
    }
  }
}

template <class Char>
bool StandsInBraces(std::basic_string_view<Char> text) {
  while (!text.empty() && IsJsonSpace(text.front())) text.remove_prefix(1);
  while (!text.empty() && IsJsonSpace(text.back())) text.remove_suffix(1);
  return !text.empty() && text.front() == '{' && text.back() == '}';
}

}  // namespace

void AppendJsonString(std::u16string& out, std::u16string_view text) {
  out += u'"';
  if (NeedsEscape(text)) {
    AppendEscaped(out, text);
  } else {
    out += text;
  }
  out += u'"';
}

std::u16string JsonUnescape(std::u16string_view text) {
  std::u16string result;
  result.reserve(text.size());
  while (!text.empty()) {
    const std::size_t plain = text.find(u'\\');
    result += text.substr(0, plain);
    if (plain == std::u16string_view::npos || plain + 1 == text.size()) break;
    const char16_t letter = text[plain + 1];
    text.remove_prefix(plain + 2);
    const std::size_t known = kLetters.find(letter);
    if (known != std::u16string_view::npos) {
      result += kMeanings[known];
    } else if (letter != u'u') {
      result += letter;
    } else if (const char16_t character = CharacterOfHex(text)) {
      result += character;
      text.remove_prefix(4);
    } else {
      result += u"\\u";
    }
  }
  return result;
}

std::size_t EndOfJsonString(std::u16string_view text) {
  std::size_t end = 1;
  while (end < text.size() && text[end] != u'"') end += text[end] == u'\\' ? 2 : 1;
  return std::min(end + 1, text.size());
}

bool IsJsonObjectText(std::u16string_view text) { return StandsInBraces(text); }
bool IsJsonObjectTextA(std::string_view text) { return StandsInBraces(text); }

}  // namespace veltrane
