/*
 * Works out how large a picture is drawn in a box and where it goes. PlacePicture asks
 * PictureDrawSize for the size and then aligns the result, which may reach beyond the box because
 * nothing is clipped here.
 */
#include "Reuse/Draw/PicturePlacement.h"

namespace ZRReuse {
namespace {

using platform::Rect;
using platform::Size;

// Answers a · b / c, rounded to the nearest whole number.
std::int32_t Scaled(std::int64_t a, std::int64_t b, std::int64_t c) {
  return static_cast<std::int32_t>((a * b + c / 2) / c);
}

Size Fitted(Size natural, Size box) {
  const auto [width, height] = natural;
  // Compares the proportions by cross-multiplying in 64 bits, without fractions. A picture of 400
  // × 300 in a box of 200 × 200 gives 60000 against 80000, so the width decides and the result is
  // 200 × 150.
  if (std::int64_t{height} * box.width >= std::int64_t{width} * box.height)
    return {Scaled(width, box.height, height), box.height};
  return {box.width, Scaled(height, box.width, width)};
}

}  // namespace

Size PictureDrawSize(Size natural, Size box, ZRPictureSizeMode mode) {
  switch (mode) {
    case zrpsmClip:
    case zrpsmTile: return natural;
    case zrpsmStretch: return box;
    case zrpsmEnsureFullView:
      // This mode only ever shrinks, whereas zrpsmZoom also enlarges.
      if (natural.width <= box.width && natural.height <= box.height) return natural;
      break;
    case zrpsmZoom: break;
  }
  return Fitted(natural, box);
}

Rect PlacePicture(Size natural, const Rect& box, const CPictureFormat& format) {
  const Size size = PictureDrawSize(natural, {box.Width(), box.Height()}, format.SizeMode);
  // Starts at the bottom right, so the cases below change only what differs. The centre is the
  // mean of both extremes; a picture 300 wide in a box from 0 to 200 starts at -50.
  std::int32_t x = box.right - size.width, y = box.bottom - size.height;
  switch (format.Alignment) {
    case zrpaTopLeft: x = box.left, y = box.top; break;
    case zrpaTopRight: y = box.top; break;
    case zrpaCenter: x = (box.left + x) / 2, y = (box.top + y) / 2; break;
    case zrpaBottomLeft: x = box.left; break;
    case zrpaBottomRight: break;
  }
  return {x, y, x + size.width, y + size.height};
}

}  // namespace ZRReuse
