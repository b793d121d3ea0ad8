#include "Export/PDFHaruWrite/CPDFImages.h"

#include <algorithm>
#include <span>

namespace ZRExport {
namespace {

std::string ImageEntries(const platform::Bitmap& bitmap, const char* colorSpace) {
  return "/Type /XObject /Subtype /Image /Width " + std::to_string(bitmap.Width()) + " /Height " +
         std::to_string(bitmap.Height()) + " /BitsPerComponent 8 /ColorSpace " + colorSpace;
}

}  // namespace

const CPDFImage& CPDFImages::Of(const platform::Picture& picture,
                                const platform::PictureChange& change) {
  const auto known = known_.find({&picture, change});
  if (known != known_.end()) return *known->second;
  const CPDFImage& image =
      images_.emplace_back('I' + std::to_string(images_.size() + 1), Add(picture, change));
  if (auto shared = picture.weak_from_this().lock()) {
    known_.emplace(std::pair(&picture, change), &image);
    kept_.push_back(std::move(shared));
  }
  return image;
}

PdfObject CPDFImages::Add(const platform::Picture& picture, const platform::PictureChange& change) {
  if (picture.Format() == platform::ImageFormat::Jpeg && !change.withoutBackground) {
    const PdfObject image = document_.AddJpeg(
        change.turn ? EncodeImage(*picture.Pixels(change), platform::ImageFormat::Jpeg)
                    : picture.Bytes());
    if (image) return image;
  }
  return AddPixels(*picture.Pixels(change));
}

PdfObject CPDFImages::AddPixels(const platform::Bitmap& bitmap) {
  std::string colors, opacity;
  colors.reserve(std::size_t(bitmap.Width()) * bitmap.Height() * 3);
  opacity.reserve(std::size_t(bitmap.Width()) * bitmap.Height());
  for (std::int32_t y = 0; y < bitmap.Height(); ++y) {
    for (const std::uint32_t pixel : std::span(bitmap.Row(y), bitmap.Width())) {
      const std::uint32_t alpha = pixel >> 24;
      // Bitmaps keep their colours multiplied by the opacity, and PDF wants them plain.
      const auto channel = [&](int shift) {
        const std::uint32_t value = pixel >> shift & 0xFF;
        return static_cast<char>(alpha ? std::min(value * 255 / alpha, 255u) : value);
      };
      colors += channel(16);
      colors += channel(8);
      colors += channel(0);
      opacity += static_cast<char>(alpha);
    }
  }
  std::string entries = ImageEntries(bitmap, "/DeviceRGB");
  if (opacity.find_first_not_of('\xFF') != opacity.npos) {
    const PdfObject mask = document_.AddStream(opacity, ImageEntries(bitmap, "/DeviceGray"));
    entries += " /SMask " + Reference(mask);
  }
  return document_.AddStream(colors, std::move(entries));
}

}  // namespace ZRExport
