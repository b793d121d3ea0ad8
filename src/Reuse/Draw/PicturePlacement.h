// Where a picture stands in its rectangle.
#pragma once

#include "Reuse/Draw/CPictureFormat.h"
#include "platform/graphics/geometry.h"

namespace ZRReuse {

// The size at which a picture of the given natural size is drawn; tiles keep the natural one.
platform::Size PictureDrawSize(platform::Size natural, platform::Size box, ZRPictureSizeMode mode);

// The drawn picture, or the first tile's size at its aligned place. It may be larger than box.
platform::Rect PlacePicture(platform::Size natural, const platform::Rect& box,
                            const CPictureFormat& format);

}  // namespace ZRReuse
