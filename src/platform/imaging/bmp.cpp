// BMP files, and icons, which hold such bitmaps or PNG files.
#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

#include "platform/imaging/codecs.h"

namespace platform {
namespace {

// Reads BMP files, bare bitmaps and icons into Bitmap pixels, and writes 24-bit BMP files.
// DecodeBmp cuts off the file header and hands the rest to DecodePacked; this and every icon
// picture that isn't a PNG end in ReadDib. ReadHeader must run first there: it fills the Dib,
// reads the palette or masks and so finds where the pixels begin. Then rows or runs are read, and
// an icon's mask or a ready-made alpha is laid over the finished pixels.
constexpr std::size_t kFileHeader = 14, kInfoHeader = 40;
enum Compression { Plain = 0, Runs8 = 1, Runs4 = 2, Masks = 3, MasksWithAlpha = 6 };

// A mask picks one channel of a pixel and stretches it to 0..255.
struct Mask {
  std::uint32_t bits = 0;

  // Green 16 of 31 under the mask 0x3E0 gives 16 * 255 / 31 = 131, and 31 gives 255. The product
  // needs 64 bits because a mask may be up to 32 bits wide.
  std::uint32_t Of(std::uint32_t pixel, std::uint32_t missing) const {
    // A mask of 0 would shift by 32 and divide by 0. Callers pass 0 for a missing colour and 255
    // for a missing alpha.
    if (!bits) return missing;
    const int shift = std::countr_zero(bits);
    return static_cast<std::uint32_t>(std::uint64_t{(pixel & bits) >> shift} * 255 /
                                      (bits >> shift));
  }
};

// It only views the bytes, so they must outlive it. After ReadHeader the height is never negative,
// and topDown keeps what its sign said.
struct Dib {
  std::string_view bytes;  // The bytes begin with the info header.
  std::int32_t width = 0, height = 0;
  bool topDown = false;
  std::uint32_t bits = 0, compression = Plain;
  Mask red, green, blue, alpha;
  std::vector<std::uint32_t> palette;
  std::size_t pixels = 0;  // The pixels begin at this position.

  // Rows are padded to 4 bytes: 5 pixels of 24 bits are 120 bits, and (120 + 31) / 32 * 4 = 16
  // bytes, of which 15 are used.
  std::size_t RowSize() const { return (std::size_t(width) * bits + 31) / 32 * 4; }
  // Rows are stored from the bottom up unless topDown is set: of 10 rows, stored row 0 is row 9 of
  // the bitmap.
  std::int32_t TargetRow(std::int32_t row) const { return topDown ? row : height - 1 - row; }
  // An index beyond the palette gives opaque black.
  std::uint32_t Color(std::uint32_t index) const {
    return index < palette.size() ? palette[index] : 0xFF000000;
  }
};

void ReadPalette(Dib& dib, std::size_t position, std::size_t entrySize, std::uint32_t used) {
  const std::uint32_t most = 1u << dib.bits;
  // A count of 0 means a full palette, and a larger one than the bits can address is cut: 4 bits
  // never give more than 16 colours.
  const std::uint32_t count = used ? std::min(used, most) : most;
  for (std::uint32_t i = 0; i < count; ++i, position += entrySize)
    dib.palette.push_back(0xFF000000 | LittleEndian(dib.bytes, position, 3));
  dib.pixels = position;
}

// Masks always lie 40 bytes from the start, either inside a longer header or right behind a short
// one.
void ReadMasks(Dib& dib, std::uint32_t headerSize) {
  if (dib.compression == Masks || dib.compression == MasksWithAlpha) {
    dib.red = {LittleEndian(dib.bytes, kInfoHeader, 4)};
    dib.green = {LittleEndian(dib.bytes, kInfoHeader + 4, 4)};
    dib.blue = {LittleEndian(dib.bytes, kInfoHeader + 8, 4)};
    if (headerSize > kInfoHeader + 12 || dib.compression == MasksWithAlpha)
      dib.alpha = {LittleEndian(dib.bytes, kInfoHeader + 12, 4)};
    // Behind a 40-byte header the masks push the pixels back, for three masks to 40 + 12 = 52.
    // Longer headers count them in their own size.
    if (headerSize == kInfoHeader) dib.pixels += dib.compression == Masks ? 12 : 16;
  } else if (dib.bits == 16) {
    // Five bits for each channel; the top bit is ignored.
    dib.red = {0x7C00}, dib.green = {0x3E0}, dib.blue = {0x1F};
  } else {
    // No alpha mask is set, so the fourth byte of a 32-bit pixel is ignored and the pixel is
    // opaque.
    dib.red = {0xFF0000}, dib.green = {0xFF00}, dib.blue = {0xFF};
  }
}

bool ReadHeader(Dib& dib) {
  const std::uint32_t headerSize = LittleEndian(dib.bytes, 0, 4);
  dib.pixels = headerSize;
  // The 12-byte header has unsigned sizes of 16 bits and no compression field, so such a bitmap is
  // never top-down and stays Plain.
  if (headerSize == 12) {
    dib.width = static_cast<std::int32_t>(LittleEndian(dib.bytes, 4, 2));
    dib.height = static_cast<std::int32_t>(LittleEndian(dib.bytes, 6, 2));
    dib.bits = LittleEndian(dib.bytes, 10, 2);
  } else if (headerSize >= kInfoHeader && headerSize < dib.bytes.size()) {
    dib.width = static_cast<std::int32_t>(LittleEndian(dib.bytes, 4, 4));
    dib.height = static_cast<std::int32_t>(LittleEndian(dib.bytes, 8, 4));
    dib.bits = LittleEndian(dib.bytes, 14, 2);
    dib.compression = LittleEndian(dib.bytes, 16, 4);
  } else {
    return false;
  }
  dib.topDown = dib.height < 0;
  // The range is checked before abs, which has no result for the least 32-bit number.
  if (dib.width <= 0 || dib.width > Bitmap::kLongestSide || dib.height < -Bitmap::kLongestSide ||
      dib.height > Bitmap::kLongestSide)
    return false;
  dib.height = std::abs(dib.height);
  switch (dib.bits) {
    case 1:
    case 4:
    case 8:
      // The short header goes with palette entries of 3 bytes and has no count of colours, so 0
      // asks for the full palette.
      ReadPalette(dib, headerSize, headerSize == 12 ? 3 : 4,
                  headerSize == 12 ? 0 : LittleEndian(dib.bytes, 32, 4));
      return dib.compression <= Runs4;
    case 16:
    case 24:
    case 32:
      ReadMasks(dib, headerSize);
      // Runs are accepted for palette bitmaps only.
      return dib.compression == Plain || dib.compression == Masks ||
             dib.compression == MasksWithAlpha;
    default: return false;
  }
}

void ReadRow(const Dib& dib, std::int32_t row, std::uint32_t* target) {
  const std::size_t start = dib.pixels + row * dib.RowSize();
  for (std::int32_t x = 0; x < dib.width; ++x) {
    if (dib.bits <= 8) {
      const std::size_t bit = std::size_t(x) * dib.bits;
      const std::uint32_t byte = LittleEndian(dib.bytes, start + bit / 8, 1);
      // The leftmost pixel lies in the highest bits. With 4 bits, x = 0 shifts by 8 - 4 - 0 = 4
      // and x = 1 by 8 - 4 - 4 = 0, and 15 masks the rest away.
      target[x] = dib.Color(byte >> (8 - dib.bits - bit % 8) & ((1u << dib.bits) - 1));
    } else {
      const int size = static_cast<int>(dib.bits / 8);
      const std::uint32_t pixel = LittleEndian(dib.bytes, start + std::size_t(x) * size, size);
      target[x] = PixelOf(dib.red.Of(pixel, 0), dib.green.Of(pixel, 0), dib.blue.Of(pixel, 0),
                          dib.alpha.Of(pixel, 255));
    }
  }
}

// The runs are pairs of count and colour. A count of 0 leads to the end of the row (0) or picture
// (1), to a jump (2), or to that many single pixels.
void ReadRuns(const Dib& dib, Bitmap& bitmap) {
  const bool halves = dib.compression == Runs4;
  std::size_t position = dib.pixels;
  std::uint32_t x = 0, row = 0;
  // Pixels outside the picture are dropped but still counted, so a run that is too long doesn't
  // spill into the next row.
  const auto put = [&](std::uint32_t index) {
    if (x < std::uint32_t(dib.width) && row < std::uint32_t(dib.height))
      bitmap.Row(dib.TargetRow(static_cast<std::int32_t>(row)))[x] = dib.Color(index);
    ++x;
  };
  // With 4 bits a byte holds two pixels, the high half first: a run of 3 with 0x5A gives 5, 10, 5.
  const auto half = [&](std::uint32_t byte, std::uint32_t i) {
    return !halves ? byte : i % 2 ? byte & 15 : byte >> 4;
  };
  while (position + 1 < dib.bytes.size() && row < std::uint32_t(dib.height)) {
    const std::uint32_t count = LittleEndian(dib.bytes, position, 1);
    const std::uint32_t value = LittleEndian(dib.bytes, position + 1, 1);
    position += 2;
    if (count > 0) {
      for (std::uint32_t i = 0; i < count; ++i) put(half(value, i));
    } else if (value == 0) {
      x = 0, ++row;
    } else if (value == 1) {
      return;
    } else if (value == 2) {
      // The jump is relative to the current place. Pixels that it passes over keep the opaque
      // black that ReadDib filled in.
      x += LittleEndian(dib.bytes, position, 1);
      row += LittleEndian(dib.bytes, position + 1, 1);
      position += 2;
    } else {
      for (std::uint32_t i = 0; i < value; ++i)
        put(half(LittleEndian(dib.bytes, position + (halves ? i / 2 : i), 1), i));
      const std::size_t size = halves ? (value + 1) / 2 : value;
      // Single pixels are padded to an even number of bytes: 5 of 4 bits take 3 bytes, and the
      // position moves by 4.
      position += (size + 1) / 2 * 2;
    }
  }
}

// An icon's picture is followed by one bit for each pixel: 1 is transparent. Pictures with an
// alpha channel of their own don't need it.
void ApplyIconMask(const Dib& dib, Bitmap& bitmap) {
  // The height must be halved already, or the mask would be sought behind its true place.
  const std::size_t start = dib.pixels + dib.height * dib.RowSize();
  const std::size_t rowSize = (std::size_t(dib.width) + 31) / 32 * 4;
  for (std::int32_t row = 0; row < dib.height; ++row)
    for (std::int32_t x = 0; x < dib.width; ++x)
      if (LittleEndian(dib.bytes, start + row * rowSize + x / 8, 1) >> (7 - x % 8) & 1)
        bitmap.Row(dib.TargetRow(row))[x] = 0;
}

// Some 32-bit icons leave the fourth byte at 0 throughout. Taken as alpha it would hide the whole
// picture, so one value other than 0 is needed. Rows of 32 bits have no padding, and the loop can
// run straight through.
bool HasAlpha(const Dib& dib) {
  for (std::size_t i = 3; i < std::size_t(dib.width) * dib.height * 4; i += 4)
    if (LittleEndian(dib.bytes, dib.pixels + i, 1)) return true;
  return false;
}

// Takes the fourth byte of each pixel as the alpha by which its colours are multiplied already.
void ApplyAlpha(const Dib& dib, Bitmap& bitmap) {
  std::size_t position = dib.pixels + 3;
  for (std::int32_t row = 0; row < dib.height; ++row) {
    for (std::int32_t x = 0; x < dib.width; ++x, position += 4) {
      std::uint32_t& pixel = bitmap.Row(dib.TargetRow(row))[x];
      const std::uint32_t alpha = LittleEndian(dib.bytes, position, 1);
      // A multiplied colour can't exceed its alpha, so it is capped: 0x80 under an alpha of 0x40
      // becomes 0x40.
      const auto channel = [&](int shift) {
        return std::min(pixel >> shift & 0xFF, alpha) << shift;
      };
      pixel = alpha << 24 | channel(16) | channel(8) | channel(0);
    }
  }
}

Bitmap ReadDib(const PackedBitmap& packed, bool isIcon) {
  Dib dib;
  dib.bytes = packed.bytes;
  if (!ReadHeader(dib)) return {};
  // A position given by the caller overrides the one that follows from header and palette.
  if (packed.pixels) dib.pixels = packed.pixels;
  // This comes before all use of the rows: a header of 32 x 64 makes an icon of 32 x 32.
  if (isIcon) dib.height /= 2;  // An icon's height counts the picture and its mask together.
  const bool iconAlpha = isIcon && dib.bits == 32 && HasAlpha(dib);
  // With this mask ReadRow multiplies the colours by the alpha, and the icon's bit mask is left
  // out.
  if (iconAlpha) dib.alpha = {0xFF000000};

  Bitmap bitmap(dib.width, dib.height, 0xFF000000);
  if (dib.compression == Runs4 || dib.compression == Runs8) {
    ReadRuns(dib, bitmap);
  } else {
    for (std::int32_t row = 0; row < dib.height; ++row)
      ReadRow(dib, row, bitmap.Row(dib.TargetRow(row)));
  }
  if (isIcon && !iconAlpha) ApplyIconMask(dib, bitmap);
  if (packed.hasAlpha && dib.bits == 32) ApplyAlpha(dib, bitmap);
  return bitmap;
}

}  // namespace

Bitmap DecodeBmp(std::string_view file) {
  if (file.size() < kFileHeader) return {};
  // The file counts from its own start and PackedBitmap from the info header: 54 becomes 40. A
  // position inside the file header becomes 0, which means right behind the colours.
  const std::uint32_t pixels = LittleEndian(file, 10, 4);
  return DecodePacked({file.substr(kFileHeader), pixels > kFileHeader ? pixels - kFileHeader : 0});
}

Bitmap DecodePacked(const PackedBitmap& packed) { return ReadDib(packed, false); }

// No pixels are read, and the height comes without its sign.
Size SizeOf(const PackedBitmap& packed) {
  Dib dib;
  dib.bytes = packed.bytes;
  return ReadHeader(dib) ? Size{dib.width, dib.height} : Size{};
}

std::string EncodeBmp(const Bitmap& bitmap) {
  // Width 5 needs 15 bytes, and (15 + 3) / 4 * 4 = 16.
  const std::uint32_t rowSize = (static_cast<std::uint32_t>(bitmap.Width()) * 3 + 3) / 4 * 4;
  const std::uint32_t size = rowSize * static_cast<std::uint32_t>(bitmap.Height());
  // 96 dots per inch become 3780 per metre.
  const auto dotsPerMeter = static_cast<std::uint32_t>(std::lround(bitmap.DotsPerInch / 0.0254));
  std::string file = "BM";
  file.reserve(kFileHeader + kInfoHeader + size);
  AppendLittleEndian(file, kFileHeader + kInfoHeader + size, 4);
  AppendLittleEndian(file, 0, 4);
  AppendLittleEndian(file, kFileHeader + kInfoHeader, 4);
  AppendLittleEndian(file, kInfoHeader, 4);
  AppendLittleEndian(file, static_cast<std::uint32_t>(bitmap.Width()), 4);
  AppendLittleEndian(file, static_cast<std::uint32_t>(bitmap.Height()), 4);
  AppendLittleEndian(file, 1, 2);  // There is one plane.
  AppendLittleEndian(file, 24, 2);
  AppendLittleEndian(file, Plain, 4);
  AppendLittleEndian(file, size, 4);
  AppendLittleEndian(file, dotsPerMeter, 4);
  AppendLittleEndian(file, dotsPerMeter, 4);
  AppendLittleEndian(file, 0, 8);  // There is no palette.
  // The positive height in the header promises rows from the bottom up. Only the three colour
  // bytes are written, so alpha is lost.
  for (std::int32_t y = bitmap.Height() - 1; y >= 0; --y) {
    for (std::int32_t x = 0; x < bitmap.Width(); ++x) AppendLittleEndian(file, bitmap.Row(y)[x], 3);
    file.append(rowSize - static_cast<std::uint32_t>(bitmap.Width()) * 3, '\0');
  }
  return file;
}

Bitmap DecodeIcon(std::string_view file) {
  // The largest picture is taken, and of equal ones that with the most colours.
  std::uint64_t best = 0;
  std::string_view picture;
  const std::uint32_t count = LittleEndian(file, 4, 2);
  for (std::size_t entry = 6; entry < 6 + std::size_t(count) * 16; entry += 16) {
    const std::uint32_t size = LittleEndian(file, entry + 8, 4),
                        start = LittleEndian(file, entry + 12, 4);
    // substr throws for a start beyond the end. A size that reaches too far is merely cut.
    if (start >= file.size()) continue;
    // 0 stands for 256.
    const std::uint64_t width = (LittleEndian(file, entry, 1) + 255) % 256 + 1;
    // The width fills the upper half, so it decides first: 48 pixels with 8 bits beat 32 pixels
    // with 32 bits. Of equal ranks the later entry wins.
    const std::uint64_t rank = width << 32 | LittleEndian(file, entry + 6, 2);
    if (rank < best) continue;
    best = rank;
    picture = file.substr(start, size);
  }
  return picture.starts_with("\x89PNG") ? DecodePng(picture) : ReadDib({picture}, true);
}

}  // namespace platform
