/*
 * Draws finished pages on a device by playing their records, with the background picture first
 * where one is wanted. PageTransform and PaintOnPage prepare a device context for that: the one
 * computes how a page is turned and scaled into a target, the other applies such a transform while
 * a callback paints.
 */
#include "Print/Pages/PageReplay.h"

#include "Print/PrintEngine/CPageLayout.h"
#include "Print/Records/RecordBuffer.h"
#include "Reuse/Draw/CDCDevice.h"
#include "define/Report/CZRReport.h"

namespace ZRPrint {

void PlayRecords(const CPageRecords& records, CDrawDevice& device, PageColors colors) {
  CRecordPlayer player(device, records.Resources(), colors);
  ForEachRecord(records.Bytes(), [&](std::uint16_t number, std::string_view values) {
    player.Play<RecordForm::Memory>(number, values);
  });
}

void PlayPageRecords(const CGeneratedPage& page, CDrawDevice& device, PageColors colors) {
  // The cast is unchecked, so the page must hold draw records and not the cells of an export file.
  PlayRecords(static_cast<const CPageRecords&>(*page.Content), device, colors);
}

PageBackground GetBackground(const CGeneratedPage& page) {
  auto* const report = page.Report.get();
  if (!report) return page.Background;
  const auto pictureOf = [](const ZRDefine::CZRPicture* background) {
    return background ? background->Picture() : nullptr;
  };
  return {pictureOf(report->FindPreviewBackImage()), pictureOf(report->FindPrintBackImage()),
          CountLogicalPages(*report, page.Setup)};
}

static void PaintBackground(const CGeneratedPage& page, CDrawDevice& device, PagePurpose purpose) {
  const PageBackground background = GetBackground(page);
  // The plain pointer stays valid because the local background shares ownership of the picture.
  const Picture* const picture =
      (purpose == PagePurpose::Preview ? background.InPreview : background.InPrint).get();
  if (!picture) return;
  CPictureFormat format;
  format.SizeMode = zrpsmStretch;
  format.TransparentMode = zrptmOverlying;
  const std::int64_t height = page.Setup.PageHeight;
  const std::int32_t count = background.LogicalPages;
  // Each strip ends where the next begins, so rounding leaves no gaps: a height of 1000 in 3
  // strips is cut at 333 and 666. The product is taken in 64 bits to keep it from overflowing.
  const auto topOf = [&](std::int32_t i) { return static_cast<std::int32_t>(height * i / count); };
  for (std::int32_t i = 0; i < count; ++i) {
    device.DrawPicture(picture, {0, topOf(i), page.Setup.PageWidth, topOf(i + 1)}, format);
  }
}

void PaintPageWithBackground(const CGeneratedPage& page, CDrawDevice& device, PagePurpose purpose,
                             PageColors colors) {
  PaintBackground(page, device, purpose);
  PlayPageRecords(page, device, colors);
}

platform::Transform PageTransform(const PageSetupRecord& setup, const Rect& target,
                                  ZRDrawRotation rotation) {
  double width = setup.PageWidth, height = setup.PageHeight;
  platform::Transform turn;
  switch (rotation) {
    case zrprRotate0: break;
    // Turning moves the page out of the positive quadrant, and the last two numbers bring it back.
    // On a page of 800 by 1000, the top left corner comes to (1000, 0).
    case zrprRotate90: turn = {0, 1, -1, 0, height, 0}; break;
    case zrprRotate180: turn = {-1, 0, 0, -1, width, height}; break;
    case zrprRotate270: turn = {0, -1, 1, 0, 0, width}; break;
  }
  // The turns above need the unturned size, so the swap comes after them. The scale then compares
  // the target with the turned page, here 1000 by 800.
  if (rotation == zrprRotate90 || rotation == zrprRotate270) std::swap(width, height);
  return turn.Then(platform::Transform::Scale(target.Width() / width, target.Height() / height))
      .Then(platform::Transform::Translation(target.left, target.top));
}

void PaintOnPage(platform::DeviceContext& context, const platform::Transform& toPixels,
                 const Rect& target, const std::function<void(CDrawDevice&)>& paint) {
  // The destructor puts back the transform and clip even if the callback throws. The device is
  // declared later, so it is gone by then.
  const struct Restoring {
    platform::DeviceContext& context;
    platform::Transform transform = context.GetTransform();
    Rect clip = context.Clip();
    ~Restoring() {
      context.SetTransform(transform);
      context.SetClip(clip);
    }
  } restoring{context};
  context.SetTransform(toPixels);
  context.SetClip(target.IntersectedWith(restoring.clip));
  ZRReuse::CDCDevice device(context);
  paint(device);
}

}  // namespace ZRPrint
