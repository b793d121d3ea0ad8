// EAN and UPC with their add-ons.
#include "Reuse/Barcode/LinearEncoders.h"

namespace ZRReuse {

namespace {

constexpr ModuleKind kGuard = ModuleKind::LongBar;

// These say for each digit whether it is in set A or B. EAN-13 chooses its row by its first digit,
// and UPC-E by its check digit. An add-on of five digits takes the last five letters of a row of
// UPC-E.
constexpr std::string_view kEanSets[] = {"AAAAAA", "AABABB", "AABBAB", "AABBBA", "ABAABB",
                                         "ABBAAB", "ABBBAA", "ABABAB", "ABABBA", "ABBABA"};
constexpr std::string_view kUpcESets[] = {"BBBAAA", "BBABAA", "BBAABA", "BBAAAB", "BABBAA",
                                          "BAABBA", "BAAABB", "BABABA", "BABAAB", "BAABAB"};

// Set C has the widths of set A, and begins with a bar. Set B has them from the end.
void AddDigit(Bars& bars, char digit, bool isSetB, ModuleKind kind = ModuleKind::Bar) {
  constexpr std::string_view kWidths[] = {"3211", "2221", "2122", "1411", "1132",
                                          "1231", "1114", "1312", "1213", "3112"};
  for (int i = 0; i < 4; ++i) bars.Add(kWidths[digit - '0'][isSetB ? 3 - i : i], kind);
}

// The last digit weighs 3, as does every second one before it.
int WeighedSum(std::string_view digits, int otherWeight) {
  int sum = 0;
  for (std::size_t i = 0; i < digits.size(); ++i) {
    sum += (digits[i] - '0') * ((digits.size() - i) % 2 ? 3 : otherWeight);
  }
  return sum % 10;
}

}  // namespace

char EanCheckDigit(std::string_view digits) {
  return static_cast<char>('0' + (10 - WeighedSum(digits, 1)) % 10);
}
char AddOnCheckDigit(std::string_view digits) {
  return static_cast<char>('0' + WeighedSum(digits, 9));
}

// Readers check the UPC-A number, in which the last of the six digits has put zeros back.
char UpcECheckDigit(std::string_view six, int numberSystem) {
  const int last = six[5] - '0';
  const std::size_t before = last <= 2 ? 2 : std::min(last, 5);
  std::string number = std::to_string(numberSystem).append(six.substr(0, before));
  if (last <= 2) number += six[5];
  number.append(last == 3 || last == 4 ? 5 : 4, '0').append(six.substr(before, 5 - before));
  if (last >= 5) number += six[5];
  return EanCheckDigit(number);
}

Bars EncodeEan(std::string_view digits) {
  const bool isUpc = digits.size() == 12, hasLeader = digits.size() == 13;
  const std::string_view sets = kEanSets[hasLeader ? digits[0] - '0' : 0];
  digits.remove_prefix(hasLeader);
  const std::size_t half = digits.size() / 2;
  Bars bars;
  bars.Add("111", kGuard);
  for (std::size_t i = 0; i < digits.size(); ++i) {
    if (i == half) bars.Add("11111", kGuard);
    const bool isOuter = i == 0 || i + 1 == digits.size();
    AddDigit(bars, digits[i], i < half && sets[i] == 'B',
             isUpc && isOuter ? kGuard : ModuleKind::Bar);
  }
  return bars.Add("111", kGuard);
}

Bars EncodeUpcE(std::string_view digits, int numberSystem) {
  Bars bars;
  bars.Add("111", kGuard);
  for (int i = 0; i < 6; ++i)
    AddDigit(bars, digits[i], kUpcESets[digits[6] - '0'][i] == (numberSystem ? 'A' : 'B'));
  return bars.Add("111111", kGuard);
}

Bars EncodeAddOn(std::string_view digits) {
  constexpr std::string_view kPairSets[] = {"AA", "AB", "BA", "BB"};
  const std::string_view sets = digits.size() == 2
                                    ? kPairSets[((digits[0] - '0') * 10 + digits[1] - '0') % 4]
                                    : kUpcESets[AddOnCheckDigit(digits) - '0'].substr(1);
  Bars bars;
  for (std::size_t i = 0; i < digits.size(); ++i)
    AddDigit(bars.Add(i == 0 ? "112" : "11"), digits[i], sets[i] == 'B');
  return bars;
}

}  // namespace ZRReuse
