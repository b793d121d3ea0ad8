// Numbers in the upper-case Chinese digits of cheques and invoices.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

inline constexpr std::u16string_view kUpperDigits = u"零壹贰叁肆伍陆柒捌玖";

// Puts the digits of a text in upper case and drops everything else from the start on.
void KeepUpperDigits(std::u16string& text, std::size_t start);

// 1203.5 is 壹仟贰佰零叁元伍角整 as money, 壹仟贰佰零叁点伍 as a number. False, with nothing
// written, from 10^12 on: the units used here end there.
bool AppendMoneyInWords(double value, std::u16string& out);
bool AppendNumberInWords(double value, int decimalPlaces, int zeroDecimals, std::u16string& out);

}  // namespace ZRReuse
