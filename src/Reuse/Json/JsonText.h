// The lexical side of JSON: blanks, escapes and the look of an object.
#pragma once

#include <string>
#include <string_view>

namespace veltrane {

constexpr bool IsJsonSpace(char16_t c) {
  return c == u' ' || c == u'\n' || c == u'\r' || c == u'\t';
}

// Appends the text with its escapes, in quotes.
void AppendJsonString(std::u16string& out, std::u16string_view text);

// Reads the standard escapes. A backslash before any other character stands for that character; \u
// without the digits of a character other than U+0000 stays as written.
std::u16string JsonUnescape(std::u16string_view text);

// Answers the place behind the string with which the text begins, or the end of the text.
std::size_t EndOfJsonString(std::u16string_view text);

// Both answer true when the text, without the blanks around it, stands in braces.
bool IsJsonObjectText(std::u16string_view text);
bool IsJsonObjectTextA(std::string_view text);

}  // namespace veltrane
