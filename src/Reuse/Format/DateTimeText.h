// Dates from calendar fields and from the many forms in which data texts write them.
#pragma once

#include <optional>
#include <string_view>

#include "platform/text/calendar.h"

namespace ZRReuse {

// Answers nothing for times that no calendar has (30 February, 25:00) and for years below 100.
std::optional<DATE> MakeDateTime(int year, int month, int day, int hour, int minute, int second);

// Tries three readings in turn: the locale's form; the numbers of the text as year, month, day and
// time, in the order that makes sense; and a month in Chinese numerals. A time in UTC, with a "Z"
// behind it, becomes local time. One with an offset stays as it is written.
std::optional<DATE> ParseDateTimeText(std::u16string_view text);

}  // namespace ZRReuse
