/*
 * Turns the bytes of an image file into its size and its bitmaps when they are asked for. Decoded
 * bitmaps go into a shared store under the picture and the change, which is searched before
 * decoding. PixelsFor makes a change from a place's size, Pixels finds or decodes it, and Decode
 * goes back to Pixels or PixelsToReduce for the bitmap it starts from.
 */
#include "platform/imaging/picture.h"

#include <cmath>

#include "platform/fonts/font.h"
#include "platform/graphics/device_context.h"
#include "platform/imaging/codecs.h"
#include "platform/imaging/decoded_pictures.h"

namespace platform {
namespace {

// The bitmap must not be empty, since its first pixel is read. Every pixel of that colour is
// cleared, also inside the picture.
Bitmap WithoutBackground(Bitmap bitmap) {
  const std::uint32_t background = *bitmap.Row(0);
  for (std::int32_t y = 0; y < bitmap.Height(); ++y)
    std::replace(bitmap.Row(y), bitmap.Row(y) + bitmap.Width(), background, 0u);
  return bitmap;
}

}  // namespace

Picture::Picture(std::string bytes)
    : bytes_(std::move(bytes)), decoded_(DecodedPictures::Shared()) {}

Picture::~Picture() { decoded_->Forget(*this); }

ImageFormat Picture::Format() const {
  return Size().width == 0 ? ImageFormat::Unknown : RecognizeImage(bytes_);
}

Size Picture::Size() const {
  // Several threads may ask at once, but only one measures. The pixel count is valid only after
  // this call.
  std::call_once(measured_, [&] {
    const auto [pixels, dotsPerInch] = MeasureImage(bytes_);
    const auto side = [dpi = dotsPerInch](std::int32_t length) {
      // A thin side could round to 0, which would mean a file that can't be decoded.
      return std::max(static_cast<std::int32_t>(std::lround(length * kLayoutDpi / dpi)), 1);
    };
    if (pixels.width > 0) size_ = {side(pixels.width), side(pixels.height)};
    pixelCount_ = std::int64_t{pixels.width} * pixels.height;
  });
  return size_;
}

std::shared_ptr<const Bitmap> Picture::Pixels(const PictureChange& change) const {
  if (auto known = decoded_->Find(*this, change)) return known;
  auto pixels = std::make_shared<const Bitmap>(Decode(change));
  decoded_->Keep(*this, change, pixels);
  return pixels;
}

std::shared_ptr<const Bitmap> Picture::PixelsFor(platform::Size place, PictureChange change) const {
  const auto [width, height] = place;
  const bool isDrawable = Size().width > 0 && std::min(width, height) > 0 &&
                          std::max(width, height) <= Bitmap::kLongestSide;
  // The call of Size above has set the pixel count. A picture of 1000 x 1000 is reduced for a
  // place of 200 x 100, but never enlarged.
  if (isDrawable && std::int64_t{width} * height < pixelCount_) {
    change.reducedWidth = width;
    change.reducedHeight = height;
  }
  return Pixels(change);
}

// A photo has far more pixels than a page shows of it, and its decoder reduces it in no time.
std::shared_ptr<const Bitmap> Picture::PixelsToReduce(const PictureChange& change) const {
  const PictureChange whole{change.turn, change.withoutBackground};
  if (change.withoutBackground || RecognizeImage(bytes_) != ImageFormat::Jpeg) return Pixels(whole);
  if (auto known = decoded_->Find(*this, whole)) return known;
  const bool liesOnSide = change.turn == Turn::Left || change.turn == Turn::Right;
  platform::Size least{change.reducedWidth, change.reducedHeight};
  // The decoder works before the turn, so a place of 200 x 300 needs 300 x 200 from it.
  if (liesOnSide) std::swap(least.width, least.height);
  Bitmap smaller = DecodeJpeg(bytes_, least);
  return std::make_shared<const Bitmap>(change.turn ? Turned(smaller, *change.turn)
                                                    : std::move(smaller));
}

Bitmap Picture::Decode(const PictureChange& change) const {
  if (change.reducedWidth > 0) {
    Bitmap reduced(change.reducedWidth, change.reducedHeight);
    DeviceContext(reduced).DrawBitmap(*PixelsToReduce(change),
                                      {0, 0, reduced.Width(), reduced.Height()}, Blend::Over);
    return reduced;
  }
  if (change == PictureChange{}) return DecodeImage(bytes_);
  // This asks with an empty change, which ends at the line above, so the recursion stops there.
  const auto original = Pixels();
  if (original->IsEmpty()) return {};
  Bitmap changed = change.turn ? Turned(*original, *change.turn) : *original;
  if (change.withoutBackground) changed = WithoutBackground(std::move(changed));
  return changed;
}

}  // namespace platform
