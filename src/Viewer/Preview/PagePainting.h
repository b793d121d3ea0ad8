// How a page looks in a view. Nothing is kept between paints: replaying a page takes about a
// millisecond, and a bitmap of one would be too large at the greatest zoom.
#pragma once

#include "Viewer/Preview/CShownPages.h"
#include "platform/graphics/device_context.h"

namespace ZRPrint {

// Paints the paper with all that is on it, and a border with a shadow around it.
void PaintPage(platform::DeviceContext& context, const CGeneratedPage& page, const Rect& paper);
// Marks the corners of the area within the margins.
void PaintMarginCorners(platform::DeviceContext& context, const PageSetupRecord& setup,
                        const Rect& paper);
// Highlights the texts within the selection, which counts in pixels of the page.
void PaintSelectedTexts(platform::DeviceContext& context, const CGeneratedPage& page,
                        const Rect& paper, const Rect& selection);

}  // namespace ZRPrint
