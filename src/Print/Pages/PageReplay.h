// Recorded pages on a device: a bitmap for views and pictures, a printer, a PDF document.
#pragma once

#include <functional>

#include "Print/Records/CPageRecords.h"
#include "Print/Records/CRecordPlayer.h"
#include "platform/graphics/device_context.h"

namespace ZRPrint {

void PlayRecords(const CPageRecords& records, CDrawDevice& device,
                 PageColors colors = PageColors::Full);
void PlayPageRecords(const CGeneratedPage& page, CDrawDevice& device,
                     PageColors colors = PageColors::Full);

// The picture is stretched over each of the logical pages that stand below one another; null
// paints none.
void PaintPageWithBackground(const CGeneratedPage& page, CDrawDevice& device,
                             const Picture* background, std::int32_t logicalPages,
                             PageColors colors = PageColors::Full);

// From pixels of the page to a rectangle that takes the whole page, turned clockwise.
platform::Transform PageTransform(const PageSetupRecord& setup, const Rect& target,
                                  ZRDrawRotation rotation);

// Lets the function paint under that transform, within a rectangle in pixels of the bitmap. The
// context has its own transform and clip again afterwards.
void PaintOnPage(platform::DeviceContext& context, const platform::Transform& toPixels,
                 const Rect& target, const std::function<void(CDrawDevice&)>& paint);

// Paints the page into the rectangle, in pixels of the bitmap, and nothing beside it.
void PrintPageToDC(const CGeneratedPage& page, platform::DeviceContext& context, const Rect& target,
                   const Picture* background = nullptr, std::int32_t logicalPages = 1,
                   ZRDrawRotation rotation = zrprRotate0, PageColors colors = PageColors::Full);

}  // namespace ZRPrint
