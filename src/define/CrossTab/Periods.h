// The periods by which a cross tab divides the time between two days.
#pragma once

#include <optional>
#include <string>

#include "define/CrossTab/CZRCrossTab.h"

namespace ZRDefine {

// The day on which a time falls, as it would be shown. Days stay within those of the calendar.
DATE WholeDay(DATE time);

// The period that holds the day; a week begins with it. Other types than days to years have none.
std::optional<CrossPeriod> PeriodOf(ZRPeriodType type, DATE day);

// Weeks are counted from the first day. Days, months and years have no caption: a date format
// names them.
std::u16string PeriodCaption(ZRPeriodType type, const CrossPeriod& period, DATE firstDay);

}  // namespace ZRDefine
