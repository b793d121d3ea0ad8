// What the head of an image file tells about the picture, which needn't be decoded for it.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "platform/graphics/geometry.h"
#include "platform/imaging/image.h"

namespace platform {

// Answers the size of a photo, scan or drawing that stands upright, without pixels when the file is
// damaged. There is no answer for formats whose files have to be decoded for it.
std::optional<Size> SizeInHead(std::string_view file);
// Answers whether a Bitmap may have this size.
bool IsWithinLimits(Size size);
// Answers whether the file is sound but has more pixels than can be shown.
bool IsTooLarge(std::string_view file);

// A camera stores a photo as its sensor lies, and the file tells how to turn it. What is decoded or
// measured stands upright already. Only those who pass on the bytes of a JPEG file need to know its
// orientation, which is numbered from 1 to 8 as in EXIF and TIFF. Files of other formats answer 1.
constexpr int kUpright = 1;
int OrientationOfJpeg(std::string_view file);
// Answers the turns that set a picture upright, in their order.
std::span<const Turn> TurnsUpright(int orientation);
// Takes the orientation out of a JPEG file.
void KeepAsStored(std::string& file);

}  // namespace platform
