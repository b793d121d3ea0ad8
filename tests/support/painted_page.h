// Paints a finished page into a rectangle of a bitmap, and nothing beside it.
#pragma once

#include "Print/Pages/PageReplay.h"

namespace testing_support {

inline void PrintPageToDC(const ZRPrint::CGeneratedPage& page, platform::DeviceContext& context,
                          const platform::Rect& target, ZRDrawRotation rotation = zrprRotate0,
                          ZRPrint::PageColors colors = ZRPrint::PageColors::Full) {
  ZRPrint::PaintOnPage(
      context, ZRPrint::PageTransform(page.Setup, target, rotation), target,
      [&](ZRReuse::CDrawDevice& device) { ZRPrint::PlayPageRecords(page, device, colors); });
}

}  // namespace testing_support
