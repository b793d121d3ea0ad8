/*
 * Draws generated pages into bitmaps and encodes them as picture files. ExportToImage settles the
 * format first and then has PageImages draw: page by page for a TIFF file or for separate files,
 * or onto one high bitmap when AllInOne is set. Sizes come from the layout pixels and the DPI of
 * the option, and are checked before a bitmap is made.
 */
#include "Export/ExportToImage.h"

#include <algorithm>

#include "Print/Pages/PageReplay.h"
#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Window/CProgressIndicator.h"
#include "define/Report/CZRReport.h"
#include "platform/imaging/image.h"
#include "user_texts.h"

namespace ZRExport {

namespace {

using platform::Bitmap;
using platform::ImageFormat;
using ZRPrint::CGeneratedPage;

constexpr std::uint32_t kWhite = 0xFFFFFFFF, kBlack = 0xFF000000, kGray = 0xFF808080;

ImageFormat FormatOf(ZRExportImageType type) {
  switch (type) {
    case zreitBMP: return ImageFormat::Bmp;
    case zreitPNG: return ImageFormat::Png;
    case zreitJPEG: return ImageFormat::Jpeg;
    case zreitTIFF: return ImageFormat::Tiff;
    // GIF leaves the switch and fails in the same way as a value that is not listed.
    case zreitGIF: break;
  }
  throw ZRReuse::CZRException(TextId::WrongImageType);
}

// The height has 64 bits, because the sum of all pages may not fit into 32.
[[noreturn]] void ThrowImageSize(std::int64_t width, std::int64_t height) {
  throw ZRReuse::CZRException(TextId::WrongImageSize,
                              {platform::TextOfDouble(width), platform::TextOfDouble(height)});
}

class PageImages {
 public:
  PageImages(const ZRPrint::CPageSet& pages, const ZRDefine::CZRE2IMGOption& option)
      : pages_(pages.Pages), option_(option) {}

  Bitmap Draw(const CGeneratedPage& page) const {
    ZRReuse::CProgressIndicator::Tick();
    const auto [width, height] = SizeOf(page);
    // This limit is for a single page. The joined picture of DrawAllInOne has to pass only the
    // checks in NewImage.
    if (std::max(width, height) > Bitmap::kLongestSide) ThrowImageSize(width, height);
    Bitmap bitmap = NewImage(width, height, option_.DrawPageBox ? kBlack : kWhite);
    platform::DeviceContext context(bitmap);
    // The bitmap starts out black, and white then covers all but its border, which remains as the
    // box.
    if (option_.DrawPageBox) context.FillRect({1, 1, width - 1, height - 1}, kWhite);

    // The scale is exact, whatever the rounded size: bars of whole dots must stay so.
    const double scale = 1.0 * option_.DPI / platform::kLayoutDpi;
    context.SetTransform(platform::Transform::Scale(scale, scale));
    ZRReuse::CDCDevice device(context);
    PaintPageWithBackground(page, device, ZRPrint::PagePurpose::Print);
    return bitmap;
  }

  Bitmap DrawAllInOne() const {
    const std::int32_t gap = std::max(option_.VertGap, 0);
    std::int32_t width = 0;
    // Starting at minus one gap leaves no gap below the last page: three pages of 100 rows with a
    // gap of 10 give -10 + 3 * 110 = 320. Without pages the height is not positive, and NewImage
    // throws.
    std::int64_t height = -gap;
    for (const CGeneratedPage& page : pages_) {
      const auto size = SizeOf(page);
      width = std::max(width, size.width);
      height += size.height + std::int64_t{gap};
    }
    Bitmap all = NewImage(width, height, kWhite);
    std::int32_t top = 0;
    for (const CGeneratedPage& page : pages_) {
      const Bitmap image = Draw(page);
      for (std::int32_t y = 0; y < image.Height(); ++y)
        std::copy_n(image.Row(y), image.Width(), all.Row(top++));
      // The strip is as wide as the page above it, and what lies to the right of a narrower page
      // stays white. After the last page, top has reached the full height, so no strip follows.
      for (std::int32_t y = 0; y < gap && top < all.Height(); ++y)
        std::fill_n(all.Row(top++), image.Width(), kGray);
    }
    return all;
  }

 private:
  platform::Size SizeOf(const CGeneratedPage& page) const {
    // Rounds to the nearest pixel: a length of 794 at 150 DPI gives (119100 + 48) / 96 = 1241. The
    // product is made in 64 bits and limited before the cast. A negative DPI counts as 0, which
    // gives a size of 0 that NewImage refuses.
    const auto pixels = [dpi = std::max(option_.DPI, 0)](std::int32_t length) {
      return static_cast<std::int32_t>(
          std::min<std::int64_t>((std::int64_t{length} * dpi + 48) / 96, INT32_MAX));
    };
    return {pixels(page.Setup.PageWidth), pixels(page.Setup.PageHeight)};
  }

  Bitmap NewImage(std::int32_t width, std::int64_t height, std::uint32_t pixel) const {
    // The width is tested first, so the division is never by zero, and dividing avoids a product
    // that could overflow.
    if (width < 1 || height < 1 || height > Bitmap::kMostPixels / width)
      ThrowImageSize(width, height);
    Bitmap bitmap(width, static_cast<std::int32_t>(height), pixel);
    bitmap.DotsPerInch = option_.DPI;
    return bitmap;
  }

  const std::vector<CGeneratedPage>& pages_;
  const ZRDefine::CZRE2IMGOption& option_;
};

std::string Encode(const Bitmap& image, ImageFormat format) {
  std::string file = EncodeImage(image, format);
  // An encoder that returns no bytes has failed, which is reported as a wrong size.
  if (file.empty()) ThrowImageSize(image.Width(), image.Height());
  return file;
}

}  // namespace

void ExportToImage(const ZRPrint::CPageSet& pages, const ZRDefine::CZRE2IMGOption& option,
                   ZRReuse::CTaskMemBuffer& output) {
  const ImageFormat format = FormatOf(option.WrittenType());
  const PageImages images(pages, option);
  // TIFF is tested before AllInOne, which therefore has no effect on it.
  if (format == ImageFormat::Tiff) {
    const std::string file = platform::EncodeTiff(
        pages.Pages.size(), [&](std::size_t i) { return images.Draw(pages.Pages[i]); });
    if (file.empty()) throw ZRReuse::CZRException(TextId::OutOfMemory);
    output.Assign(file);
  } else if (option.AllInOne) {
    output.Assign(Encode(images.DrawAllInOne(), format));
  } else {
    for (const CGeneratedPage& page : pages.Pages) output.Append(Encode(images.Draw(page), format));
  }
}

}  // namespace ZRExport
