// Draws finished pages on a device: a bitmap for views and pictures, a printer, a PDF document.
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

// A report says for previews and for prints whether they show its background picture. Exported
// pictures and PDF documents count as prints.
enum class PagePurpose { Preview, Print };
PageBackground GetBackground(const CGeneratedPage& page);
// The background picture is stretched over each of the logical pages.
void PaintPageWithBackground(const CGeneratedPage& page, CDrawDevice& device, PagePurpose purpose,
                             PageColors colors = PageColors::Full);

// Leads from pixels of the page to a rectangle that takes the whole page, turned clockwise.
platform::Transform PageTransform(const PageSetupRecord& setup, const Rect& target,
                                  ZRDrawRotation rotation);

// Lets the function paint under that transform, within a rectangle in pixels of the bitmap. The
// context has its own transform and clip again afterwards.
void PaintOnPage(platform::DeviceContext& context, const platform::Transform& toPixels,
                 const Rect& target, const std::function<void(CDrawDevice&)>& paint);

}  // namespace ZRPrint
