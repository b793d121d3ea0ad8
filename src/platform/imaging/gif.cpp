/*
 * Reads the first frame of a GIF and writes a bitmap as a GIF of one frame, with giflib working on
 * memory through ReadBytes and WriteBytes. For reading, FindFirstFrame must stop right behind the
 * frame's description, where ReadFrame takes up the lines. For writing, CountColors keeps the
 * exact colours if they fit into a palette, and otherwise ReduceColors chooses 256.
 */
#include <gif_lib.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <unordered_map>

#include "platform/imaging/codecs.h"

namespace platform {
namespace {

// UserData points to the view of the file, which shrinks from the front as it is read. At the end
// fewer bytes come back than were asked for, and giflib takes that as a failure.
int ReadBytes(GifFileType* gif, GifByteType* target, int size) {
  auto& rest = *static_cast<std::string_view*>(gif->UserData);
  const std::size_t count = std::min(rest.size(), static_cast<std::size_t>(size));
  std::memcpy(target, rest.data(), count);
  rest.remove_prefix(count);
  return static_cast<int>(count);
}

int WriteBytes(GifFileType* gif, const GifByteType* bytes, int size) {
  static_cast<std::string*>(gif->UserData)->append(reinterpret_cast<const char*>(bytes), size);
  return size;
}

struct CloseReader {
  void operator()(GifFileType* gif) const { DGifCloseFile(gif, nullptr); }
};

// Reads up to the first frame's pixels, or answers false when there is no frame.
bool FindFirstFrame(GifFileType* gif, int& transparent) {
  for (GifRecordType record; DGifGetRecordType(gif, &record) == GIF_OK;) {
    // Extensions are passed over until a frame comes. The end mark or an unknown record means that
    // there is none.
    if (record != EXTENSION_RECORD_TYPE)
      return record == IMAGE_DESC_RECORD_TYPE && DGifGetImageDesc(gif) == GIF_OK;
    int code;
    GifByteType* block;  // A block is its length and then its bytes.
    if (DGifGetExtension(gif, &code, &block) != GIF_OK) return false;
    GraphicsControlBlock control;
    // The transparent colour stands in an extension before the frame; if there are several, the
    // last one counts.
    if (code == GRAPHICS_EXT_FUNC_CODE && block &&
        DGifExtensionToGCB(block[0], block + 1, &control) == GIF_OK)
      transparent = control.TransparentColor;
    // All blocks of the extension must be read, or the next record would be sought in the middle
    // of them.
    while (block)
      if (DGifGetExtensionNext(gif, &block) != GIF_OK) return false;
  }
  return false;
}

// Of a frame that claims more than the picture only the part inside counts.
void ReadFrame(GifFileType* gif, const ColorMapObject& colors, int transparent, Bitmap& bitmap) {
  struct Pass {
    int first, step;
  };
  const GifImageDesc& place = gif->Image;
  const std::vector<Pass> passes = place.Interlace
                                       ? std::vector<Pass>{{0, 8}, {4, 8}, {2, 4}, {1, 2}}
                                       : std::vector<Pass>{{0, 1}};
  // A frame 20 wide at 90 in a picture of 100 shows 10 columns, but its lines are still read in
  // full.
  const int width = std::min(place.Width, bitmap.Width() - place.Left);
  if (width <= 0 || std::int64_t{place.Width} * place.Height > Bitmap::kMostPixels) return;

  std::vector<GifPixelType> indexes(static_cast<std::size_t>(place.Width));
  for (const auto [first, step] : passes)
    for (int y = first; y < place.Height; y += step) {
      // A cut file keeps the lines that were read so far.
      if (DGifGetLine(gif, indexes.data(), place.Width) != GIF_OK) return;
      // A line below the picture has to be decoded all the same, since a later pass may return to
      // lines inside.
      if (place.Top + y >= bitmap.Height()) continue;
      std::uint32_t* row = bitmap.Row(place.Top + y) + place.Left;
      for (int x = 0; x < width; ++x) {
        const int index = indexes[x];
        // Such a pixel stays as the new bitmap had it.
        if (index == transparent || index >= colors.ColorCount) continue;
        const GifColorType& color = colors.Colors[index];
        row[x] = PixelOf(color.Red, color.Green, color.Blue);
      }
    }
}

// At most 256 colours and the number of one of them for each pixel.
struct Palette {
  std::vector<GifColorType> colors;
  std::vector<GifByteType> pixels;
};

// Fills the palette with the bitmap's own colours, or answers false when there are more than 256.
bool CountColors(const Bitmap& bitmap, Palette& palette) {
  std::unordered_map<std::uint32_t, GifByteType> numbers;
  for (std::int32_t y = 0; y < bitmap.Height(); ++y)
    for (std::int32_t x = 0; x < bitmap.Width(); ++x) {
      const std::uint32_t pixel = bitmap.Row(y)[x];
      const auto [entry, isNew] =
          numbers.try_emplace(pixel, static_cast<GifByteType>(palette.colors.size()));
      if (isNew) {
        // The check comes before the number is used: for a 257th colour it has wrapped round to 0.
        if (palette.colors.size() == 256) return false;
        palette.colors.push_back({static_cast<GifByteType>(pixel >> 16),
                                  static_cast<GifByteType>(pixel >> 8),
                                  static_cast<GifByteType>(pixel)});
      }
      palette.pixels.push_back(entry->second);
    }
  return true;
}

// giflib wants red, green and blue in separate arrays, so the shifts are 16, 8 and 0.
Palette ReduceColors(const Bitmap& bitmap) {
  std::vector<GifByteType> channels[3];
  for (std::int32_t y = 0; y < bitmap.Height(); ++y)
    for (std::int32_t x = 0; x < bitmap.Width(); ++x)
      for (const int channel : {0, 1, 2})
        channels[channel].push_back(
            static_cast<GifByteType>(bitmap.Row(y)[x] >> (16 - 8 * channel)));
  Palette palette;
  palette.colors.resize(256);
  palette.pixels.resize(channels[0].size());
  int count = 256;
  GifQuantizeBuffer(bitmap.Width(), bitmap.Height(), &count, channels[0].data(), channels[1].data(),
                    channels[2].data(), palette.pixels.data(), palette.colors.data());
  return palette;
}

}  // namespace

Bitmap DecodeGif(std::string_view file) {
  const std::unique_ptr<GifFileType, CloseReader> gif(DGifOpen(&file, &ReadBytes, nullptr));
  int transparent = NO_TRANSPARENT_COLOR;
  if (!gif || !FindFirstFrame(gif.get(), transparent)) return {};
  // The frame's own colours go before those of the whole file.
  const ColorMapObject* colors = gif->Image.ColorMap ? gif->Image.ColorMap : gif->SColorMap;
  if (!colors) return {};
  Bitmap bitmap(gif->SWidth, gif->SHeight);
  ReadFrame(gif.get(), *colors, transparent, bitmap);
  return bitmap;
}

std::string EncodeGif(const Bitmap& bitmap) {
  Palette palette;
  // After a failure the palette is half filled, so it is replaced as a whole.
  if (!CountColors(bitmap, palette)) palette = ReduceColors(bitmap);
  // A colour map's size must be a power of two: 5 colours take 3 bits and are filled up to 8
  // entries.
  const int bits = std::max(GifBitSize(static_cast<int>(palette.colors.size())), 1);
  palette.colors.resize(std::size_t{1} << bits);

  std::string file;
  const std::unique_ptr<ColorMapObject, decltype(&GifFreeMapObject)> map(
      GifMakeMapObject(1 << bits, palette.colors.data()), &GifFreeMapObject);
  GifFileType* gif = EGifOpen(&file, &WriteBytes, nullptr);
  if (!gif || !map) return {};
  bool written = EGifPutScreenDesc(gif, bitmap.Width(), bitmap.Height(), bits, 0, map.get()) &&
                 EGifPutImageDesc(gif, 0, 0, bitmap.Width(), bitmap.Height(), false, nullptr);
  for (std::int32_t y = 0; written && y < bitmap.Height(); ++y)
    written =
        EGifPutLine(gif, palette.pixels.data() + std::size_t(y) * bitmap.Width(), bitmap.Width());
  // Closing comes first in the condition because it must happen even after a failure: it frees the
  // file, and it writes the end mark.
  written = EGifCloseFile(gif, nullptr) && written;
  return written ? file : std::string();
}

}  // namespace platform
