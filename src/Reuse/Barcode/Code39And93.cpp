// Code 39 and Code 93 share their characters, and the shifts by which their extended forms reach
// all of ASCII.
#include <algorithm>
#include <optional>

#include "Reuse/Barcode/LinearEncoders.h"

namespace ZRReuse {

namespace {

// A character's place is its value. The last four stand for the shifts of Code 93.
constexpr std::string_view kCharacters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ-. $/+%[]{}";
constexpr std::size_t kCode39Count = 43;

// Writes each character that isn't among the plain ones as a shift and a letter. The shifts are
// given in the order $ % / +.
std::optional<std::string> InFullAscii(std::string_view text, std::size_t plainCount,
                                       std::string_view shifts) {
  constexpr struct {
    char first, last;
    int shift;
    char letter;
  } kRanges[] = {{0, 0, 1, 'U'},    {1, 26, 0, 'A'},   {27, 31, 1, 'A'}, {33, 58, 2, 'A'},
                 {59, 63, 1, 'F'},  {64, 64, 1, 'V'},  {91, 95, 1, 'K'}, {96, 96, 1, 'W'},
                 {97, 122, 3, 'A'}, {123, 127, 1, 'P'}};
  std::string result;
  for (const char c : text) {
    if (kCharacters.find(c) < plainCount) {
      result += c;
      continue;
    }
    const auto range =
        std::ranges::find_if(kRanges, [c](auto& r) { return c >= r.first && c <= r.last; });
    if (range == std::end(kRanges)) return std::nullopt;
    (result += shifts[range->shift]) += static_cast<char>(range->letter + c - range->first);
  }
  return result;
}

std::vector<std::size_t> ValuesOf(std::string_view text, std::size_t count) {
  std::vector<std::size_t> values;
  for (const char c : text) {
    const char capital = c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
    if (const std::size_t value = kCharacters.find(capital); value < count) values.push_back(value);
  }
  return values;
}

// Forty characters have the bars of a digit and one wide space, the other four three wide spaces.
void AddCode39(Bars& bars, char c) {
  constexpr std::string_view kByWideSpace = "UVWXYZ-. *1234567890ABCDEFGHIJKLMNOPQRST",
                             kByNarrowSpace = "%+/$";
  const std::size_t place = kByWideSpace.find(c);
  for (std::size_t i = 0; i < 5; ++i) {
    const bool isUsual = place != kByWideSpace.npos;
    bars.Add(isUsual ? TwoOfFive((place + 1) % 10)[i] : '1');
    if (i < 4) bars.Add((isUsual ? i == place / 10 : i != kByNarrowSpace.find(c)) ? '2' : '1');
  }
}

void AppendCode93Check(std::vector<std::size_t>& values, std::size_t heaviest) {
  std::size_t sum = 0;
  for (std::size_t i = 0; i < values.size(); ++i)
    sum += values[values.size() - 1 - i] * (i % heaviest + 1);
  values.push_back(sum % kCharacters.size());
}

}  // namespace

Bars EncodeCode39(std::string_view text, bool isExtended, bool hasCheckCharacter) {
  const auto plain =
      isExtended ? InFullAscii(text, kCharacters.find('$'), "$%/+") : std::string(text);
  if (!plain) return {};
  Bars bars;
  AddCode39(bars, '*');
  std::size_t sum = 0;
  for (const std::size_t value : ValuesOf(*plain, kCode39Count)) {
    AddCode39(bars.Add('1'), kCharacters[value]);
    sum += value;
  }
  if (hasCheckCharacter) AddCode39(bars.Add('1'), kCharacters[sum % kCode39Count]);
  AddCode39(bars.Add('1'), '*');
  return bars;
}

Bars EncodeCode93(std::string_view text, bool isExtended) {
  constexpr std::string_view kWidths[] = {
      "131112", "111213", "111312", "111411", "121113", "121212", "121311", "111114",
      "131211", "141111", "211113", "211212", "211311", "221112", "221211", "231111",
      "112113", "112212", "112311", "122112", "132111", "111123", "111222", "111321",
      "121122", "131121", "212112", "212211", "211122", "211221", "221121", "222111",
      "112122", "112221", "122121", "123111", "121131", "311112", "311211", "321111",
      "112131", "113121", "211131", "121221", "312111", "311121", "122211"};
  const auto plain = isExtended ? InFullAscii(text, kCode39Count, kCharacters.substr(kCode39Count))
                                : std::string(text);
  if (!plain) return {};
  auto values = ValuesOf(*plain, kCharacters.size());
  AppendCode93Check(values, 20);
  AppendCode93Check(values, 15);
  Bars bars;
  bars.Add("111141");
  for (const std::size_t value : values) bars.Add(kWidths[value]);
  return bars.Add("1111411");
}

}  // namespace ZRReuse
