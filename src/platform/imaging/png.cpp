/*
 * Reads and writes PNG files through libpng, with four bytes a pixel in memory, blue first and
 * alpha last. A Reader's ReadHeader sets up the conversion and must succeed before its sizes or
 * ReadRows are used. Decoding then multiplies the colours by their alpha, and encoding divides
 * them again. An error in the library jumps back to the latest setjmp, which gives up the header
 * or the encoded file but keeps the rows already read.
 */
#include <png.h>

#include <algorithm>
#include <cmath>

#include "platform/imaging/codecs.h"

namespace platform {
namespace {

void Append(png_structp png, png_bytep bytes, std::size_t size) {
  static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<char*>(bytes), size);
}

// Takes the alpha out of the colours again, as the file wants them.
std::uint32_t Straight(std::uint32_t pixel) {
  const std::uint32_t alpha = pixel >> 24;
  // Without this the division below would be by zero.
  if (alpha == 0) return 0;
  const auto channel = [&](int shift) {
    // Half the alpha is added to round: a channel of 64 at alpha 128 gives (16320 + 64) / 128 =
    // 128. The limit catches a channel that is larger than its alpha.
    return std::min(((pixel >> shift & 0xFF) * 255 + alpha / 2) / alpha, 255u) << shift;
  };
  return alpha << 24 | channel(16) | channel(8) | channel(0);
}

// The info is created from the first member, so their order matters.
struct Writer {
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
  png_infop info = png_create_info_struct(png);
  ~Writer() { png_destroy_write_struct(&png, &info); }
};

// The library's simplified reader mixes up the rows of interlaced files of 16 bits. Its full one
// leaves a step by a long jump when the file is damaged, so the steps own nothing.
class Reader {
 public:
  explicit Reader(std::string_view file) : rest_(file) {}
  ~Reader() { png_destroy_read_struct(&png_, &info_, nullptr); }

  bool ReadHeader() {
    // The info is also null when the reading structure could not be created, so one test covers
    // both.
    if (!info_) return false;
    // ReadRows needs a setjmp of its own, since a jump must not lead into a function that has
    // returned.
    if (setjmp(png_jmpbuf(png_))) return false;
    png_set_read_fn(png_, &rest_, &Take);
    png_set_benign_errors(png_, true);
    png_read_info(png_, info_);
    // From here on palettes, greys, 16-bit channels and files without alpha are all brought to
    // four channels of 8 bits. The test at the end makes sure that a row fits into one of the
    // bitmap.
    png_set_expand(png_);
    png_set_scale_16(png_);
    png_set_gray_to_rgb(png_);
    png_set_alpha_mode(png_, PNG_ALPHA_PNG, PNG_DEFAULT_sRGB);
    png_set_add_alpha(png_, 0xFF, PNG_FILLER_AFTER);
    png_set_bgr(png_);
    // An interlaced file needs 7 passes, others one. This has to be known before the info is
    // updated.
    passes_ = png_set_interlace_handling(png_);
    png_read_update_info(png_, info_);
    return png_get_rowbytes(png_, info_) == std::size_t(Width()) * 4;
  }
  std::int32_t Width() const { return static_cast<std::int32_t>(png_get_image_width(png_, info_)); }
  std::int32_t Height() const {
    return static_cast<std::int32_t>(png_get_image_height(png_, info_));
  }

  // A cut file leaves its last rows transparent.
  void ReadRows(Bitmap& bitmap) {
    if (setjmp(png_jmpbuf(png_))) return;
    // Each pass goes over all rows and adds its pixels to those of earlier passes, so the rows
    // must stay as they are in between.
    for (int pass = 0; pass < passes_; ++pass)
      for (std::int32_t y = 0; y < bitmap.Height(); ++y)
        png_read_row(png_, reinterpret_cast<png_bytep>(bitmap.Row(y)), nullptr);
  }

 private:
  static void Take(png_structp png, png_bytep bytes, std::size_t size) {
    auto& rest = *static_cast<std::string_view*>(png_get_io_ptr(png));
    // The error call doesn't return, so the copy below always finds enough bytes.
    if (size > rest.size()) png_error(png, "the file is cut");
    rest.remove_prefix(rest.copy(reinterpret_cast<char*>(bytes), size));
  }
  // The library requires that an error handler never returns to it.
  static void FailSilently(png_structp png, png_const_charp) { png_longjmp(png, 1); }
  static void IgnoreWarning(png_structp, png_const_charp) {}

  std::string_view rest_;
  png_structp png_ =
      png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, &FailSilently, &IgnoreWarning);
  png_infop info_ = png_create_info_struct(png_);
  int passes_ = 0;
};

}  // namespace

Size SizeOfPng(std::string_view file) {
  Reader reader(file);
  return reader.ReadHeader() ? Size{reader.Width(), reader.Height()} : Size{};
}

Bitmap DecodePng(std::string_view file) {
  Reader reader(file);
  if (!reader.ReadHeader()) return {};
  Bitmap bitmap(reader.Width(), reader.Height());
  reader.ReadRows(bitmap);
  // Opaque pixels are skipped, as multiplying by full alpha would leave them the same.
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
  // One row is converted at a time, in a buffer, because the bitmap itself must not change.
  std::vector<std::uint32_t> straight(static_cast<std::size_t>(bitmap.Width()));
  const Writer writer;
  // What needs a destructor is declared above, so a jump passes over none. A half-written file is
  // dropped.
  if (setjmp(png_jmpbuf(writer.png))) return {};
  png_set_write_fn(writer.png, &file, &Append, nullptr);
  png_set_IHDR(writer.png, writer.info, bitmap.Width(), bitmap.Height(), 8,
               opaque ? PNG_COLOR_TYPE_RGB : PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
               PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
  if (HasFewColors(bitmap)) {
    constexpr int kLevel = 4;  // More effort takes several times as long and saves nothing.
    png_set_filter(writer.png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE);
    png_set_compression_level(writer.png, kLevel);
  }
  // The file counts pixels per metre: 96 dots per inch become 3780.
  const auto dotsPerMeter = static_cast<png_uint_32>(std::lround(bitmap.DotsPerInch / 0.0254));
  png_set_pHYs(writer.png, writer.info, dotsPerMeter, dotsPerMeter, PNG_RESOLUTION_METER);
  png_write_info(writer.png, writer.info);
  // Conversions of the rows are set after the info is written. For an opaque file the filler drops
  // the fourth byte of each pixel.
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
