// The formats behind image.h, one source file each. Decoders answer an empty bitmap for bytes
// that they can't read.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/graphics/bitmap.h"
#include "platform/graphics/geometry.h"
#include "platform/memory/little_endian.h"

namespace platform {

Bitmap DecodeBmp(std::string_view file);
Bitmap DecodeGif(std::string_view file);
Bitmap DecodeIcon(std::string_view file);
// A photo may be reduced while it is decoded, but not below the least size that is wanted.
Bitmap DecodeJpeg(std::string_view file, Size least = {INT32_MAX, INT32_MAX});
Bitmap DecodePng(std::string_view file);
Bitmap DecodeTiff(std::string_view file);

// These read no more than the head of the file, and answer no size when that is damaged.
Size SizeOfJpeg(std::string_view file);
Size SizeOfPng(std::string_view file);
Size SizeOfTiff(std::string_view file);

// The orientation is that of the file, as in image_head.h.
Bitmap Upright(Bitmap bitmap, int orientation);
inline bool LiesOnSide(int orientation) { return orientation >= 5; }

bool IsOpaque(const Bitmap& bitmap);
// Answers whether the bitmap has at most 1,000 colours. Such a picture packs best as it is, and a
// photo by the differences of its pixels.
bool HasFewColors(const Bitmap& bitmap);

// Drawings are played in metafile/. Their bitmaps are finer than the screen: DotsPerInch tells how
// much.
bool IsEmf(std::string_view file);
bool IsWmf(std::string_view file);
Bitmap DecodeEmf(std::string_view file);
Bitmap DecodeWmf(std::string_view file);

// A BMP file from its info header on, as other files hold it.
struct PackedBitmap {
  std::string_view bytes;
  std::size_t pixels = 0;  // The pixels begin here. With 0 they follow the header and its colours.
  // The fourth byte of a pixel is its alpha, by which the colours are multiplied.
  bool hasAlpha = false;
};
Size SizeOf(const PackedBitmap& packed);
Bitmap DecodePacked(const PackedBitmap& packed);

// All but PNG write opaque bitmaps only.
std::string EncodeBmp(const Bitmap& bitmap);
std::string EncodeGif(const Bitmap& bitmap);
std::string EncodeJpeg(const Bitmap& bitmap);
std::string EncodePng(const Bitmap& bitmap, bool opaque);

inline std::uint32_t PixelOf(std::uint32_t red, std::uint32_t green, std::uint32_t blue) {
  return 0xFF000000 | red << 16 | green << 8 | blue;
}
// Multiplies the colours by alpha, as bitmaps keep them.
inline std::uint32_t PixelOf(std::uint32_t red, std::uint32_t green, std::uint32_t blue,
                             std::uint32_t alpha) {
  const auto scaled = [alpha](std::uint32_t channel) { return (channel * alpha + 127) / 255; };
  return alpha << 24 | scaled(red) << 16 | scaled(green) << 8 | scaled(blue);
}

}  // namespace platform
