#include "Export/ExportRun.h"

#include "Export/ExportToCell.h"
#include "Export/ExportToImage.h"
#include "Export/ExportToPDF.h"
#include "Print/PrintEngine/ResultPages.h"
#include "Reuse/Window/UserInterface.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"

namespace ZRExport {

using namespace ZRDefine;

bool ExportRun(CZRReport& report, const CZRExportOption& option, ZRReuse::CTaskMemBuffer& output) {
  const ZRReuse::WaitCursor cursor;
  if (const auto* const cells = dynamic_cast<const CZRE2CellOption*>(&option)) {
    bool isWritten = false;
    TryStep(report, {"Print\\PrintEngine", "ExportToCell", 0},
            [&] { isWritten = ExportToCell(report, *cells, output); });
    return isWritten;
  }
  const auto* const pdf = dynamic_cast<const CZRE2PDFOption*>(&option);
  const auto* const image = dynamic_cast<const CZRE2IMGOption*>(&option);
  const ZRPrint::ResultPages pages(report);
  if (!pages.get()) return false;
  constexpr std::uint32_t kExportingData = 26073;
  report.SetProgressText(kExportingData);  // Making the pages has ended the progress.
  return TryStep(report, {"Print\\PrintEngine", pdf ? "ExportToPDF" : "ExportToImage", 0}, [&] {
    if (pdf) {
      ExportToPDF(*pages.get(), report.Title, *pdf, output);
    } else {
      ExportToImage(*pages.get(), *image, output);
    }
  });
}

}  // namespace ZRExport
