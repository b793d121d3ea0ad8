#include <csetjmp>
#include <cstddef>
#include <cstdio>
#include <cstdlib>
#include <memory>
// The library's header needs the ones above.
#include <jpeglib.h>

#include <cmath>

#include "platform/imaging/codecs.h"
#include "platform/imaging/image_head.h"

namespace platform {
namespace {

constexpr int kQuality = 90;

// The library reports errors by a call that must not return.
struct Errors : jpeg_error_mgr {
  std::jmp_buf escape;

  Errors() {
    jpeg_std_error(this);
    error_exit = [](j_common_ptr image) {
      std::longjmp(static_cast<Errors*>(image->err)->escape, 1);
    };
    output_message = [](j_common_ptr) {};
  }
};

// A small file can have thousands of scans, each of which goes through the whole picture.
struct ScanLimit : jpeg_progress_mgr {
  ScanLimit() : jpeg_progress_mgr{} {
    progress_monitor = [](j_common_ptr image) {
      constexpr int kMostScans = 100;
      const auto* const reader = reinterpret_cast<j_decompress_ptr>(image);
      if (reader->input_scan_number > kMostScans) image->err->error_exit(image);
    };
  }
};

struct Reader : jpeg_decompress_struct {
  Errors errors;
  ScanLimit scanLimit;
  Reader() {
    err = &errors;
    jpeg_create_decompress(this);
    progress = &scanLimit;
  }
  ~Reader() { jpeg_destroy_decompress(this); }
};

struct Writer : jpeg_compress_struct {
  Errors errors;
  unsigned char* bytes = nullptr;
  unsigned long size = 0;
  Writer() {
    err = &errors;
    jpeg_create_compress(this);
  }
  ~Writer() {
    jpeg_destroy_compress(this);
    std::free(bytes);
  }
};

// CMYK files store the inks inverted.
void ConvertInks(const std::vector<unsigned char>& inks, std::uint32_t* row, std::int32_t width) {
  for (std::int32_t x = 0; x < width; ++x) {
    const unsigned char* ink = inks.data() + std::size_t(x) * 4;
    row[x] = PixelOf(ink[0] * ink[3] / 255u, ink[1] * ink[3] / 255u, ink[2] * ink[3] / 255u);
  }
}

// A failure leaves these two functions by a long jump, so nothing in them may own memory.
void ReadHead(Reader& reader, std::string_view file) {
  jpeg_mem_src(&reader, reinterpret_cast<const unsigned char*>(file.data()), file.size());
  jpeg_read_header(&reader, TRUE);
}

// Reducing by the decoder and then by drawing looks like drawing alone while this many pixels are
// left for each one that is wanted, in either direction.
constexpr int kSpare = 2;

void Read(Reader& reader, std::string_view file, Size least, Bitmap& bitmap,
          std::vector<unsigned char>& inks) {
  ReadHead(reader, file);
  for (reader.scale_denom = 8; reader.scale_denom > 1; reader.scale_denom /= 2) {
    const auto isEnough = [&](JDIMENSION side, std::int32_t wanted) {
      return side / reader.scale_denom >= std::int64_t{kSpare} * wanted;
    };
    if (isEnough(reader.image_width, least.width) && isEnough(reader.image_height, least.height))
      break;
  }
  const bool hasInks = reader.jpeg_color_space == JCS_CMYK || reader.jpeg_color_space == JCS_YCCK;
  reader.out_color_space = hasInks ? JCS_CMYK : JCS_EXT_BGRA;
  // Knowing the size early lets an absurd one fail before the library takes memory for it.
  jpeg_calc_output_dimensions(&reader);
  bitmap = Bitmap(static_cast<std::int32_t>(reader.output_width),
                  static_cast<std::int32_t>(reader.output_height), 0xFFFFFFFF);
  inks.resize(std::size_t(reader.output_width) * 4);
  jpeg_start_decompress(&reader);

  while (reader.output_scanline < reader.output_height) {
    std::uint32_t* row = bitmap.Row(static_cast<std::int32_t>(reader.output_scanline));
    JSAMPROW target = hasInks ? inks.data() : reinterpret_cast<JSAMPROW>(row);
    jpeg_read_scanlines(&reader, &target, 1);
    if (hasInks) ConvertInks(inks, row, bitmap.Width());
  }
  jpeg_finish_decompress(&reader);
}

Size StoredSize(std::string_view file) {
  Reader reader;
  if (setjmp(reader.errors.escape)) return {};
  ReadHead(reader, file);
  return {static_cast<std::int32_t>(reader.image_width),
          static_cast<std::int32_t>(reader.image_height)};
}

Bitmap DecodeStored(std::string_view file, Size least) {
  Bitmap bitmap;
  std::vector<unsigned char> inks;
  Reader reader;
  if (setjmp(reader.errors.escape) == 0) Read(reader, file, least, bitmap, inks);
  return bitmap;  // After a failure it has the rows that were read so far.
}

Size TurnedSize(Size size, int orientation) {
  return LiesOnSide(orientation) ? Size{size.height, size.width} : size;
}

}  // namespace

Size SizeOfJpeg(std::string_view file) {
  return TurnedSize(StoredSize(file), OrientationOfJpeg(file));
}

Bitmap DecodeJpeg(std::string_view file, Size least) {
  const int orientation = OrientationOfJpeg(file);
  return Upright(DecodeStored(file, TurnedSize(least, orientation)), orientation);
}

std::string EncodeJpeg(const Bitmap& bitmap) {
  Writer writer;
  if (setjmp(writer.errors.escape)) return {};
  jpeg_mem_dest(&writer, &writer.bytes, &writer.size);
  writer.image_width = static_cast<unsigned>(bitmap.Width());
  writer.image_height = static_cast<unsigned>(bitmap.Height());
  writer.input_components = 4;
  writer.in_color_space = JCS_EXT_BGRX;
  jpeg_set_defaults(&writer);
  jpeg_set_quality(&writer, kQuality, TRUE);
  writer.density_unit = 1;  // The unit is the inch.
  writer.X_density = writer.Y_density = static_cast<UINT16>(std::lround(bitmap.DotsPerInch));
  jpeg_start_compress(&writer, TRUE);
  while (writer.next_scanline < writer.image_height) {
    const std::uint32_t* row = bitmap.Row(static_cast<std::int32_t>(writer.next_scanline));
    JSAMPROW source = reinterpret_cast<JSAMPROW>(const_cast<std::uint32_t*>(row));
    jpeg_write_scanlines(&writer, &source, 1);
  }
  jpeg_finish_compress(&writer);
  return {reinterpret_cast<char*>(writer.bytes), writer.size};
}

}  // namespace platform
