// Tells figures from other texts. A figure is a text of one line that has digits, and at least as
// many of them as letters: an amount, a date, the number of an account, or a list of these.
#pragma once

#include <string_view>

namespace ZRReuse {

bool IsFigure(std::u16string_view text);
// Answers whether it is rather a long list of them: references of payments have up to 32 digits.
bool IsLongList(std::u16string_view text);

// Answers the date of a date with a time, and any other text as it is.
std::u16string_view WithoutTime(std::u16string_view text);

}  // namespace ZRReuse
