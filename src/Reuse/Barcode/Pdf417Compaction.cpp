#include "Reuse/Barcode/Pdf417Compaction.h"

#include <algorithm>

#include "Reuse/Barcode/Segments.h"

namespace ZRReuse {

namespace {

enum class Mode { Numeric, Text, Byte };
using enum Mode;

constexpr std::string_view kDigits = "0123456789";

Segments<Mode> Classified(std::string_view text) {
  Segments<Mode> segments;
  while (!text.empty()) {
    const std::size_t digits = std::min(text.find_first_not_of(kDigits), text.size());
    const char c = text.front();
    const bool isText = (c >= 32 && c <= 126) || c == '\r' || c == '\n' || c == '\t';
    const std::size_t length = std::max<std::size_t>(digits, 1);
    segments.Append(digits >= 13 ? Numeric : isText ? Text : Byte, text.substr(0, length));
    text.remove_prefix(length);
  }
  return segments;
}

// Each segment that may do so takes in those of its neighbours that it wants, until none can.
template <class Absorbs, class Wanted>
void Absorb(Segments<Mode>& s, Absorbs absorbs, Wanted isWanted) {
  for (std::size_t i = 0; i < s.All.size(); ++i) {
    while (absorbs(i) && (isWanted(i - 1) || isWanted(i + 1))) {
      const std::size_t first = i - isWanted(i - 1);
      s.Join(first, i + isWanted(i + 1), s.All[i].mode);
      i = first;
    }
  }
}

Segments<Mode> Segmented(std::string_view text) {
  Segments<Mode> s = Classified(text);
  const auto isOneByte = [&s](std::size_t i) { return s.Is(i, Byte) && s.Length(i) == 1; };
  for (std::size_t i = 1; i + 1 < s.All.size(); ++i) {
    if (isOneByte(i) && s.Is(i - 1, Text) && s.Is(i + 1, Text) &&
        s.Length(i - 1) + s.Length(i + 1) >= 3) {
      s.Join(i - 1, i + 1, Text);
      i = std::max<std::size_t>(i, 3) - 3;  // The byte before may now have enough text beside it.
    }
  }
  Absorb(
      s, [&](std::size_t i) { return s.Is(i, Text) && s.Length(i) >= 5; },
      [&](std::size_t i) { return s.Is(i, Text) || isOneByte(i); });
  Absorb(
      s, [&](std::size_t i) { return s.Is(i, Byte); },
      [&](std::size_t i) { return s.Is(i, Byte) || (s.Is(i, Text) && s.Length(i) < 5); });
  if (text.size() >= 8 && text.find_first_not_of(kDigits) == text.npos) s.All[0].mode = Numeric;
  return s;
}

// Appends a number in base 900, with at least the fewest places. In its own base the number is the
// digit "first" followed by the digits, each of which counts from the character "zero".
void AppendNumber(std::vector<int>& codewords, int first, std::string_view digits, int base,
                  char zero, std::size_t fewest) {
  std::vector<int> number(fewest);  // Its lowest place comes first.
  number[0] = first;
  for (const char digit : digits) {
    int carry = static_cast<unsigned char>(digit - zero);
    for (int& place : number) {
      carry += place * base;
      place = carry % 900;
      carry /= 900;
    }
    if (carry) number.push_back(carry);
  }
  codewords.insert(codewords.end(), number.rbegin(), number.rend());
}

void AppendDigits(std::vector<int>& codewords, std::string_view digits) {
  codewords.push_back(902);
  for (std::size_t i = 0; i < digits.size(); i += 44)
    AppendNumber(codewords, 1, digits.substr(i, 44), 10, '0', 1);
}

void AppendBytes(std::vector<int>& codewords, std::string_view bytes) {
  codewords.push_back(bytes.size() % 6 ? 901 : 924);
  for (; bytes.size() >= 6; bytes.remove_prefix(6))
    AppendNumber(codewords, 0, bytes.substr(0, 6), 256, 0, 5);
  for (const unsigned char byte : bytes) codewords.push_back(byte);
}

// Writes characters as values below 30, two in a codeword, in four sub-modes.
class TextCompactor {
 public:
  explicit TextCompactor(std::vector<int>& codewords) : codewords_(codewords) {}

  void Append(std::string_view text) {
    for (; !text.empty(); text.remove_prefix(1)) Write(text.front(), text.substr(1, 2));
    Pad();
  }

 private:
  enum SubMode { kAlpha, kLower, kMixed, kPunctuation };
  static constexpr int kToPunctuation = 25, kToLower = 27, kShiftAlpha = 27, kToMixed = 28,
                       kMixedToAlpha = 28, kShiftPunctuation = 29, kPunctuationToAlpha = 29;
  // A character's place is its value. The mixed sub-mode has none at 25, so it repeats one there.
  static constexpr std::string_view kSets[] = {
      "ABCDEFGHIJKLMNOPQRSTUVWXYZ ", "abcdefghijklmnopqrstuvwxyz ", "0123456789&\r\t,:#-.$/+%*=^^ ",
      ";<>@[\\]_`~!\r\t,:\n-.$/\"|*()?{}'"};

  static bool Has(SubMode mode, char c) { return kSets[mode].find(c) != std::string_view::npos; }
  static bool HasBoth(SubMode mode, std::string_view two) {
    return two.size() == 2 && Has(mode, two[0]) && Has(mode, two[1]);
  }

  void Put(int value) {
    isHalfFull_ ? void(codewords_.back() += value) : codewords_.push_back(value * 30);
    isHalfFull_ = !isHalfFull_;
  }
  void Put(SubMode mode, char c) { Put(static_cast<int>(kSets[mode].find(c))); }
  void Latch(int value, SubMode mode) {
    Put(value);
    mode_ = mode;
  }
  void Shift(int value, SubMode mode, char c) {
    Put(value);
    Put(mode, c);
  }
  void Pad() {
    if (isHalfFull_) Latch(kPunctuationToAlpha, mode_ == kPunctuation ? kAlpha : mode_);
  }

  // The two characters that follow decide between a latch and a shift.
  void Write(char c, std::string_view following) {
    if (std::ranges::none_of(kSets, [c](auto set) { return set.find(c) != set.npos; })) {
      Pad();
      codewords_.insert(codewords_.end(), {913, static_cast<unsigned char>(c)});
      return;
    }
    while (!Has(mode_, c)) {
      if (mode_ == kPunctuation) {
        Latch(kPunctuationToAlpha, kAlpha);
      } else if (Has(kLower, c)) {
        Latch(kToLower, kLower);
      } else if (Has(kAlpha, c)) {
        if (mode_ == kLower && !HasBoth(kAlpha, following)) return Shift(kShiftAlpha, kAlpha, c);
        mode_ == kLower ? Latch(kToMixed, kMixed) : Latch(kMixedToAlpha, kAlpha);
      } else if (!Has(kMixed, c) && !HasBoth(kPunctuation, following)) {
        return Shift(kShiftPunctuation, kPunctuation, c);
      } else {
        mode_ == kMixed ? Latch(kToPunctuation, kPunctuation) : Latch(kToMixed, kMixed);
      }
    }
    Put(mode_, c);
  }

  std::vector<int>& codewords_;
  SubMode mode_ = kAlpha;
  bool isHalfFull_ = false;  // The last codeword lacks its second value.
};

}  // namespace

std::vector<int> CompactForPdf417(std::string_view text) {
  std::vector<int> codewords(1);
  const Segments<Mode> segments = Segmented(text);
  for (const auto& [mode, piece] : segments.All) {
    if (mode == Numeric) {
      AppendDigits(codewords, piece);
    } else if (mode == Byte) {
      AppendBytes(codewords, piece);
    } else {
      if (codewords.size() > 1) codewords.push_back(900);  // A symbol begins in text mode.
      TextCompactor(codewords).Append(piece);
    }
  }
  return codewords;
}

}  // namespace ZRReuse
