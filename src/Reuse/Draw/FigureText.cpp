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

std::ptrdiff_t CountDigits(std::u16string_view text) {
  return std::ranges::count_if(text, IsDigit);
}

bool IsReference(std::u16string_view number) { return CountDigits(number) > 15; }

bool IsOfWord(char16_t c) { return PartKindOf(c) == PartKind::Word; }
bool IsOfAmount(char16_t c) {
  constexpr std::u16string_view kSigns = u".,:'\u2019\u00A0\u202F\u00D7";
  return IsDigit(c) || kSigns.find(c) != kSigns.npos;
}

// Answers the characters of one kind that a line would part if it began at the position.
template <class IsOfKind>
std::u16string_view PartAround(std::u16string_view text, std::size_t position, IsOfKind isOfKind) {
  if (position == 0 || !isOfKind(text[position - 1]) || !isOfKind(text[position])) return {};
  return {std::find_if_not(text.rend() - position, text.rend(), isOfKind).base(),
          std::find_if_not(text.begin() + position, text.end(), isOfKind)};
}

// Answers the text from its first digit to its last one.
std::u16string_view FromDigitToDigit(std::u16string_view text) {
  const auto first = std::ranges::find_if(text, IsDigit);
  return {first, std::find_if(text.rbegin(), std::reverse_iterator(first), IsDigit).base()};
}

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

bool IsLongList(std::u16string_view text) { return CountDigits(text) > 32 && IsFigure(text); }

bool MayWrap(std::u16string_view figure) {
  const auto first = std::ranges::find_if(figure, IsDigit);
  const auto blank = std::find(first, figure.end(), u' ');
  const bool isInWords = first == figure.end();
  return isInWords || IsReference(figure) || std::any_of(blank, figure.end(), IsDigit);
}

bool PartsWord(std::u16string_view text, std::size_t position) {
  const auto word = PartAround(text, position, IsOfWord);
  return !word.empty() && !IsReference(word);
}

bool PartsNumber(std::u16string_view text, std::size_t position) {
  const auto word = PartAround(text, position, IsOfWord);
  if (word.empty()) return false;
  const auto parts = [line = text.data() + position](std::u16string_view number, int mostDigits) {
    const bool isWithin = number.data() < line && line < number.data() + number.size();
    return isWithin && CountDigits(number) <= mostDigits;
  };
  // Amounts and times have signs between their digits. Lists may have them too, but more digits.
  const auto amount = FromDigitToDigit(PartAround(text, position, IsOfAmount));
  if (!std::ranges::all_of(amount, IsDigit) && parts(amount, 14)) return true;
  if (word.find(u'@') != word.npos) return false;
  // A number or a range may have as many digits as an amount. With more signs, or beside letters,
  // it is no longer than a date. What has more digits there is a list or a code.
  const auto number = FromDigitToDigit(word);
  const auto signs = std::ssize(number) - CountDigits(number);
  const bool hasLetters = std::ranges::any_of(word, IsAsciiLetter);
  return parts(number, hasLetters ? 8 : signs > 1 ? 10 : 14);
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
