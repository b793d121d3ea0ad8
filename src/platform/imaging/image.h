// Image files: recognised by their first bytes, whatever their name.
//
// Files come from outside. A broken one gives an empty bitmap, a cut one what could be read.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "platform/graphics/bitmap.h"

namespace platform {

// Numbered like ZRPictureType.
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

// Written on white where the bitmap is transparent, unless the format is PNG. Not for icons
// and drawings.
std::string EncodeImage(const Bitmap& bitmap, ImageFormat format);

// Opaque pages in one TIFF file, compressed without loss. Only one of them exists at a time.
std::string EncodeTiff(std::size_t pages, const std::function<Bitmap(std::size_t)>& drawPage);

enum class Turn { Left, Right, Flip, Mirror };  // Flip: upside down; Mirror: left and right
Bitmap Turned(const Bitmap& bitmap, Turn turn);

}  // namespace platform
