// Dates as texts, by a pattern of letters: yyyy-MM-dd HH:mm:ss.
//
//   d dd ddd dddd    day, with leading zero, weekday short and in full
//   M MM MMM MMMM    month likewise; mmm and mmmm give English names instead, and m and mm beside a
//                    day or year are the month too
//   y yy yyy yyyy    year of the century, with leading zero; whole year, with four digits
//   h H m s          hour of 12 and of 24, minute, second; doubled with a leading zero
//   t                am or pm
//   / :              the locale's separators; // is a slash
//   %d %t %g         the usual date, time, or both
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/text/calendar.h"

namespace ZRReuse {

class CDateFormat {
 public:
  explicit CDateFormat(std::u16string_view pattern = {}) { Init(pattern); }

  // An empty pattern means the usual date and time.
  void Init(std::u16string_view pattern);

  // A number that is no date gives "Invalid DateTime".
  void Append(DATE date, std::u16string& out) const;
  std::u16string Format(DATE date) const;

 private:
  struct Field {
    char16_t letter;  // It is a letter of the pattern, or kLiteral.
    int length;       // The letter stood there so many times.
    std::u16string literal;
  };
  static constexpr char16_t kLiteral = 0;

  void Compile(std::u16string_view pattern);
  void AddLiteral(char16_t c);
  void AppendField(const Field& field, const platform::CalendarTime& time,
                   std::u16string& out) const;

  std::vector<Field> fields_;
  bool englishNames_ = false;
};

// Answers the finest unit that a pattern shows: 0 year, 1 month, 2 day, 3 hour (of 24), 4 minute; 5
// when it names none of them.
int FinestDateUnitOfFormat(std::u16string_view pattern);

}  // namespace ZRReuse
