// Trying the masks takes most of a symbol's time, so a row is a set of bits and each rule looks at
// a whole row at once. A light margin lies around the symbol, which the rules may look into.
#include "Reuse/Barcode/QRMatrix.h"

#include <algorithm>
#include <array>
#include <bitset>

#include "Reuse/Barcode/QRVersions.h"

namespace ZRReuse {

namespace {

constexpr int kMargin = 4, kMaskPeriod = 12;

bool IsMasked(int mask, int x, int y) {
  const int rules[] = {(x + y) % 2,
                       y % 2,
                       x % 3,
                       (x + y) % 3,
                       (y / 2 + x / 3) % 2,
                       x * y % 2 + x * y % 3,
                       (x * y + x * y % 3) % 2,
                       (x + y + x * y % 3) % 2};
  return rules[mask] == 0;
}

// Appends to the value its remainder of that many bits after a division by the polynomial.
int WithCheckBits(int value, int polynomial, int count) {
  int rest = value;
  for (int i = 0; i < count; ++i) rest = rest << 1 ^ (rest >> (count - 1)) * polynomial;
  return value << count | rest;
}

template <std::size_t bits>
class Matrix {
 public:
  explicit Matrix(int version)
      : size_(4 * version + 17), dark_(size_ + 2 * kMargin), free_(dark_.size()) {
    for (int x = 0; x < size_; ++x) inside_.set(x + kMargin);
    std::fill_n(free_.begin() + kMargin, size_, inside_);
    DrawPatterns(kQRVersions[version - 1]);
    const int word = WithCheckBits(version, 0x1F25, 12);
    for (int i = 0; version >= 7 && i < 18; ++i) {
      Fix(size_ - 11 + i % 3, i / 3, word >> i & 1);
      Fix(i / 3, size_ - 11 + i % 3, word >> i & 1);
    }
    DrawFormat(0, 0);
  }

  ModuleGrid Finish(std::span<const std::uint8_t> codewords, int level, int mask) {
    Place(codewords);
    ToggleMask(mask < 0 ? BestMask(level) : mask, level);
    ModuleGrid grid{size_, size_, std::vector<std::uint8_t>(size_ * size_)};
    for (int y = 0; y < size_; ++y) {
      for (int x = 0; x < size_; ++x) grid.Dark[y * size_ + x] = dark_[y + kMargin][x + kMargin];
    }
    return grid;
  }

 private:
  using Row = std::bitset<bits>;

  // Sets a module that holds no data. It may lie in the margin, if it is light.
  void Fix(int x, int y, bool isDark) {
    dark_[y + kMargin][x + kMargin] = isDark;
    free_[y + kMargin][x + kMargin] = false;
  }

  // The rings around the centre are dark where the number has a bit, the lowest for the centre.
  void DrawRings(int centerX, int centerY, int radius, int darkRings) {
    for (int y = -radius; y <= radius; ++y) {
      for (int x = -radius; x <= radius; ++x)
        Fix(centerX + x, centerY + y, darkRings >> std::max(std::abs(x), std::abs(y)) & 1);
    }
  }

  void DrawPatterns(const QRVersion& version) {
    for (int i = 0; i < size_; ++i) {
      Fix(i, 6, i % 2 == 0);
      Fix(6, i, i % 2 == 0);
    }
    DrawRings(3, 3, 4, 0b1011);
    DrawRings(size_ - 4, 3, 4, 0b1011);
    DrawRings(3, size_ - 4, 4, 0b1011);
    for (const int y : version.AlignmentCenters) {
      for (const int x : version.AlignmentCenters) {
        const bool meetsFinder = std::min(x, y) == 6 && (x == y || std::max(x, y) == size_ - 7);
        if (x && y && !meetsFinder) DrawRings(x, y, 2, 0b101);
      }
    }
    Fix(8, size_ - 8, true);
  }

  void DrawFormat(int level, int mask) {
    const int word = WithCheckBits((level ^ 1) << 3 | mask, 0x537, 10) ^ 0x5412;
    for (int i = 0; i < 15; ++i) {
      const bool isDark = word >> i & 1;
      Fix(8, i < 6 ? i : i < 8 ? i + 1 : size_ - 15 + i, isDark);
      Fix(i < 8 ? size_ - 1 - i : i == 8 ? 7 : 14 - i, 8, isDark);
    }
  }

  // The bits go up and down in columns of two modules, from the right, around the timing column.
  void Place(std::span<const std::uint8_t> codewords) {
    std::size_t bit = 0;
    bool goesUp = true;
    for (int right = size_ - 1; right > 0; right -= right == 8 ? 3 : 2, goesUp = !goesUp) {
      for (int i = 0; i < 2 * size_ && bit < codewords.size() * 8; ++i) {
        const int x = right - i % 2 + kMargin, y = (goesUp ? size_ - 1 - i / 2 : i / 2) + kMargin;
        if (!free_[y][x]) continue;
        dark_[y] |= Row(codewords[bit / 8] >> (7 - bit % 8) & 1) << x;
        ++bit;
      }
    }
  }

  void ToggleMask(int mask, int level) {
    static const auto kRows = [] {
      std::array<std::array<Row, kMaskPeriod>, 8> rows;
      for (int i = 0; i < 8 * kMaskPeriod; ++i) {
        for (int x = 0; x + kMargin < int{bits}; ++x)
          rows[i % 8][i / 8][x + kMargin] = IsMasked(i % 8, x, i / 8);
      }
      return rows;
    }();
    for (int y = 0; y < size_; ++y)
      dark_[y + kMargin] ^= kRows[mask][y % kMaskPeriod] & free_[y + kMargin];
    DrawFormat(level, mask);
  }

  int BestMask(int level) {
    std::array<int, 8> penalties;
    for (int mask = 0; mask < 8; ++mask) {
      ToggleMask(mask, level);
      penalties[mask] = Penalty();
      ToggleMask(mask, level);
    }
    return static_cast<int>(std::ranges::min_element(penalties) - penalties.begin());
  }

  // For each module of a row, at(k) has the one k places further in one direction, and isInside(k)
  // says whether that belongs to the symbol.
  template <class At, class IsInside>
  static int PenaltyOfLines(At at, IsInside isInside) {
    const auto isLike = [&](int k) { return ~(at(0) ^ at(k)) & isInside(k); };
    const Row five = isInside(0) & isLike(1) & isLike(2) & isLike(3) & isLike(4);
    const Row finder = at(0) & ~at(1) & at(2) & at(3) & at(4) & ~at(5) & at(6);
    const Row before = at(-1) | at(-2) | at(-3) | at(-4), after = at(7) | at(8) | at(9) | at(10);
    return static_cast<int>(five.count() + 2 * (five & ~isLike(-1)).count() +
                            40 * (finder & ~(before & after)).count());
  }

  int Penalty() const {
    const auto shifted = [](const Row& row, int k) { return k < 0 ? row << -k : row >> k; };
    int penalty = 0, darkCount = 0;
    for (int y = 0; y < size_; ++y) {
      const Row& row = dark_[y + kMargin];
      const auto below = [&](int k) { return y + k < size_ ? dark_[y + k + kMargin] : Row(); };
      const auto isRow = [&](int k) { return y + k >= 0 && y + k < size_ ? inside_ : Row(); };
      penalty += PenaltyOfLines([&](int k) { return shifted(row, k); },
                                [&](int k) { return shifted(inside_, k); });
      penalty += PenaltyOfLines(below, isRow);
      const Row likeBelow = ~(row ^ below(1)) & isRow(1);
      penalty += 3 * static_cast<int>((likeBelow & likeBelow >> 1 & ~(row ^ row >> 1)).count());
      darkCount += static_cast<int>(row.count());
    }
    return penalty + 10 * (std::abs(20 * darkCount - 10 * size_ * size_) / (size_ * size_));
  }

  const int size_;
  Row inside_;
  std::vector<Row> dark_, free_;  // Free modules hold data, and are masked.
};

}  // namespace

ModuleGrid QRMatrixOf(std::span<const std::uint8_t> codewords, int version, int level, int mask) {
  return version <= 9 ? Matrix<64>(version).Finish(codewords, level, mask)
                      : Matrix<192>(version).Finish(codewords, level, mask);
}

}  // namespace ZRReuse
