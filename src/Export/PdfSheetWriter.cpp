#include "Export/PdfSheetWriter.h"

#include "Export/PDFHaruWrite/CPrintDevice.h"
#include "Print/Pages/PageReplay.h"
#include "define/Report/CZRReport.h"

namespace ZRExport {
namespace {

using platform::Transform;

class PdfSheetWriter final : public ZRPrint::SheetWriter {
 public:
  explicit PdfSheetWriter(std::u16string_view title) {
    writer_.NameForbiddenFonts();
    writer_.SetInformation("Title", title);
  }

  // The print server would turn a landscape sheet onto the paper one way or the other. To know
  // where the printer's dots are, we turn it ourselves, clockwise.
  void BeginSheet(const ZRPrint::Sheet& sheet) override {
    raster_ = sheet.Raster;
    if (sheet.IsLandscape && raster_) {
      writer_.AddSheet(sheet.Height, sheet.Width);
      toPaper_ = {0, -1, -1, 0, sheet.Height, sheet.Width};
    } else {
      writer_.AddSheet(sheet.Width, sheet.Height);
      toPaper_ = {1, 0, 0, -1, 0, sheet.Height};
    }
  }

  void PrintPageOnPrinter(const ZRPrint::CGeneratedPage& page, const Transform& place,
                          ZRPrint::PageColors colors) override {
    const Transform onPaper = place.Then(toPaper_);
    writer_.Page().BeginPlacedPage(onPaper, {page.Setup.PageWidth, page.Setup.PageHeight});
    CPrintDevice device(writer_, onPaper, raster_);
    PaintPageWithBackground(page, device, ZRPrint::PagePurpose::Print, colors);
    writer_.Page().EndPlacedPage();
  }

  void EndSheet() override { writer_.EndPage(); }
  void Close(ZRReuse::CTaskMemBuffer& document) override { writer_.Close(document); }

 private:
  CHaruPDFWriter writer_{/*compressed=*/true, /*embedsFonts=*/true};
  std::optional<platform::PrinterRaster> raster_;
  // A sheet counts from its top left, and the PDF page from its bottom left.
  Transform toPaper_;
};

}  // namespace

std::unique_ptr<ZRPrint::SheetWriter> CreatePdfSheetWriter(std::u16string_view title) {
  return std::make_unique<PdfSheetWriter>(title);
}

}  // namespace ZRExport
