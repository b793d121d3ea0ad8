// Where a picture stands in its rectangle.
#pragma once

#include "Reuse/Draw/CPictureFormat.h"
#include "platform/graphics/geometry.h"

namespace ZRReuse {

// Answers the size at which a picture of the given natural size is drawn; tiles keep the natural
// one.
platform::Size PictureDrawSize(platform::Size natural, platform::Size box, ZRPictureSizeMode mode);

// Answers the place of the picture, which may be larger than the box. For tiles it is that of one
// aligned tile.
platform::Rect PlacePicture(platform::Size natural, const platform::Rect& box,
                            const CPictureFormat& format);

}  // namespace ZRReuse
