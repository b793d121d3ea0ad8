/*
 * Turns a text into the module grid of a PDF417 symbol. The text is compacted to codewords, whose
 * number decides the correction level and the shape. Padding then fills the shape, the correction
 * is appended, and each row is drawn between its start and stop patterns. The correction has to
 * come last because it is calculated from the length, the data and the padding. A text that is
 * empty or too long gives an empty grid.
 */
#include "Reuse/Barcode/CPDF417Core.h"

#include <algorithm>
#include <cmath>

#include "Reuse/Barcode/Pdf417Compaction.h"
#include "Reuse/Barcode/Pdf417Patterns.h"

namespace ZRReuse {

namespace {

constexpr std::size_t kMostBytes = 5420;
constexpr int kMostCodewords = 928, kModulus = 929, kMostColumns = 30, kFewestRows = 3,
              kMostRows = 90;

int CorrectionCount(int level) { return 2 << level; }

// Room for 20 gives level 3, which takes 16. The answer is 0 even if there isn't room for 2, so
// callers must make sure of that much.
int HighestLevelIn(int room) {
  int level = 8;
  while (level > 0 && CorrectionCount(level) > room) --level;
  return level;
}

struct Shape {
  int columns, rows;

  // Shapes within the bounds can still be too large, as 30 by 31 is with 930 places. Both
  // replacements have exactly 928, so they hold every total that Encode lets through.
  Shape Limited() const {
    if (columns * rows <= kMostCodewords) return *this;
    return columns < 22 ? Shape{16, 58} : Shape{29, 32};
  }
};

// A row of codewords is three modules high, and 17 modules for each column and 73 more long.
int ColumnsForRatio(double ratio, int total) {
  // The result is the positive root of a quadratic equation, rounded. A ratio of 1 and a total of
  // 100 give 2.6 and so 3 columns. The lower bound of the ratio keeps the divisor above zero.
  const double a = ratio > 0.001 ? std::min(ratio, 1000.0) : 0.001, b = 73 * a - 4;
  return static_cast<int>((std::sqrt(b * b + 68 * a * total * 3) - b) / (34 * a) + 0.5);
}

Shape ShapeFor(const CPDF417Core& wish, int total) {
  const auto across = [total](int count) { return (total - 1) / count + 1; };
  const int columns = wish.Columns > 0 ? wish.Columns : ColumnsForRatio(wish.AspectRatio, total);
  Shape shape{std::clamp(columns, 1, kMostColumns), std::clamp(wish.Rows, kFewestRows, kMostRows)};
  if (wish.Rows > 0 && wish.Columns <= 0) {
    shape.columns = across(shape.rows);
    return (shape.columns > kMostColumns ? Shape{kMostColumns, across(kMostColumns)} : shape)
        .Limited();
  }
  // Both numbers were wished for here. If they are too small for the total, the columns stay and
  // the rows grow.
  if (wish.Rows > 0 && shape.columns * shape.rows >= total) return shape.Limited();
  shape.rows = std::max(across(shape.columns), kFewestRows);
  return (shape.rows > kMostRows ? Shape{across(kMostRows), kMostRows} : shape).Limited();
}

// Appends the negated remainder of a division by (x - 3)(x - 3²)... of that degree.
void AppendCorrection(std::vector<int>& codewords, int count) {
  std::vector<int> divisor{1};  // The highest power comes first.
  for (int root = 3; std::ssize(divisor) <= count; root = root * 3 % kModulus) {
    divisor.push_back(0);
    for (std::size_t i = divisor.size() - 1; i > 0; --i) {
      divisor[i] = (divisor[i] + divisor[i - 1] * (kModulus - root)) % kModulus;
    }
  }
  // The last element stays 0, so that each step shifts a zero in.
  std::vector<int> rest(count + 1);
  for (const int codeword : codewords) {
    const int factor = kModulus - (codeword + rest[0]) % kModulus;
    for (int i = 0; i < count; ++i) rest[i] = (rest[i + 1] + factor * divisor[i + 1]) % kModulus;
  }
  // The outer remainder turns 929 into 0 where the rest is 0.
  for (int i = 0; i < count; ++i) codewords.push_back((kModulus - rest[i]) % kModulus);
}

}  // namespace

ModuleGrid CPDF417Core::Encode(std::string_view text) const {
  if (text.empty() || text.size() > kMostBytes) return {};
  std::vector<int> codewords = CompactForPdf417(text);
  const int count = static_cast<int>(codewords.size());
  if (count + CorrectionCount(0) > kMostCodewords) return {};
  const int wanted = ErrorLevel > 0 ? ErrorLevel
                     : count <= 40  ? 2
                     : count <= 160 ? 3
                     : count <= 320 ? 4
                                    : 5;
  const auto [columns, rows] = ShapeFor(
      *this, count + CorrectionCount(std::min(wanted, HighestLevelIn(kMostCodewords - count))));

  // The shape often has more places than were asked for. Ten codewords at level 2 need 18, but in
  // 10 columns they get 3 rows and 30 places. The 20 left over allow level 3, and padding brings
  // the 10 codewords to 14.
  const int level = HighestLevelIn(columns * rows - count);
  codewords.resize(columns * rows - CorrectionCount(level), 900);
  // The length counts itself, the data and the padding, but not the correction.
  codewords[0] = static_cast<int>(codewords.size());
  AppendCorrection(codewords, CorrectionCount(level));

  // Start, left indicator and right indicator have 17 modules each and the stop has 18, which
  // makes 69. The simple form has 17 + 17 + 1.
  ModuleGrid grid{17 * columns + (IsSimple ? 35 : 69), rows};
  const auto add = [&grid](std::uint32_t modules, int length = 17) {
    while (length-- > 0) grid.Dark.push_back(modules >> length & 1);
  };
  // The indicators of three rows together tell the symbol's shape and its level.
  const int facts[] = {(rows - 1) / 3, level * 3 + (rows - 1) % 3, columns - 1};
  for (int row = 0; row < rows; ++row) {
    add(0x1FEA8);
    add(Pdf417Pattern(row / 3 * 30 + facts[row % 3], row));
    for (int column = 0; column < columns; ++column)
      add(Pdf417Pattern(codewords[row * columns + column], row));
    // The right indicator tells the fact that the left one tells a row earlier in the cycle of
    // three.
    if (!IsSimple) add(Pdf417Pattern(row / 3 * 30 + facts[(row + 2) % 3], row));
    IsSimple ? add(1, 1) : add(0x3FA29, 18);
  }
  return grid;
}

}  // namespace ZRReuse
