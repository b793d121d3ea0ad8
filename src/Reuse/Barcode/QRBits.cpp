/*
 * Cuts a text into stretches of digits, letters, bytes or Kanji, joins them where that saves bits,
 * and then writes each block as mode, count and data. The blocks only point into the given text,
 * which must stay alive until they are written. The costs depend on the width of the count field,
 * so the same text may be cut differently for another group. No terminator or padding is added.
 */
#include "Reuse/Barcode/QRBits.h"

#include <limits>
#include <string>

#include "Reuse/Barcode/Segments.h"

namespace ZRReuse {

namespace {

// The order matters: a mode indexes the tables of count widths and costs, and 1 shifted by it is
// its indicator, from 1 for digits to 8 for Kanji.
enum Mode { kNumeric, kAlphanumeric, kByte, kKanji };

constexpr std::string_view kAlphanumerics = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ $%*+-./:";
constexpr int kCountBits[][3] = {{10, 12, 14}, {9, 11, 13}, {8, 16, 16}, {8, 10, 12}};
constexpr int kModeBits = 4, kFnc1First = 5;

// Gives the value of the Kanji character that begins the text, or -1.
int KanjiValue(std::string_view text) {
  if (text.size() < 2) return -1;
  const int low = static_cast<unsigned char>(text[1]),
            code = static_cast<unsigned char>(text[0]) << 8 | low;
  const bool isKanji = low >= 0x40 && low <= 0xFC &&
                       ((code >= 0x8140 && code <= 0x9FFC) || (code >= 0xE040 && code <= 0xEBBF));
  // The subtraction brings the second range right behind the first: 0x9FFC gives 30 * 192 + 188 =
  // 5948 and 0xE040 gives 5952. The highest, 0xEBBF, gives 8191, which just fits 13 bits.
  const int offset = code - (code >= 0xE040 ? 0xC140 : 0x8140);
  return isKanji ? (offset >> 8) * 0xC0 + (offset & 0xFF) : -1;
}

// Begins with a block for each stretch of one kind of characters, and joins blocks where that saves
// bits.
class ModeChooser {
 public:
  ModeChooser(std::string_view text, int group, bool isShiftJis) : group_(group) {
    while (!text.empty()) {
      const std::size_t value = kAlphanumerics.find(text.front());
      const Mode mode = isShiftJis && KanjiValue(text) >= 0 ? kKanji
                        : value < 10                        ? kNumeric
                        : value != text.npos                ? kAlphanumeric
                                                            : kByte;
      Blocks.Append(mode, text.substr(0, mode == kKanji ? 2 : 1));
      text.remove_prefix(mode == kKanji ? 2 : 1);
    }
    for (std::size_t i = 0; i + 1 < Blocks.All.size();) i += !JoinDigitsAndLetters(i);
    // After a join the search steps back by one, since the block before may now be worth joining
    // to the larger byte block.
    for (std::size_t i = 0; i + 1 < Blocks.All.size();) i = JoinAsBytes(i) ? i - (i > 0) : i + 1;
  }

  Segments<Mode> Blocks;

 private:
  int Cost(Mode mode, std::size_t bytes) const {
    const int n = static_cast<int>(bytes);
    const int data[] = {(n * 10 + 2) / 3, (n * 11 + 1) / 2, n * 8, n / 2 * 13};
    return kModeBits + kCountBits[mode][group_] + data[mode];
  }
  int Cost(std::size_t i) const { return Cost(Blocks.All[i].mode, Blocks.Length(i)); }
  int CostOfPair(std::size_t i, Mode mode) const {
    return Cost(mode, Blocks.Length(i) + Blocks.Length(i + 1));
  }

  // The pair becomes one block, together with its neighbours of that mode.
  void JoinWithNeighbours(std::size_t i, Mode mode) {
    Blocks.Join(i - Blocks.Is(i - 1, mode), i + 1 + Blocks.Is(i + 2, mode), mode);
  }

  bool JoinDigitsAndLetters(std::size_t i) {
    if (Blocks.All[i].mode + Blocks.All[i + 1].mode != kNumeric + kAlphanumeric) return false;
    const int joined = CostOfPair(i, kAlphanumeric);
    // In group 0, "AB" and six digits cost 24 + 34 = 58 bits apart but 57 as letters, so they
    // join. With seven digits it is 62 against 63, and they stay apart.
    if (Cost(i) + Cost(i + 1) <= joined) return false;
    // One of the two may be better off with the bytes beside it, while the other stays.
    constexpr int kNever = std::numeric_limits<int>::max();
    const auto costWithBytes = [&](std::size_t bytes, std::size_t pair, std::size_t other) {
      if (!Blocks.Is(bytes, kByte)) return kNever;
      const int cost = CostOfPair(pair, kByte) + Cost(other);
      return cost > joined + Cost(bytes) ? kNever : cost;
    };
    const int before = costWithBytes(i - 1, i - 1, i + 1), after = costWithBytes(i + 2, i + 1, i);
    if (before < after) {
      Blocks.Join(i - 1, i, kByte);
    } else if (after != kNever) {
      Blocks.Join(i + 1, i + 2, kByte);
    } else {
      JoinWithNeighbours(i, kAlphanumeric);
    }
    return true;
  }

  bool JoinAsBytes(std::size_t i) {
    // A byte neighbour that is taken in loses its own mode and count. For "a123b" in group 0, "a"
    // and "123" cost 44 bits either way, but "b" saves 12, so all become one block.
    const int savedHeads = (Blocks.Is(i - 1, kByte) + Blocks.Is(i + 2, kByte)) * Cost(kByte, 0);
    if (CostOfPair(i, kByte) - savedHeads >= Cost(i) + Cost(i + 1)) return false;
    JoinWithNeighbours(i, kByte);
    return true;
  }

  const int group_;
};

// Among bytes a separator is the group separator of ASCII, and "%" stands for itself.
std::string GS1Bytes(std::string_view text) {
  std::string bytes;
  while (!text.empty()) {
    const bool isLiteral = text.starts_with("%%");
    bytes += text.front() == '%' && !isLiteral ? '\x1D' : text.front();
    text.remove_prefix(isLiteral ? 2 : 1);
  }
  return bytes;
}

}  // namespace

std::vector<std::uint8_t> QRBitsOf(std::string_view text, int group, bool isGS1, bool isShiftJis) {
  std::vector<std::uint8_t> bits;
  const auto put = [&bits](std::size_t value, std::size_t count) {
    while (count-- > 0) bits.push_back(value >> count & 1);
  };
  if (isGS1) put(kFnc1First, kModeBits);
  const ModeChooser chooser(text, group, isShiftJis);
  for (const auto& [mode, piece] : chooser.Blocks.All) {
    // Separators are converted before the count is written, because it must be that of the
    // resulting bytes: "a%%b" counts 3.
    const std::string data = isGS1 && mode == kByte ? GS1Bytes(piece) : std::string(piece);
    put(1 << mode, kModeBits);
    put(data.size() / (mode == kKanji ? 2 : 1), kCountBits[mode][group]);
    const std::size_t step = mode == kNumeric ? 3 : mode == kByte ? 1 : 2;
    for (std::size_t i = 0; i < data.size(); i += step) {
      const std::string_view unit = std::string_view(data).substr(i, step);
      if (mode == kByte) {
        put(static_cast<unsigned char>(unit[0]), 8);
      } else if (mode == kKanji) {
        put(KanjiValue(unit), 13);
      } else {
        std::size_t value = 0;
        for (const char c : unit)
          value = value * (mode == kNumeric ? 10 : 45) + kAlphanumerics.find(c);
        // Three digits take 10 bits, two take 7 and one takes 4; two letters take 11 and one takes
        // 6. "A1" becomes 10 * 45 + 1 = 451.
        put(value, unit.size() * (mode == kNumeric ? 3 : 5) + 1);
      }
    }
  }
  return bits;
}

}  // namespace ZRReuse
