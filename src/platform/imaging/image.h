// Image files: recognised by their first bytes, whatever their name.
//
// Files come from outside. A broken one gives an empty bitmap, a cut one what could be read.
//
// The formats stand behind codecs.h. Reports hold their images as the Picture of picture.h, which
// decodes them when they are drawn.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "platform/graphics/bitmap.h"
#include "platform/graphics/geometry.h"

namespace platform {

// The formats are numbered like ZRPictureType.
enum class ImageFormat {
  Emf = -1,
  Unknown = 0,
  Bmp = 1,
  Gif = 2,
  Jpeg = 3,
  Png = 4,
  Icon = 5,
  Tiff = 6,
  Wmf = 10
};

ImageFormat RecognizeImage(std::string_view bytes);
Bitmap DecodeImage(std::string_view bytes);

struct ImageSize {
  Size pixels;
  double dotsPerInch = 96;
};
// Answers no pixels where DecodeImage gives an empty bitmap. Photos needn't be decoded for it.
ImageSize MeasureImage(std::string_view bytes);

// Unless the format is PNG, the picture is written on white where it is transparent. Icons and
// metafiles can't be written.
std::string EncodeImage(const Bitmap& bitmap, ImageFormat format);

// Writes opaque pages into one TIFF file, compressed without loss. Only one page is in memory at a
// time.
std::string EncodeTiff(std::size_t pages, const std::function<Bitmap(std::size_t)>& drawPage);

// Flip swaps top and bottom, and Mirror left and right.
enum class Turn { Left, Right, Flip, Mirror };
Bitmap Turned(const Bitmap& bitmap, Turn turn);

}  // namespace platform
