/*
 * Turns a text into the bars of a Code 128 symbol. A writer collects the values of the symbol's
 * characters, switching sets on the way, and at the end looks up their widths and adds the check
 * character and the stop. One encoder keeps to the set it is given as far as it can, while the
 * other chooses between single characters and pairs of digits. One character that its set lacks
 * leaves the whole symbol without bars.
 */
#include <algorithm>

#include "Reuse/Barcode/LinearEncoders.h"

namespace ZRReuse {

namespace {

constexpr int kCodeC = 99, kCodeB = 100, kFnc1 = 102, kStartA = 103;

constexpr std::string_view kWidths[] = {
    "212222", "222122", "222221", "121223", "121322", "131222", "122213", "122312", "132212",
    "221213", "221312", "231212", "112232", "122132", "122231", "113222", "123122", "123221",
    "223211", "221132", "221231", "213212", "223112", "312131", "311222", "321122", "321221",
    "312212", "322112", "322211", "212123", "212321", "232121", "111323", "131123", "131321",
    "112313", "132113", "132311", "211313", "231113", "231311", "112133", "112331", "132131",
    "113123", "113321", "133121", "313121", "211331", "231131", "213113", "213311", "213131",
    "311123", "311321", "331121", "312113", "312311", "332111", "314111", "221411", "431111",
    "111224", "111422", "121124", "121421", "141122", "141221", "112214", "112412", "122114",
    "122411", "142112", "142211", "241211", "221114", "413111", "241112", "134111", "111242",
    "121142", "121241", "114212", "124112", "124211", "411212", "421112", "421211", "212141",
    "214121", "412121", "111143", "111341", "131141", "114113", "114311", "411113", "411311",
    "113141", "114131", "311141", "411131", "211412", "211214", "211232"};

std::size_t LeadingDigits(std::string_view text) {
  return std::min(text.find_first_not_of("0123456789"), text.size());
}

class Code128Writer {
 public:
  explicit Code128Writer(bool isGS1 = false) : isGS1_(isGS1) {}

  // The first call chooses the start character. Later ones never ask for set A.
  void Use(CodeSet set) {
    if (values_.empty()) {
      // The start characters follow one another in the order of CodeSet: 103 for A, 104 for B and
      // 105 for C.
      values_.push_back(kStartA + static_cast<int>(set));
      if (isGS1_) values_.push_back(kFnc1);
    } else if (set != set_) {
      values_.push_back(set == CodeSet::C ? kCodeC : kCodeB);
    }
    set_ = set;
  }

  // Each of these removes what it has written from the front of the text.
  void WritePair(std::string_view& text) {
    Use(CodeSet::C);
    // Both characters must be digits, which callers check. "42" has the value 42.
    values_.push_back((text[0] - '0') * 10 + text[1] - '0');
    text.remove_prefix(2);
  }
  void WriteCharacter(std::string_view& text, CodeSet set) {
    Use(set);
    const int code = static_cast<unsigned char>(text.front());
    // Set A holds the codes below 96, and set B those from 32 to 127.
    if (set == CodeSet::A ? code >= 96 : code < 32 || code >= 128) isSpoilt_ = true;
    // Set A has the control characters behind the others, so code 13 becomes 77.
    values_.push_back(isGS1_ && code == ' ' ? kFnc1 : code < 32 ? code + 64 : code - 32);
    text.remove_prefix(1);
  }

  Bars Finish() const {
    Bars bars;
    // This must precede the lookup, since a spoilt value may lie outside the table.
    if (isSpoilt_ || values_.empty()) return bars;
    // The start character counts once here and not at all in the loop, where its weight is 0. "A"
    // in set B gives 104 + 1 * 33 = 137, and the check value is 137 % 103 = 34.
    std::size_t sum = values_.front();
    for (std::size_t i = 0; i < values_.size(); ++i) {
      bars.Add(kWidths[values_[i]]);
      sum += i * values_[i];
    }
    return bars.Add(kWidths[sum % 103]).Add("2331112");
  }

 private:
  const bool isGS1_;
  std::vector<int> values_;
  CodeSet set_ = CodeSet::B;
  bool isSpoilt_ = false;  // A character was not in its set.
};

}  // namespace

Bars EncodeCode128(std::string_view text, CodeSet set) {
  Code128Writer writer;
  if (!text.empty()) writer.Use(set);
  while (!text.empty()) {
    if (set == CodeSet::C && LeadingDigits(text.substr(0, 2)) == 2) {
      writer.WritePair(text);
    } else {
      // In set C, whatever isn't a pair of digits falls back to set B: "123" becomes the pair 12
      // and a single 3.
      writer.WriteCharacter(text, set == CodeSet::A ? set : CodeSet::B);
    }
  }
  return writer.Finish();
}

// Four digits or more are written in pairs. An odd one joins the characters after them, or at the
// end of the text those before them.
Bars EncodeCode128Auto(std::string_view text, bool isGS1) {
  Code128Writer writer(isGS1);
  for (const std::size_t length = text.size(); !text.empty();) {
    std::size_t digits = LeadingDigits(text);
    // In "AB12345" the 1 is written in set B and 23 and 45 as pairs. "12345" alone has nothing
    // before it, so it begins with its pairs and leaves the 5 to set B.
    if (digits < 4 || (digits % 2 && digits == text.size() && digits < length)) {
      writer.WriteCharacter(text, CodeSet::B);
      continue;
    }
    for (; digits >= 2; digits -= 2) writer.WritePair(text);
  }
  return writer.Finish();
}

}  // namespace ZRReuse
