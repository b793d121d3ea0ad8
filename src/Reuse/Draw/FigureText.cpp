#include "Reuse/Draw/FigureText.h"

#include <algorithm>

#include "Reuse/Draw/LineStretching.h"
#include "Reuse/Format/ChineseNumber.h"
#include "platform/text/characters.h"
#include "platform/text/letter_case.h"

namespace ZRReuse {
namespace {

using platform::IsAsciiLetter;
using platform::IsDigit;

// Tells codes such as 550e8400 by the Latin letters between the digits of a word.
bool IsCode(std::u16string_view text) {
  for (std::size_t i = 1; i < text.size(); ++i) {
    if (!IsDigit(text[i - 1]) || !IsAsciiLetter(text[i])) continue;
    while (i < text.size() && IsAsciiLetter(text[i])) ++i;
    if (i < text.size() && IsDigit(text[i])) return true;
  }
  return false;
}

bool IsReference(std::u16string_view number) { return std::ranges::count_if(number, IsDigit) > 15; }

}  // namespace

bool IsFigure(std::u16string_view text) {
  const auto isNumeral = [](char16_t c) { return IsDigit(c) || IsUpperNumeral(c); };
  const auto isLetter = [](char16_t c) {  // Most are quick to tell.
    return c < 0x80 ? IsAsciiLetter(c) : platform::IsLetter(c) && !IsUpperNumeral(c);
  };
  const auto numerals = std::ranges::count_if(text, isNumeral);
  return numerals > 0 && numerals >= std::ranges::count_if(text, isLetter) &&
         text.find_first_of(u"\r\n") == text.npos && !IsCode(text);
}

bool IsLongList(std::u16string_view text) {
  return std::ranges::count_if(text, IsDigit) > 32 && IsFigure(text);
}

bool MayWrap(std::u16string_view figure) {
  const auto first = std::ranges::find_if(figure, IsDigit);
  const auto blank = std::find(first, figure.end(), u' ');
  const bool isInWords = first == figure.end();
  return isInWords || IsReference(figure) || std::any_of(blank, figure.end(), IsDigit);
}

bool PartsWord(std::u16string_view text, std::size_t position) {
  const auto isOfWord = [](char16_t c) { return PartKindOf(c) == PartKind::Word; };
  if (position == 0 || !isOfWord(text[position - 1]) || !isOfWord(text[position])) return false;
  const auto begin = std::find_if_not(text.rend() - position, text.rend(), isOfWord).base();
  const auto end = std::find_if_not(text.begin() + position, text.end(), isOfWord);
  return !IsReference({begin, end});
}

std::u16string_view WithoutTime(std::u16string_view text) {
  const auto colon = text.find(u':');
  const auto blank = colon == text.npos ? colon : text.rfind(u' ', colon);
  if (blank == text.npos || !IsDigit(text[colon - 1])) return text;
  const auto date = text.substr(0, blank), time = text.substr(blank + 1);
  const auto behind = time.substr(std::min(time.find_first_of(u" ,;"), time.size()));
  return IsFigure(date) && std::ranges::none_of(behind, IsDigit) ? date : text;
}

}  // namespace ZRReuse
