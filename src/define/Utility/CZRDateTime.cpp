#include "define/Utility/CZRDateTime.h"

#include <cmath>

#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Format/DateTimeText.h"
#include "shells/IZRDateTime.h"

namespace ZRDefine {

platform::ComPtr<CZRDateTime> CZRDateTime::Create() { return platform::MakeObject<CZRDateTime>(); }

std::int32_t CZRDateTime::Part(int platform::CalendarTime::*part) const {
  const auto time = platform::CalendarOfDate(value_);
  return valid_ && time.year ? time.*part : -1;
}

std::int32_t CZRDateTime::DayOfWeek() const {
  const auto day = Part(&platform::CalendarTime::weekday);
  return day < 0 ? -2 : day;
}

void CZRDateTime::SetAsFloat(DATE value) {
  value_ = value;
  valid_ = true;
}

void CZRDateTime::ValueFromDate(std::int32_t year, std::int32_t month, std::int32_t day) {
  ValueFromDateTime(year, month, day, 0, 0, 0);
}

void CZRDateTime::ValueFromDateTime(std::int32_t year, std::int32_t month, std::int32_t day,
                                    std::int32_t hour, std::int32_t minute, std::int32_t second) {
  const auto date = ZRReuse::MakeDateTime(year, month, day, hour, minute, second);
  valid_ = date.has_value();
  value_ = date.value_or(0);
}

std::u16string CZRDateTime::Format(std::u16string_view pattern) const {
  return ZRReuse::CDateFormat(pattern).Format(valid_ ? value_ : std::nan(""));
}

}  // namespace ZRDefine
