#include "platform/imaging/picture.h"

#include <cmath>

#include "platform/fonts/font.h"

namespace platform {
namespace {

Bitmap WithoutBackground(Bitmap bitmap) {
  const std::uint32_t background = *bitmap.Row(0);
  for (std::int32_t y = 0; y < bitmap.Height(); ++y)
    std::replace(bitmap.Row(y), bitmap.Row(y) + bitmap.Width(), background, 0u);
  return bitmap;
}

}  // namespace

ImageFormat Picture::Format() const {
  return Pixels().IsEmpty() ? ImageFormat::Unknown : RecognizeImage(bytes_);
}

Size Picture::Size() const {
  const Bitmap& bitmap = Pixels();
  if (bitmap.IsEmpty()) return {};
  const auto side = [&](std::int32_t pixels) {
    return std::max(
        static_cast<std::int32_t>(std::lround(pixels * kLayoutDpi / bitmap.DotsPerInch)), 1);
  };
  return {side(bitmap.Width()), side(bitmap.Height())};
}

const Bitmap& Picture::Pixels(const PictureChange& change) const {
  const auto found = pixels_.find(change);
  if (found != pixels_.end()) return found->second;
  if (change == PictureChange{}) return pixels_[change] = DecodeImage(bytes_);

  const Bitmap& original = Pixels();
  if (original.IsEmpty()) return original;
  Bitmap changed = change.turn ? Turned(original, *change.turn) : original;
  if (change.withoutBackground) changed = WithoutBackground(std::move(changed));
  return pixels_[change] = std::move(changed);
}

}  // namespace platform
