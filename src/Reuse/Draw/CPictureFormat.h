// How a picture stands in its rectangle.
#pragma once

#include "zregn6.h"

namespace ZRReuse {

inline constexpr OLE_COLOR kWhite = 0xFFFFFF;

struct CPictureFormat {
  ZRPictureAlignment Alignment = zrpaTopLeft;
  ZRPictureSizeMode SizeMode = zrpsmClip;
  OLE_COLOR BackColor = kWhite;
  // With zrbkNormal, the back colour fills what the picture leaves free.
  ZRBackStyle BackStyle = zrbkTransparent;
  ZRPictureTransparentMode TransparentMode = zrptmNone;
  ZRPictureRotateMode RotateMode = zrprmNone;

  bool operator==(const CPictureFormat&) const = default;
};

}  // namespace ZRReuse
