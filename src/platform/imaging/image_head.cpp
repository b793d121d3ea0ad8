/*
 * Answers questions about an image file without decoding its pixels. The size comes from the codec
 * of the recognized format and is held against the limits of Bitmap. For a JPEG, one search finds
 * the byte with the orientation, and both reading and resetting go through it, so they agree on
 * the place. The number picks a list of turns, which Upright applies in order.
 */
#include "platform/imaging/image_head.h"

#include <algorithm>

#include "platform/imaging/codecs.h"
#include "platform/memory/big_endian.h"

namespace platform {
namespace {

using namespace std::string_view_literals;

// EXIF data are built like a TIFF file, whose first letters tell the order of the bytes.
class ExifData {
 public:
  explicit ExifData(std::string_view bytes)
      : bytes_(bytes), isBigEndian_(bytes.starts_with("MM"sv)) {}

  std::optional<std::size_t> PlaceOfOrientation() const {
    constexpr std::size_t kEntrySize = 12;
    constexpr std::uint32_t kOrientation = 0x112;
    const std::size_t directory = Number(4, 4);
    for (std::size_t i = 0, count = Number(directory, 2); i < count; ++i) {
      const std::size_t entry = directory + 2 + i * kEntrySize;
      if (entry + kEntrySize > bytes_.size()) break;
      // The value starts 8 bytes into the entry and has 16 bits, so its low byte comes first or
      // second by byte order.
      if (Number(entry, 2) == kOrientation) return entry + 8 + (isBigEndian_ ? 1 : 0);
    }
    return {};
  }

 private:
  std::uint32_t Number(std::size_t position, int size) const {
    return isBigEndian_ ? BigEndian(bytes_, position, size) : LittleEndian(bytes_, position, size);
  }

  const std::string_view bytes_;
  const bool isBigEndian_;
};

// Answers where the file holds the number of its orientation, which is one byte.
std::optional<std::size_t> PlaceOfOrientation(std::string_view jpeg) {
  constexpr char kScan = '\xDA', kApplication1 = '\xE1';
  constexpr std::string_view kExif = "Exif\0\0"sv;
  if (!jpeg.starts_with("\xFF\xD8"sv)) return {};
  std::size_t at = 2;
  while (at + 4 < jpeg.size() && jpeg[at] == '\xFF' && jpeg[at + 1] != kScan) {
    // The size counts its own two bytes. A smaller one would make size - 2 wrap around.
    const std::size_t size = std::max(BigEndian(jpeg, at + 2, 2), 2u);
    const auto segment = jpeg.substr(at + 4, size - 2);
    if (jpeg[at + 1] == kApplication1 && segment.starts_with(kExif)) {
      const auto place = ExifData(segment.substr(kExif.size())).PlaceOfOrientation();
      // The place is counted from the start of the TIFF data, so what lies before is added. With
      // at = 2 and a place of 18 it is 2 + 4 + 6 + 18 = 30.
      return place ? std::optional(at + 4 + kExif.size() + *place) : std::nullopt;
    }
    at += 2 + size;
  }
  return {};
}

}  // namespace

std::optional<Size> SizeInHead(std::string_view file) {
  switch (RecognizeImage(file)) {
    case ImageFormat::Jpeg: return SizeOfJpeg(file);
    case ImageFormat::Png: return SizeOfPng(file);
    case ImageFormat::Tiff: return SizeOfTiff(file);
    default: return {};
  }
}

bool IsWithinLimits(Size size) {
  // The product is taken in 64 bits, since two sides of 32 bits can overflow.
  return std::max(size.width, size.height) <= Bitmap::kLongestSide &&
         std::int64_t{size.width} * size.height <= Bitmap::kMostPixels;
}

bool IsTooLarge(std::string_view file) {
  const auto size = SizeInHead(file);
  return size && !IsWithinLimits(*size);
}

int OrientationOfJpeg(std::string_view file) {
  const auto place = PlaceOfOrientation(file);
  const int orientation = place ? file[*place] : kUpright;
  // A byte above 127 may come out negative where char is signed, and it counts as upright like
  // other numbers out of range.
  return orientation >= kUpright && orientation <= 8 ? orientation : kUpright;
}

void KeepAsStored(std::string& jpeg) {
  if (const auto place = PlaceOfOrientation(jpeg)) jpeg[*place] = kUpright;
}

// The arrays are static, so the spans outlive the call. The order matters: 5 with its turns
// swapped would give the result of 7.
std::span<const Turn> TurnsUpright(int orientation) {
  static constexpr Turn kMirror[] = {Turn::Mirror}, kFlip[] = {Turn::Flip},
                        kHalf[] = {Turn::Mirror, Turn::Flip}, kRight[] = {Turn::Right},
                        kRightMirror[] = {Turn::Right, Turn::Mirror}, kLeft[] = {Turn::Left},
                        kLeftMirror[] = {Turn::Left, Turn::Mirror};
  switch (orientation) {
    case 2: return kMirror;
    case 3: return kHalf;
    case 4: return kFlip;
    case 5: return kRightMirror;
    case 6: return kRight;
    case 7: return kLeftMirror;
    case 8: return kLeft;
    default: return {};
  }
}

Bitmap Upright(Bitmap bitmap, int orientation) {
  for (const Turn turn : TurnsUpright(orientation)) bitmap = Turned(bitmap, turn);
  return bitmap;
}

}  // namespace platform
