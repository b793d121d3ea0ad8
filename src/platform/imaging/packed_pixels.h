// Pixels as PNG files and PDF documents both hold them: compressed in zlib's form, each row behind
// the number of the filter that it went through.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/graphics/bitmap.h"

namespace platform {

struct PackedPixels {
  std::int32_t width = 0, height = 0;
  int channels = 3;  // One is a grey, or the number of a colour in the palette.
  int bitsPerChannel = 8;
  std::string palette;  // Three bytes make a colour.
  std::string data;
};

struct PackedPicture {
  PackedPixels colors;
  std::optional<PackedPixels> opacity = {};  // An opaque picture has none.
};
PackedPicture PackBitmap(const Bitmap& bitmap);

// Answers what the file holds. There is no answer for one that is damaged, transparent or
// interlaced, nor for one whose colours DecodePng would change.
std::optional<PackedPixels> PackedPixelsOfPng(std::string_view file);

}  // namespace platform
