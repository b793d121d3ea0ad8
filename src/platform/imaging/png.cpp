#include <png.h>

#include <algorithm>
#include <cmath>
#include <memory>

#include "platform/imaging/codecs.h"

namespace platform {
namespace {

void Append(png_structp png, png_bytep bytes, std::size_t size) {
  static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<char*>(bytes), size);
}

// Straight colours, as the file wants them.
std::uint32_t Straight(std::uint32_t pixel) {
  const std::uint32_t alpha = pixel >> 24;
  if (alpha == 0) return 0;
  const auto channel = [&](int shift) {
    return std::min(((pixel >> shift & 0xFF) * 255 + alpha / 2) / alpha, 255u) << shift;
  };
  return alpha << 24 | channel(16) | channel(8) | channel(0);
}

struct Writer {
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
  png_infop info = png_create_info_struct(png);
  ~Writer() { png_destroy_write_struct(&png, &info); }
};

}  // namespace

Bitmap DecodePng(std::string_view file) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return {};
  const std::unique_ptr<png_image, decltype(&png_image_free)> open(&image, &png_image_free);

  image.format = PNG_FORMAT_BGRA;
  image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;  // else such files come out too light
  Bitmap bitmap(static_cast<std::int32_t>(image.width), static_cast<std::int32_t>(image.height));
  // A cut file leaves its last rows transparent.
  png_image_finish_read(&image, nullptr, bitmap.Row(0), 0, nullptr);
  for (std::int32_t y = 0; y < bitmap.Height(); ++y) {
    std::uint32_t* row = bitmap.Row(y);
    for (std::int32_t x = 0; x < bitmap.Width(); ++x)
      if (row[x] < 0xFF000000)
        row[x] = PixelOf(row[x] >> 16 & 0xFF, row[x] >> 8 & 0xFF, row[x] & 0xFF, row[x] >> 24);
  }
  return bitmap;
}

std::string EncodePng(const Bitmap& bitmap, bool opaque) {
  std::string file;
  std::vector<std::uint32_t> straight(static_cast<std::size_t>(bitmap.Width()));
  const Writer writer;
  if (setjmp(png_jmpbuf(writer.png))) return {};
  png_set_write_fn(writer.png, &file, &Append, nullptr);
  png_set_IHDR(writer.png, writer.info, bitmap.Width(), bitmap.Height(), 8,
               opaque ? PNG_COLOR_TYPE_RGB : PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
               PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
  const auto dotsPerMeter = static_cast<png_uint_32>(std::lround(bitmap.DotsPerInch / 0.0254));
  png_set_pHYs(writer.png, writer.info, dotsPerMeter, dotsPerMeter, PNG_RESOLUTION_METER);
  png_write_info(writer.png, writer.info);
  png_set_bgr(writer.png);
  if (opaque) png_set_filler(writer.png, 0, PNG_FILLER_AFTER);
  for (std::int32_t y = 0; y < bitmap.Height(); ++y) {
    const std::uint32_t* row = bitmap.Row(y);
    if (!opaque) {
      std::transform(row, row + bitmap.Width(), straight.begin(), &Straight);
      row = straight.data();
    }
    png_write_row(writer.png, reinterpret_cast<png_const_bytep>(row));
  }
  png_write_end(writer.png, writer.info);
  return file;
}

}  // namespace platform
