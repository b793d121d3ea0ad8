/*
 * Reads and writes TIFF pictures in memory through libtiff. Open gives the library a Memory as its
 * file, and Read, Write and Seek move one shared position through it. SizeOfTiff and DecodeTiff
 * both pass ReadHead before they trust any size; decoding then reorders the colour bytes and turns
 * pictures that lie on their side. EncodeTiff writes page after page, and its output is complete
 * only once the library's handle is closed.
 */
#include <tiffio.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <optional>

#include "platform/imaging/codecs.h"
#include "platform/imaging/image.h"

namespace platform {
namespace {

// A file in memory, as the library reads and writes it.
struct Memory {
  std::string_view input;
  std::string output;
  std::size_t position = 0;

  std::size_t Size() const { return std::max(input.size(), output.size()); }
};
Memory& Of(thandle_t handle) { return *static_cast<Memory*>(handle); }

tsize_t Read(thandle_t handle, void* target, tsize_t size) {
  Memory& memory = Of(handle);
  // While writing, the library reads back earlier directories to link the next page to them, so
  // what is written takes precedence over the input.
  const std::string_view bytes = memory.output.empty() ? memory.input : memory.output;
  // A seek may have gone beyond the end. With 100 bytes and position 120, start is 100 and count
  // 0, which the library sees as the end of the file.
  const std::size_t start = std::min(memory.position, bytes.size());
  const std::size_t count = std::min(bytes.size() - start, static_cast<std::size_t>(size));
  std::memcpy(target, bytes.data() + start, count);
  memory.position = start + count;
  return static_cast<tsize_t>(count);
}

tsize_t Write(thandle_t handle, void* bytes, tsize_t size) {
  Memory& memory = Of(handle);
  const std::size_t end = memory.position + static_cast<std::size_t>(size);
  // The library also goes back to patch bytes it wrote before, so the output grows only when the
  // write passes its end. A gap left by a seek is filled with zeros.
  if (end > memory.output.size()) memory.output.resize(end);
  std::memcpy(memory.output.data() + memory.position, bytes, static_cast<std::size_t>(size));
  memory.position = end;
  return size;
}

toff_t Seek(thandle_t handle, toff_t offset, int origin) {
  Memory& memory = Of(handle);
  const std::size_t base = origin == SEEK_SET   ? 0
                           : origin == SEEK_CUR ? memory.position
                                                : memory.Size();
  // toff_t is unsigned, so a negative offset arrives as a huge number and the sum wraps round to
  // the right place.
  return memory.position = base + offset;
}

struct Close {
  void operator()(TIFF* tiff) const { TIFFClose(tiff); }
};
using Tiff = std::unique_ptr<TIFF, Close>;

// The handle keeps a pointer to the Memory and uses it until it is closed. Callers therefore
// declare the Memory first, so that it is destroyed last. The answer is null when the library
// can't open the file.
Tiff Open(Memory& memory, const char* mode) {
  const std::unique_ptr<TIFFOpenOptions, decltype(&TIFFOpenOptionsFree)> options(
      TIFFOpenOptionsAlloc(), &TIFFOpenOptionsFree);
  // Answering 1 tells the library that the message is dealt with, so its global handlers print
  // nothing.
  const auto silent = [](TIFF*, void*, const char*, const char*, va_list) { return 1; };
  TIFFOpenOptionsSetErrorHandlerExtR(options.get(), silent, nullptr);
  TIFFOpenOptionsSetWarningHandlerExtR(options.get(), silent, nullptr);
  return Tiff(TIFFClientOpenExt(
      "memory", mode, &memory, &Read, &Write, &Seek, [](thandle_t) { return 0; },
      [](thandle_t handle) { return static_cast<toff_t>(Of(handle).Size()); }, nullptr, nullptr,
      options.get()));
}

bool WritePage(TIFF* tiff, const Bitmap& page) {
  TIFFSetField(tiff, TIFFTAG_IMAGEWIDTH, page.Width());
  TIFFSetField(tiff, TIFFTAG_IMAGELENGTH, page.Height());
  TIFFSetField(tiff, TIFFTAG_BITSPERSAMPLE, 8);
  TIFFSetField(tiff, TIFFTAG_SAMPLESPERPIXEL, 3);
  TIFFSetField(tiff, TIFFTAG_PHOTOMETRIC, PHOTOMETRIC_RGB);
  TIFFSetField(tiff, TIFFTAG_PLANARCONFIG, PLANARCONFIG_CONTIG);
  TIFFSetField(tiff, TIFFTAG_COMPRESSION, COMPRESSION_LZW);
  // The predictor tag belongs to the LZW codec, so the library knows it only after the compression
  // is set.
  TIFFSetField(tiff, TIFFTAG_PREDICTOR, PREDICTOR_HORIZONTAL);
  TIFFSetField(tiff, TIFFTAG_RESOLUTIONUNIT, RESUNIT_INCH);
  TIFFSetField(tiff, TIFFTAG_XRESOLUTION, page.DotsPerInch);
  TIFFSetField(tiff, TIFFTAG_YRESOLUTION, page.DotsPerInch);
  // The library derives the strip's height from the length of a row, so width, bits and samples
  // must be set by now.
  TIFFSetField(tiff, TIFFTAG_ROWSPERSTRIP, TIFFDefaultStripSize(tiff, 0));

  // The cast comes before the multiplication, which could overflow in 32 bits.
  std::vector<std::uint8_t> bytes(std::size_t(page.Width()) * 3);
  for (std::int32_t y = 0; y < page.Height(); ++y) {
    std::uint8_t* out = bytes.data();
    // The pixel 0x112233 becomes the bytes 11, 22, 33: red, green, blue. The cast drops whatever
    // lies above them.
    for (std::int32_t x = 0; x < page.Width(); ++x)
      for (const int shift : {16, 8, 0})
        *out++ = static_cast<std::uint8_t>(page.Row(y)[x] >> shift);
    if (TIFFWriteScanline(tiff, bytes.data(), static_cast<std::uint32_t>(y)) < 0) return false;
  }
  // This ends the page and begins an empty directory, which is why each page sets all its tags
  // again.
  return TIFFWriteDirectory(tiff) != 0;
}

// Width and height are those of the stored rows, before the orientation is applied. The
// orientation keeps its default when the file has no such tag.
struct Head {
  std::int32_t width = 0, height = 0;
  std::uint16_t orientation = ORIENTATION_TOPLEFT;
};

// Answers nothing for a picture that the library can't turn into colours, such as one of
// floating-point numbers, and for a file that is cut off before its first rows.
std::optional<Head> ReadHead(TIFF* tiff, std::size_t fileSize) {
  Head head;
  char reason[1024];
  if (!tiff || !TIFFRGBAImageOK(tiff, reason) ||
      !TIFFGetField(tiff, TIFFTAG_IMAGEWIDTH, &head.width) ||
      !TIFFGetField(tiff, TIFFTAG_IMAGELENGTH, &head.height))
    return {};
  const std::uint64_t start = TIFFGetStrileOffset(tiff, 0), size = TIFFGetStrileByteCount(tiff, 0);
  // Testing start first keeps the subtraction from wrapping, and no sum can overflow. In a file of
  // 100 bytes, a strip of 20 at 90 is refused because only 10 are left.
  if (size == 0 || start > fileSize || size > fileSize - start) return {};
  TIFFGetField(tiff, TIFFTAG_ORIENTATION, &head.orientation);
  return head;
}

}  // namespace

Size SizeOfTiff(std::string_view file) {
  Memory memory{file, {}};
  const Tiff tiff = Open(memory, "r");
  const auto head = ReadHead(tiff.get(), file.size());
  if (!head) return {};
  // A picture stored as 300 by 200 that lies on its side is shown as 200 by 300. DecodeTiff must
  // agree with this.
  return LiesOnSide(head->orientation) ? Size{head->height, head->width}
                                       : Size{head->width, head->height};
}

Bitmap DecodeTiff(std::string_view file) {
  Memory memory{file, {}};
  const Tiff tiff = Open(memory, "r");
  const auto head = ReadHead(tiff.get(), file.size());
  if (!head) return {};
  Bitmap bitmap(head->width, head->height);
  // The library can flip a picture but not turn it, so one on its side is read as it is stored.
  const bool isOnItsSide = LiesOnSide(head->orientation);
  const int wanted = isOnItsSide ? head->orientation : ORIENTATION_TOPLEFT;
  // The library fills width times height pixels from Row(0) on, so the rows must follow each other
  // without gaps. The last 0 lets it carry on after an error in the data.
  if (bitmap.IsEmpty() || !TIFFReadRGBAImageOriented(
                              tiff.get(), static_cast<std::uint32_t>(head->width),
                              static_cast<std::uint32_t>(head->height), bitmap.Row(0), wanted, 0))
    return {};
  // The library gives 0xAABBGGRR, multiplied by alpha.
  for (std::int32_t y = 0; y < bitmap.Height(); ++y) {
    std::uint32_t* row = bitmap.Row(y);
    // This swaps red and blue and leaves alpha and green: 0xFF332211 becomes 0xFF112233.
    for (std::int32_t x = 0; x < bitmap.Width(); ++x)
      row[x] = (row[x] & 0xFF00FF00) | (row[x] & 0xFF) << 16 | (row[x] >> 16 & 0xFF);
  }
  return isOnItsSide ? Upright(std::move(bitmap), head->orientation) : bitmap;
}

std::string EncodeTiff(std::size_t pages, const std::function<Bitmap(std::size_t)>& drawPage) {
  Memory memory;
  Tiff tiff = Open(memory, "w");
  if (!tiff) return {};
  for (std::size_t i = 0; i < pages; ++i)
    if (!WritePage(tiff.get(), drawPage(i))) return {};
  // Closing writes what the library still holds back, so it must come before the output is moved
  // away.
  tiff.reset();
  return std::move(memory.output);
}

}  // namespace platform
