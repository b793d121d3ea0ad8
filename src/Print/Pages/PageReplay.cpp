#include "Print/Pages/PageReplay.h"

#include "Print/Records/RecordBuffer.h"
#include "Reuse/Draw/CDCDevice.h"

namespace ZRPrint {

void PlayRecords(const CPageRecords& records, CDrawDevice& device, PageColors colors) {
  CRecordPlayer player(device, records.Resources(), colors);
  ForEachRecord(records.Bytes(), [&](std::uint16_t number, std::string_view values) {
    player.Play<RecordForm::Memory>(number, values);
  });
}

void PlayPageRecords(const CGeneratedPage& page, CDrawDevice& device, PageColors colors) {
  PlayRecords(static_cast<const CPageRecords&>(*page.Content), device, colors);
}

void PaintPageWithBackground(const CGeneratedPage& page, CDrawDevice& device,
                             const Picture* background, std::int32_t logicalPages,
                             PageColors colors) {
  CPictureFormat format;
  format.SizeMode = zrpsmStretch;
  format.TransparentMode = zrptmOverlying;
  const auto& [width, height] = std::pair(page.Setup.PageWidth, page.Setup.PageHeight);
  std::int32_t top = 0;
  for (std::int32_t i = 1; background && i <= logicalPages; ++i) {
    const std::int32_t bottom = static_cast<std::int32_t>(std::int64_t(height) * i / logicalPages);
    device.DrawPicture(background, {0, top, width, bottom}, format);
    top = bottom;
  }
  PlayPageRecords(page, device, colors);
}

platform::Transform PageTransform(const PageSetupRecord& setup, const Rect& target,
                                  ZRDrawRotation rotation) {
  double width = setup.PageWidth, height = setup.PageHeight;
  platform::Transform turn;
  switch (rotation) {
    case zrprRotate0: break;
    case zrprRotate90: turn = {0, 1, -1, 0, height, 0}; break;
    case zrprRotate180: turn = {-1, 0, 0, -1, width, height}; break;
    case zrprRotate270: turn = {0, -1, 1, 0, 0, width}; break;
  }
  if (rotation == zrprRotate90 || rotation == zrprRotate270) std::swap(width, height);
  return turn.Then(platform::Transform::Scale(target.Width() / width, target.Height() / height))
      .Then(platform::Transform::Translation(target.left, target.top));
}

void PaintOnPage(platform::DeviceContext& context, const platform::Transform& toPixels,
                 const Rect& target, const std::function<void(CDrawDevice&)>& paint) {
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

void PrintPageToDC(const CGeneratedPage& page, platform::DeviceContext& context, const Rect& target,
                   const Picture* background, std::int32_t logicalPages, ZRDrawRotation rotation,
                   PageColors colors) {
  PaintOnPage(context, PageTransform(page.Setup, target, rotation), target,
              [&](CDrawDevice& device) {
                PaintPageWithBackground(page, device, background, logicalPages, colors);
              });
}

}  // namespace ZRPrint
