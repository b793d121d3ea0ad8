// The symbologies whose elements are narrow or wide, or of several heights.
#include <algorithm>
#include <charconv>

#include "Reuse/Barcode/LinearEncoders.h"

namespace ZRReuse {

// Two of the five elements of each digit are wide. The digit isn't checked, and must lie between 0
// and 9.
std::string_view TwoOfFive(int digit) {
  constexpr std::string_view kWidths[] = {"11221", "21112", "12112", "22111", "11212",
                                          "21211", "12211", "11122", "21121", "12121"};
  return kWidths[digit];
}

// The bars carry the first digit of a pair and the spaces the second, so "10" weaves 21112 and
// 11221 into 2111121221. The number of digits must be even, since each round reads and removes
// two.
Bars EncodeInterleaved25(std::string_view digits) {
  Bars bars;
  bars.Add("1111");
  for (; !digits.empty(); digits.remove_prefix(2)) {
    for (int i = 0; i < 5; ++i)
      bars.Add(TwoOfFive(digits[0] - '0')[i]).Add(TwoOfFive(digits[1] - '0')[i]);
  }
  return bars.Add("211");
}

// Only the bars carry data, and a narrow space follows each of them.
Bars EncodeIndustrial25(std::string_view digits) {
  Bars bars;
  bars.Add("212111");
  for (const char digit : digits) {
    for (const char width : TwoOfFive(digit - '0')) bars.Add(width).Add('1');
  }
  return bars.Add("211121");
}

// Here the spaces carry data too: a digit is three bars and two spaces, and a narrow space parts
// it from what follows.
Bars EncodeMatrix25(std::string_view digits) {
  Bars bars;
  bars.Add("311111");
  for (const char digit : digits) bars.Add(TwoOfFive(digit - '0')).Add('1');
  return bars.Add("31111");
}

// The check digit doubles every second digit, beginning with the last one.
Bars EncodeMsi(std::string_view digits) {
  Bars bars;
  const auto add = [&bars](int digit) {
    for (const int bit : {8, 4, 2, 1}) bars.Add(digit & bit ? "21" : "12");
  };
  bars.Add("21");
  int sum = 0;
  for (std::size_t i = 0; i < digits.size(); ++i) {
    add(digits[i] - '0');
    const int weighed = (digits[i] - '0') * ((digits.size() - i) % 2 ? 2 : 1);
    // Adding the tens to the whole gives the sum of the digits modulo 10: 7 doubled is 14, and 1 +
    // 14 ends in 5, as 1 + 4 does. For "17" the sum is 6 and the check digit 4.
    sum = (sum + weighed / 10 + weighed) % 10;
  }
  add((10 - sum) % 10);
  return bars.Add("121");
}

Bars EncodePostNet(std::string_view digits) {
  constexpr std::string_view kHeights[] = {"||...", "...||", "..|.|", "..||.", ".|..|",
                                           ".|.|.", ".||..", "|...|", "|..|.", "|.|.."};
  Bars bars;
  bars.Add("12");
  for (const char digit : digits) {
    for (const char height : kHeights[digit - '0']) {
      bars.Add("12", height == '|' ? ModuleKind::Bar : ModuleKind::ShortBar);
    }
  }
  return bars.Add('1');
}

Bars EncodeCodabar(std::string_view text) {
  constexpr std::string_view kCharacters = "0123456789-$:/.+ABCD";
  constexpr std::string_view kWidths[] = {"1111122", "1111221", "1112112", "2211111", "1121121",
                                          "2111121", "1211112", "1211211", "1221111", "2112111",
                                          "1112211", "1122111", "2111212", "2121112", "2121211",
                                          "1121212", "1122121", "1212112", "1112122", "1112221"};
  // The lookups below use the position as an index without a check, so other characters must be
  // turned away first.
  if (text.find_first_not_of(kCharacters) != text.npos) return {};
  Bars bars;
  for (const char c : 'A' + std::string(text)) bars.Add(kWidths[kCharacters.find(c)]).Add('1');
  return bars.Add(kWidths[kCharacters.find('B')]);
}

// The bars are the digits of the number in base 2 or 3, which count from 1 and have no zero.
Bars EncodePharmacode(std::string_view digits, bool hasTwoTracks) {
  // A number that is too large stays 0, and so gives no bars.
  std::uint64_t number = 0;
  std::from_chars(digits.data(), digits.data() + digits.size(), number);
  constexpr ModuleKind kTracks[] = {ModuleKind::LowerHalfBar, ModuleKind::UpperHalfBar,
                                    ModuleKind::Bar};
  const unsigned base = hasTwoTracks ? 3 : 2;
  Bars bars;
  // Taking 1 off makes up for the missing zero. In base 2, the number 5 gives 4 % 2 = 0, a narrow
  // bar, and leaves 2, which gives 1 % 2 = 1, a wide one. The lowest digit comes first, hence the
  // reversal at the end.
  for (; number > 0; number = (number - 1) / base) {
    const auto digit = (number - 1) % base;
    if (!bars.Runs.empty()) bars.Add('1');
    hasTwoTracks ? bars.Add('1', kTracks[digit]) : bars.Add(digit ? '3' : '1');
  }
  std::ranges::reverse(bars.Runs);
  return bars;
}

}  // namespace ZRReuse
