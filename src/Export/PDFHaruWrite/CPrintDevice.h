// Draws one page on a sheet for a printer. It differs from the PDF device only in the bars of
// barcodes, which it lays on whole dots of the printer.
#pragma once

#include <optional>

#include "Export/PDFHaruWrite/CPDFDevice.h"
#include "platform/printing/printer.h"

namespace ZRExport {

class CPrintDevice final : public CPDFDevice {
 public:
  // The transform leads from pixels of the page to points from the bottom left of the upright
  // paper. Without a raster the bars stay as they are.
  CPrintDevice(CHaruPDFWriter& writer, const platform::Transform& place,
               const std::optional<platform::PrinterRaster>& raster);

  void FillScaledRect(const Rect& rect, OLE_COLOR color) override;

 private:
  CPDFPage& page_;
  std::optional<platform::Transform> toDots_;
};

}  // namespace ZRExport
