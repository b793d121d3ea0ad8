/*
 * Turns a text into the module grid of a QR Code symbol. The versions are tried upwards until the
 * text's bits fit into the data codewords of one. Those codewords are filled up, shared among
 * blocks that each get their own correction, and handed on for layout and masking. The result is
 * an empty grid if no permitted version holds the text, or if a GS1 text doesn't begin with an
 * identifier.
 */
#include "Reuse/Barcode/CQRCodeCore.h"

#include <algorithm>
#include <array>

#include "Reuse/Barcode/GS1Text.h"
#include "Reuse/Barcode/QRBits.h"
#include "Reuse/Barcode/QRMatrix.h"
#include "Reuse/Barcode/QRVersions.h"

namespace ZRReuse {

namespace {

using Bytes = std::vector<std::uint8_t>;

constexpr std::size_t kMostBytes = 7089;  // The largest symbol holds this many digits.
constexpr int kLastVersion = std::size(kQRVersions);

int GroupOf(int version) { return version < 10 ? 0 : version < 27 ? 1 : 2; }

// The field of 256 elements in which the correction codewords are calculated.
class GaloisField {
 public:
  constexpr GaloisField() {
    // Before the highest bit would leave the byte, 0x11D folds it back: 128 becomes 256 ^ 0x11D =
    // 29.
    for (int i = 0, power = 1; i < 255; ++i, power = power << 1 ^ (power & 0x80 ? 0x11D : 0)) {
      // The powers are stored twice, so that the sum of two logarithms, at most 508, needs no
      // remainder.
      powers_[i] = powers_[i + 255] = static_cast<std::uint8_t>(power);
      logarithms_[power] = static_cast<std::uint8_t>(i);
    }
  }
  std::uint8_t Power(int exponent) const { return powers_[exponent]; }
  std::uint8_t Product(std::uint8_t a, std::uint8_t b) const {
    // Zero has no logarithm and must be handled apart.
    return a && b ? powers_[logarithms_[a] + logarithms_[b]] : 0;
  }

 private:
  std::array<std::uint8_t, 510> powers_{};
  std::array<std::uint8_t, 256> logarithms_{};
};
constexpr GaloisField kField;

Bytes DivisorOfDegree(int degree) {
  Bytes divisor{1};  // The highest power comes first.
  for (int root = 0; root < degree; ++root) {
    divisor.push_back(0);
    for (int i = root + 1; i > 0; --i)
      divisor[i] ^= kField.Product(divisor[i - 1], kField.Power(root));
  }
  return divisor;
}

// Each element of "bits" is one bit, and there may be at most 8 * count of them. The terminator's
// zeros are cut short where the capacity ends. With 41 bits and a count of 19, 6 codewords hold
// the bits and the terminator, and 13 are filled in.
Bytes DataCodewords(const Bytes& bits, std::size_t count) {
  constexpr std::size_t kTerminatorBits = 4;
  Bytes codewords(std::min((bits.size() + kTerminatorBits + 7) / 8, count));
  for (std::size_t i = 0; i < bits.size(); ++i) codewords[i / 8] |= bits[i] << (7 - i % 8);
  for (bool isFirst = true; codewords.size() < count; isFirst = !isFirst)
    codewords.push_back(isFirst ? 236 : 17);
  return codewords;
}

// The blocks take turns, first with their data and then with their correction. Where the data
// can't be shared evenly, the last blocks have one codeword more.
Bytes Interleaved(const Bytes& data, const QRVersion& version, int level) {
  const auto [blocks, degree] = version.Levels[level];
  const int dataCount = static_cast<int>(data.size()), shortLength = dataCount / blocks;
  // For 62 codewords in 4 blocks the short length is 15, and blocks 2 and 3 are long. If the
  // blocks are even, this equals their number and none is long.
  const int firstLong = blocks - dataCount % blocks;
  const Bytes divisor = DivisorOfDegree(degree);
  Bytes all(version.Codewords);
  auto next = data.begin();
  for (int block = 0; block < blocks; ++block) {
    Bytes rest(degree + 1);
    for (int i = 0; i < shortLength + (block >= firstLong); ++i, ++next) {
      // Short blocks have no part in the last round, so the long ones move up: in that example,
      // block 2 puts its last codeword at 15 * 4 + 2 - 2 = 60.
      all[i * blocks + block - (i == shortLength ? firstLong : 0)] = *next;
      const std::uint8_t factor = *next ^ rest[0];
      for (int k = 0; k < degree; ++k)
        rest[k] = rest[k + 1] ^ kField.Product(factor, divisor[k + 1]);
    }
    for (int k = 0; k < degree; ++k) all[dataCount + k * blocks + block] = rest[k];
  }
  return all;
}

// Doubling sets a percent sign of the data apart from the single ones that end fields. It has to
// precede the parsing, which adds those.
std::string GS1TextOf(std::string_view text) {
  std::string doubled;
  for (const char c : text) doubled.append(c == '%' ? 2 : 1, c);
  return ParseGS1Text(doubled, '%');
}

}  // namespace

ModuleGrid CQRCodeCore::Encode(std::string_view given) const {
  const std::string text = IsGS1 ? GS1TextOf(given) : std::string(given);
  if (text.empty() || text.size() > kMostBytes || Version > kLastVersion) return {};
  const int level = std::clamp(ErrorLevel, 1, 4) - 1, first = std::max(Version, 1);
  Bytes bits;
  for (int version = first; version <= (Version > 0 ? Version : kLastVersion); ++version) {
    // The bits depend on the version only through its group, so they are made anew just at
    // versions 10 and 27.
    if (version == first || GroupOf(version) != GroupOf(version - 1)) {
      bits = QRBitsOf(text, GroupOf(version), IsGS1, IsShiftJis);
    }
    const QRVersion& figures = kQRVersions[version - 1];
    const std::size_t capacity = figures.DataCodewords(level);
    // This also keeps DataCodewords from writing past its end. A fixed version has no next one to
    // try.
    if (bits.size() > capacity * 8) continue;
    return QRMatrixOf(Interleaved(DataCodewords(bits, capacity), figures, level), version, level,
                      Mask >= 1 && Mask <= 8 ? Mask - 1 : -1);
  }
  return {};
}

}  // namespace ZRReuse
