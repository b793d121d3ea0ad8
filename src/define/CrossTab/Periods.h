// The periods by which a cross tab divides the time between two days.
#pragma once

#include <optional>
#include <string>

#include "define/CrossTab/CZRCrossTab.h"

namespace ZRDefine {

// Answers the day on which a time falls when it is rounded to seconds, within the years 100 to
// 9999.
DATE WholeDay(DATE time);

// Answers the period that holds the day. A week begins with that day. There is no period for the
// types None and Calendar.
std::optional<CrossPeriod> PeriodOf(ZRPeriodType type, DATE day);

// Weeks are counted from the first day. Days, months and years have no caption: a date format
// names them.
std::u16string PeriodCaption(ZRPeriodType type, const CrossPeriod& period, DATE firstDay);

}  // namespace ZRDefine
