#include "platform/imaging/picture.h"

#include <cmath>

#include "platform/fonts/font.h"
#include "platform/imaging/decoded_pictures.h"

namespace platform {
namespace {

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
  std::call_once(measured_, [&] {
    const auto bitmap = Pixels();
    const auto side = [&](std::int32_t pixels) {
      return std::max(
          static_cast<std::int32_t>(std::lround(pixels * kLayoutDpi / bitmap->DotsPerInch)), 1);
    };
    if (!bitmap->IsEmpty()) size_ = {side(bitmap->Width()), side(bitmap->Height())};
  });
  return size_;
}

std::shared_ptr<const Bitmap> Picture::Pixels(const PictureChange& change) const {
  if (auto known = decoded_->Find(*this, change)) return known;
  auto pixels = std::make_shared<const Bitmap>(Decode(change));
  decoded_->Keep(*this, change, pixels);
  return pixels;
}

Bitmap Picture::Decode(const PictureChange& change) const {
  if (change == PictureChange{}) return DecodeImage(bytes_);
  const auto original = Pixels();
  if (original->IsEmpty()) return {};
  Bitmap changed = change.turn ? Turned(*original, *change.turn) : *original;
  if (change.withoutBackground) changed = WithoutBackground(std::move(changed));
  return changed;
}

}  // namespace platform
