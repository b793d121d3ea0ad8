/*
 * Recognises image files by their first bytes, sends them to the decoder or encoder of their
 * format, and measures and turns bitmaps. DecodeImage wraps Decode and makes failed allocations
 * and excessive sizes an empty bitmap. MeasureImage reads only the head where it can and otherwise
 * decodes. EncodeImage lays transparent pictures on white before Encode, except for PNG.
 */
#include "platform/imaging/image.h"

#include <algorithm>
#include <new>
#include <span>
#include <vector>

#include "platform/imaging/codecs.h"
#include "platform/imaging/image_head.h"

namespace platform {
namespace {

using namespace std::string_view_literals;

Bitmap OnWhite(const Bitmap& bitmap) {
  Bitmap result = bitmap;
  for (std::int32_t y = 0; y < result.Height(); ++y) {
    std::uint32_t* row = result.Row(y);
    // Colours are multiplied by alpha already, so only the missing share of white is added:
    // 0x80800000 gains 0x7F7F7F and becomes 0xFFFF7F7F. No channel overflows as long as none
    // exceeds its alpha.
    for (std::int32_t x = 0; x < result.Width(); ++x)
      row[x] = (row[x] + (255 - (row[x] >> 24)) * 0x010101) | 0xFF000000;
  }
  return result;
}

Bitmap Decode(std::string_view bytes) {
  switch (RecognizeImage(bytes)) {
    case ImageFormat::Bmp: return DecodeBmp(bytes);
    case ImageFormat::Gif: return DecodeGif(bytes);
    case ImageFormat::Jpeg: return DecodeJpeg(bytes);
    case ImageFormat::Png: return DecodePng(bytes);
    case ImageFormat::Icon: return DecodeIcon(bytes);
    case ImageFormat::Tiff: return DecodeTiff(bytes);
    case ImageFormat::Wmf: return DecodeWmf(bytes);
    case ImageFormat::Emf: return DecodeEmf(bytes);
    case ImageFormat::Unknown: break;
  }
  return {};
}

std::string Encode(const Bitmap& bitmap, ImageFormat format) {
  switch (format) {
    case ImageFormat::Bmp: return EncodeBmp(bitmap);
    case ImageFormat::Gif: return EncodeGif(bitmap);
    case ImageFormat::Jpeg: return EncodeJpeg(bitmap);
    case ImageFormat::Tiff: return EncodeTiff(1, [&](std::size_t) { return bitmap; });
    // PNG never gets here, as EncodeImage writes it itself. The other formats give an empty
    // string.
    default: return {};
  }
}

}  // namespace

ImageFormat RecognizeImage(std::string_view bytes) {
  if (bytes.starts_with("\x89PNG\r\n\x1A\n"sv)) return ImageFormat::Png;
  if (bytes.starts_with("\xFF\xD8\xFF"sv)) return ImageFormat::Jpeg;
  if (bytes.starts_with("BM"sv)) return ImageFormat::Bmp;
  if (bytes.starts_with("GIF8"sv)) return ImageFormat::Gif;
  if (bytes.starts_with("II*\0"sv) || bytes.starts_with("MM\0*"sv)) return ImageFormat::Tiff;
  // The sv suffix keeps the zeros in the signature. As a plain C string it would be empty and
  // match every file.
  if (bytes.starts_with("\0\0\1\0"sv)) return ImageFormat::Icon;
  if (IsEmf(bytes)) return ImageFormat::Emf;
  if (IsWmf(bytes)) return ImageFormat::Wmf;
  return ImageFormat::Unknown;
}

Bitmap DecodeImage(std::string_view bytes) try {
  Bitmap bitmap = Decode(bytes);
  // Decoders may give a larger bitmap than the rest can use, so the longest side is checked here
  // for all formats.
  if (std::max(bitmap.Width(), bitmap.Height()) > Bitmap::kLongestSide) return {};
  return bitmap;
} catch (const std::bad_alloc&) {
  return {};  // The file claims a size beyond all use.
}

ImageSize MeasureImage(std::string_view bytes) {
  const auto size = SizeInHead(bytes);
  if (!size) {
    // Formats whose head tells no size are decoded in full, which also gives their own resolution.
    const Bitmap bitmap = DecodeImage(bytes);
    return {{bitmap.Width(), bitmap.Height()}, bitmap.DotsPerInch};
  }
  // A head may claim a size that DecodeImage would refuse, so it must pass the limits here as
  // well.
  const bool isDrawable = std::min(size->width, size->height) > 0 && IsWithinLimits(*size);
  return {isDrawable ? *size : Size{}};
}

bool IsOpaque(const Bitmap& bitmap) {
  // Alpha is the top byte, so a pixel below 0xFF000000 has an alpha under 255.
  for (std::int32_t y = 0; y < bitmap.Height(); ++y)
    for (std::int32_t x = 0; x < bitmap.Width(); ++x)
      if (bitmap.Row(y)[x] < 0xFF000000) return false;
  return true;
}

bool HasFewColors(const Bitmap& bitmap) {
  // The search stops at 1,001 colours, so the 4,096 places never fill up and the loop over them
  // always finds an end.
  constexpr std::size_t kMostColors = 1000, kPlaces = 4096;
  // Colours lie in the table at or behind the place that their bits give.
  std::vector<std::uint32_t> table(kPlaces);
  std::size_t count = 0;
  std::uint32_t last = 0;  // The table has no room for 0, which is harmless.
  for (std::int32_t y = 0; y < bitmap.Height(); ++y) {
    for (const std::uint32_t color : std::span(bitmap.Row(y), bitmap.Width())) {
      // Neighbours are often equal, and comparing with the last colour saves the search.
      if (color == last || color == 0) continue;
      last = color;
      // The product wraps at 32 bits, and its top 12 bits give a place from 0 to 4095.
      std::size_t place = color * 2654435761u >> 20;
      while (table[place] != 0 && table[place] != color) place = (place + 1) % kPlaces;
      if (table[place] == color) continue;
      table[place] = color;
      if (++count > kMostColors) return false;
    }
  }
  return true;
}

std::string EncodeImage(const Bitmap& bitmap, ImageFormat format) {
  if (bitmap.IsEmpty()) return {};
  const bool opaque = IsOpaque(bitmap);
  if (format == ImageFormat::Png) return EncodePng(bitmap, opaque);
  return Encode(opaque ? bitmap : OnWhite(bitmap), format);
}

Bitmap Turned(const Bitmap& bitmap, Turn turn) {
  const std::int32_t width = bitmap.Width(), height = bitmap.Height();
  // A quarter turn swaps width and height.
  const bool quarter = turn == Turn::Left || turn == Turn::Right;
  Bitmap result = quarter ? Bitmap(height, width) : Bitmap(width, height);
  result.DotsPerInch = bitmap.DotsPerInch;
  for (std::int32_t y = 0; y < height; ++y) {
    const std::uint32_t* row = bitmap.Row(y);
    for (std::int32_t x = 0; x < width; ++x) {
      switch (turn) {
        // In a picture 3 wide and 2 high, Left takes the top right pixel (x = 2, y = 0) to row 0,
        // column 0. Right takes the top left one to row 0, column 1.
        case Turn::Left: result.Row(width - 1 - x)[y] = row[x]; break;
        case Turn::Right: result.Row(x)[height - 1 - y] = row[x]; break;
        case Turn::Flip: result.Row(height - 1 - y)[x] = row[x]; break;
        case Turn::Mirror: result.Row(y)[width - 1 - x] = row[x]; break;
      }
    }
  }
  return result;
}

}  // namespace platform
