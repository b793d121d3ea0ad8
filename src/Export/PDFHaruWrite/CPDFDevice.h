// The device that draws on the pages of a PDF document. The writer adds and ends those pages, and
// lives longer than the device.
#pragma once

#include "Export/PDFHaruWrite/CHaruPDFWriter.h"
#include "Reuse/Draw/CPaintDevice.h"

namespace ZRExport {

class CPDFDevice : public ZRReuse::CPaintDevice {
 public:
  explicit CPDFDevice(CHaruPDFWriter& writer) : CPaintDevice(writer.Page()), writer_(writer) {}

  ZRReuse::DeviceKind GetDeviceKind() const override { return ZRReuse::DeviceKind::Pdf; }

  void DrawLayoutLine(const ZRReuse::CTextLine& line) override;

 protected:
  void UpdateView() override { writer_.Page().SetView(ViewOffset, ScaleFactor); }
  void SetClip(const Rect* clip) override { writer_.Page().SetClip(clip); }
  void PaintPicture(const platform::Picture& picture, const platform::PictureChange& change,
                    const Rect& place, platform::Blend blend) override;

 private:
  CHaruPDFWriter& writer_;
};

}  // namespace ZRExport
