// A date and time for hosts and scripts. A new one holds the current time.
#pragma once

#include <string>
#include <string_view>

#include "platform/com/object.h"
#include "platform/text/calendar.h"
#include "zregn6.h"

namespace ZRDefine {

class CZRDateTime : public platform::Object {
 public:
  using Interface = IZRDateTime;
  static platform::ComPtr<CZRDateTime> Create();

  // Each part is -1 while the value is no date.
  std::int32_t Year() const { return Part(&platform::CalendarTime::year); }
  std::int32_t Month() const { return Part(&platform::CalendarTime::month); }
  std::int32_t Day() const { return Part(&platform::CalendarTime::day); }
  std::int32_t Hour() const { return Part(&platform::CalendarTime::hour); }
  std::int32_t Minute() const { return Part(&platform::CalendarTime::minute); }
  std::int32_t Second() const { return Part(&platform::CalendarTime::second); }
  std::int32_t DayOfYear() const { return Part(&platform::CalendarTime::dayOfYear); }
  std::int32_t DayOfWeek() const;  // Sunday is 0. The answer for no date is -2.

  DATE AsFloat() const { return value_; }
  void SetAsFloat(DATE value);
  void ValueFromDate(std::int32_t year, std::int32_t month, std::int32_t day);
  void ValueFromDateTime(std::int32_t year, std::int32_t month, std::int32_t day, std::int32_t hour,
                         std::int32_t minute, std::int32_t second);
  std::u16string Format(std::u16string_view pattern) const;

 private:
  std::int32_t Part(int platform::CalendarTime::*part) const;

  DATE value_ = platform::CurrentDate();
  bool valid_ = true;
};

}  // namespace ZRDefine
