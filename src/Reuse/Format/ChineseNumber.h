// Numbers in the upper-case Chinese digits of cheques and invoices.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

inline constexpr std::u16string_view kUpperDigits = u"零壹贰叁肆伍陆柒捌玖";

// Answers whether numbers in words consist of this character: a digit, or a unit such as 拾 and 万.
bool IsUpperNumeral(char16_t character);

// From the position start on, turns the digits of the text into upper-case ones and drops
// everything else.
void KeepUpperDigits(std::u16string& text, std::size_t start);

// 1203.5 is 壹仟贰佰零叁元伍角整 as money, 壹仟贰佰零叁点伍 as a number. From 10^12 on, where the
// units end, both write nothing and answer false.
bool AppendMoneyInWords(double value, std::u16string& out);
bool AppendNumberInWords(double value, int decimalPlaces, int zeroDecimals, std::u16string& out);

}  // namespace ZRReuse
