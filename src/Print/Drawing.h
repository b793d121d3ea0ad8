// Brings the types of the drawing interface into the namespace ZRPrint.
#pragma once

#include "Reuse/Draw/CDrawDevice.h"

namespace ZRPrint {

using platform::Font;
using platform::Point;
using platform::Rect;
using platform::Size;
using ZRReuse::CBorderData;
using ZRReuse::CDrawDevice;
using ZRReuse::CMarkupTextSource;
using ZRReuse::CPenData;
using ZRReuse::CPictureFormat;
using ZRReuse::CRichText;
using ZRReuse::CTextFormatData;
using ZRReuse::DeviceKind;
using ZRReuse::PieMode;

}  // namespace ZRPrint
