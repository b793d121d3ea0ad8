// Dates as scripts of either language read and show them.
#pragma once

#include <string>
#include <string_view>

#include "platform/com/abi.h"

namespace platform {

// Decides what "5/6/2023" is. A locale that begins with the year has the month first here.
enum class DayOrder { MonthFirst, OfLocale };

// Reads a day, a time or both: "2023/5/6", "5/6/2023", "May 6, 2023", "6 May 2023", "2023年5月6日",
// "2:30 PM". Answers false when the text is none of them, or no such day exists.
bool DateOfScriptText(std::u16string_view text, DayOrder order, DATE& date);

// The JScript library passes these by their numbers.
enum class DateStyle { LongDate = 0, ShortDate = 1, LongTime = 2 };
// The text follows the locale of platform/text.
std::u16string LocalTextOfDate(DATE date, DateStyle style);

}  // namespace platform
