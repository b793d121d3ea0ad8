/*
 * Turns pictures into image objects of the document and remembers them by address and change, so
 * that a second drawing finds the first object. JPEG files go in as they are where possible; other
 * pictures are packed into rows of pixels, with opacity in a separate mask image. The parts an
 * image refers to are added before it, because its entries need their numbers.
 */
#include "Export/PDFHaruWrite/CPDFImages.h"

#include "Export/PDFHaruWrite/PackedPictures.h"
#include "platform/imaging/image_head.h"

namespace ZRExport {

const CPDFImage& CPDFImages::Of(const platform::Picture& picture,
                                const platform::PictureChange& change) {
  const auto known = known_.find({&picture, change});
  if (known != known_.end()) return *known->second;
  // The deque keeps this reference good while more images are added.
  const CPDFImage& image = images_.emplace_back(Add(picture, change));
  // A picture that no shared pointer owns can't be kept alive, so it is not remembered and is
  // stored again at the next call.
  if (auto shared = picture.weak_from_this().lock()) {
    known_.emplace(std::pair(&picture, change), &image);
    kept_.push_back(std::move(shared));
  }
  return image;
}

CPDFImage CPDFImages::Add(const platform::Picture& picture, const platform::PictureChange& change) {
  // The image is not in the list yet, so the first one is called I1.
  const std::string name = 'I' + std::to_string(images_.size() + 1);
  // JPEG has no transparency, so a picture that loses its background must be packed.
  if (picture.Format() == platform::ImageFormat::Jpeg && !change.withoutBackground) {
    std::string turned;
    if (change.turn) turned = EncodeImage(*picture.Pixels(change), platform::ImageFormat::Jpeg);
    const std::string& file = change.turn ? turned : picture.Bytes();
    const PdfObject image = document_.AddJpeg(file);
    if (image) return {name, image, platform::TurnsUpright(platform::OrientationOfJpeg(file))};
  }
  const auto packed = PackPicture(picture, change);
  std::string mask;
  if (packed->opacity)
    mask = " /SMask " + Reference(AddPixels(*packed->opacity, "/DeviceGray", {}));
  return {name, AddPixels(packed->colors, ColorSpaceOf(packed->colors), mask)};
}

std::string CPDFImages::ColorSpaceOf(const platform::PackedPixels& pixels) {
  if (pixels.palette.empty()) return pixels.channels == 3 ? "/DeviceRGB" : "/DeviceGray";
  // A palette takes three bytes per colour, and PDF wants the highest index: 768 bytes give 255.
  const std::size_t last = pixels.palette.size() / 3 - 1;
  return "[/Indexed /DeviceRGB " + std::to_string(last) + ' ' +
         Reference(document_.AddStream(pixels.palette)) + ']';
}

PdfObject CPDFImages::AddPixels(const platform::PackedPixels& pixels, const std::string& colorSpace,
                                const std::string& furtherEntries) {
  const std::string width = std::to_string(pixels.width);
  const std::string bits = " /BitsPerComponent " + std::to_string(pixels.bitsPerChannel);
  // Predictor 15 means that each row begins with a byte naming its PNG filter. Colors, bits and
  // Columns must match the pixels, or a reader would split the rows wrongly.
  return document_.AddPackedStream(
      pixels.data, "/Type /XObject /Subtype /Image /Width " + width + " /Height " +
                       std::to_string(pixels.height) + bits + " /ColorSpace " + colorSpace +
                       furtherEntries + " /DecodeParms <</Predictor 15 /Colors " +
                       std::to_string(pixels.channels) + bits + " /Columns " + width + ">>");
}

}  // namespace ZRExport
