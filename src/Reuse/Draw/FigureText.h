// Tells figures from other texts. A figure is a text of one line that has digits, and at least as
// many of them as letters: an amount, a date, the number of an account, or a list of these.
#pragma once

#include <string_view>

namespace ZRReuse {

bool IsFigure(std::u16string_view text);
// Answers whether it is rather a long list of them: references of payments have up to 32 digits.
bool IsLongList(std::u16string_view text);

// Answers whether a figure is as easily read in several lines: a list of numbers, which are apart
// by blanks, a reference, and an amount in Chinese words. A unit behind a blank belongs to its
// number.
bool MayWrap(std::u16string_view figure);

// Answers whether a line that begins at the position would part a number or another word. One with
// more than 15 digits is a reference, such as an IBAN, which may be parted.
bool PartsWord(std::u16string_view text, std::size_t position);

// Answers whether such a line would part an amount, a date or a time, whose halves read as other
// ones. A list without blanks, a code or an address is none of these.
bool PartsNumber(std::u16string_view text, std::size_t position);

// Answers the date of a date with a time, and any other text as it is.
std::u16string_view WithoutTime(std::u16string_view text);

}  // namespace ZRReuse
