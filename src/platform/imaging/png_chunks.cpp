// The packed pixels of a PNG file, taken from its chunks without decoding them.
#include <zlib.h>

#include "platform/imaging/codecs.h"
#include "platform/imaging/packed_pixels.h"
#include "platform/memory/big_endian.h"

namespace platform {
namespace {

using namespace std::string_view_literals;

struct Chunk {
  std::string_view type, data;
};

// Takes the next chunk from the front. Answers nothing when it is cut or its check sum is wrong.
std::optional<Chunk> TakeChunk(std::string_view& file) {
  constexpr std::size_t kFrame =
      12;  // Length and type stand before the data, the check sum behind.
  if (file.size() < kFrame) return std::nullopt;
  const std::size_t length = BigEndian(file, 0, 4);
  if (length > file.size() - kFrame) return std::nullopt;
  const std::string_view checked = file.substr(4, 4 + length);
  const auto sum = crc32_z(0, reinterpret_cast<const Bytef*>(checked.data()), checked.size());
  if (sum != BigEndian(file, 8 + length, 4)) return std::nullopt;
  file.remove_prefix(kFrame + length);
  return Chunk{checked.substr(0, 4), checked.substr(4)};
}

constexpr int kGrey = 0, kRgb = 2, kPalette = 3;

// Answers false for a head that PDF doesn't know or whose pixels are to be changed.
bool ReadHead(std::string_view head, PackedPixels& pixels) {
  if (head.size() != 13) return false;
  const int bits = head[8], type = head[9], isInterlaced = head[12];
  if (isInterlaced || bits > 8 || (type != kGrey && type != kRgb && type != kPalette)) return false;
  pixels.width = static_cast<std::int32_t>(BigEndian(head, 0, 4));
  pixels.height = static_cast<std::int32_t>(BigEndian(head, 4, 4));
  pixels.bitsPerChannel = bits;
  pixels.channels = type == kRgb ? 3 : 1;
  return std::min(pixels.width, pixels.height) > 0 &&
         std::max(pixels.width, pixels.height) <= Bitmap::kLongestSide;
}

// A screen has about this gamma, times 100,000, so such colours stay as they are.
bool IsUsualGamma(std::uint32_t gamma) { return gamma > 44000 && gamma < 47000; }

}  // namespace

std::optional<PackedPixels> PackedPixelsOfPng(std::string_view file) {
  constexpr auto kSignature = "\x89PNG\r\n\x1A\n"sv;
  if (!file.starts_with(kSignature)) return std::nullopt;
  file.remove_prefix(kSignature.size());
  PackedPixels pixels;
  const auto head = TakeChunk(file);
  if (!head || head->type != "IHDR" || !ReadHead(head->data, pixels)) return std::nullopt;
  const bool needsPalette = head->data[9] == kPalette;
  while (const auto chunk = TakeChunk(file)) {
    const auto& [type, data] = *chunk;
    if (type == "IEND") {
      const bool isWhole = !pixels.data.empty() && needsPalette == !pixels.palette.empty();
      return isWhole ? std::optional(std::move(pixels)) : std::nullopt;
    }
    if (type == "tRNS" || type == "iCCP") return std::nullopt;
    if (type == "gAMA" && !IsUsualGamma(BigEndian(data, 0, 4))) return std::nullopt;
    if (type == "PLTE" && needsPalette) pixels.palette = data;
    if (type == "IDAT") pixels.data += data;
  }
  return std::nullopt;
}

}  // namespace platform
