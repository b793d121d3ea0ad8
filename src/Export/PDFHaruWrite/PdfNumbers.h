// Writes the numbers and operators of pages. A number has at most three decimals, and no needless
// one.
#pragma once

#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <string>

#include "Reuse/Text/HexDigits.h"

namespace ZRExport {

// A PdfNumber counts thousandths. Sums of them stay exact, so that relative positions never drift.
enum class PdfNumber : std::int64_t {};

inline PdfNumber ToPdfNumber(double value) {
  constexpr double kLargest = 1e7;
  if (!(std::abs(value) < kLargest)) value = value > 0 ? kLargest : value < 0 ? -kLargest : 0;
  return PdfNumber(static_cast<std::int64_t>(value * 1000 + (value < 0 ? -0.5 : 0.5)));
}
inline PdfNumber ToPdfNumber(PdfNumber value) { return value; }
inline PdfNumber operator-(PdfNumber a, PdfNumber b) {
  return PdfNumber(static_cast<std::int64_t>(a) - static_cast<std::int64_t>(b));
}

inline constexpr std::size_t kLongestPdfNumber = 13;

// Answers the end of what it wrote.
inline char* PutNumber(char* at, PdfNumber number) {
  auto value = static_cast<std::int64_t>(number);
  if (value < 0) {
    *at++ = '-';
    value = -value;
  }
  at = std::to_chars(at, at + kLongestPdfNumber, value / 1000).ptr;
  const auto fraction = static_cast<int>(value % 1000);
  if (fraction == 0) return at;
  *at++ = '.';
  *at++ = static_cast<char>('0' + fraction / 100);
  if (fraction % 100) *at++ = static_cast<char>('0' + fraction / 10 % 10);
  if (fraction % 10) *at++ = static_cast<char>('0' + fraction % 10);
  return at;
}

inline std::string FourHexDigits(std::uint16_t number) {
  return ZRReuse::ByteToHexDigits(static_cast<std::uint8_t>(number >> 8)) +
         ZRReuse::ByteToHexDigits(static_cast<std::uint8_t>(number));
}

// A blank follows the number.
inline void AppendNumber(std::string& text, double number) {
  char digits[kLongestPdfNumber + 1];
  char* const end = PutNumber(digits, ToPdfNumber(number));
  *end = ' ';
  text.append(digits, end + 1);
}

// AppendOperator(text, "Td", x, y) appends "x y Td" and a line end.
template <std::size_t size, class... Numbers>
void AppendOperator(std::string& text, const char (&name)[size], Numbers... numbers) {
  char line[sizeof...(numbers) * (kLongestPdfNumber + 1) + size];
  char* end = line;
  ((end = PutNumber(end, ToPdfNumber(numbers)), *end++ = ' '), ...);
  std::memcpy(end, name, size - 1);
  end[size - 1] = '\n';
  text.append(line, end + size - line);
}

}  // namespace ZRExport
