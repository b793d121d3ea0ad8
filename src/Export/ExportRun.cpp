/*
 * Runs one export, from the type of the option to the bytes in the output. Cell formats go through
 * WriteCells, which hands a writer to ExportToCell and has the report laid out anew. PDF and
 * pictures go through WritePages, which takes finished pages from ResultPages. Both do their
 * writing as a named step inside TryStep.
 */
#include "Export/ExportRun.h"

#include "Export/ExportToCell.h"
#include "Export/ExportToImage.h"
#include "Export/ExportToPDF.h"
#include "Export/Text/CE2CSVWriter.h"
#include "Export/Text/CE2HTMWriter.h"
#include "Export/Text/CE2RTFWriter.h"
#include "Export/Text/CE2TXTWriter.h"
#include "Export/Workbook/CE2XLSWriter.h"
#include "Print/PrintEngine/ResultPages.h"
#include "Reuse/Window/UserInterface.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"
#include "user_texts.h"

namespace ZRExport {

using namespace ZRDefine;
using ZRPrint::CPageSet;

namespace {

template <class Writer, class Option>
bool WriteCells(CZRReport& report, const CZRExportOption& option, ZRReuse::CTaskMemBuffer& output) {
  // This stays false when the step breaks off before the assignment, so a failed step is never
  // answered as written.
  bool isWritten = false;
  TryStep(report, {"Print\\PrintEngine", "ExportToCell", 0}, [&] {
    // The cast is unchecked, so each case in ExportRun must pair its type with the option class
    // that belongs to it.
    Writer writer(static_cast<const Option&>(option), AverageCharWidthOf(report));
    isWritten = ExportToCell(report, writer, output);
  });
  return isWritten;
}

bool WritePages(CZRReport& report, std::string_view function,
                const std::function<void(const CPageSet&)>& write) {
  const ZRPrint::ResultPages pages(report);
  // Without pages nothing is written, and the caller gets the same answer as for a failed step.
  if (!pages.get()) return false;
  report.SetProgressText(TextId::ExportingReport);  // Making the pages has ended the progress.
  return TryStep(report, {"Print\\PrintEngine", function, 0}, [&] { write(*pages.get()); });
}

}  // namespace

// Without a default, the compiler names each type that has no writer.
bool ExportRun(CZRReport& report, const CZRExportOption& option, ZRReuse::CTaskMemBuffer& output) {
  const ZRReuse::WaitCursor cursor;
  switch (option.ExportType()) {
    case zretXLS: return WriteCells<CE2XLSWriter, CZRE2XLSOption>(report, option, output);
    case zretTXT: return WriteCells<CE2TXTWriter, CZRE2TXTOption>(report, option, output);
    case zretHTM: return WriteCells<CE2HTMWriter, CZRE2HTMOption>(report, option, output);
    case zretRTF: return WriteCells<CE2RTFWriter, CZRE2RTFOption>(report, option, output);
    case zretCSV: return WriteCells<CE2CSVWriter, CZRE2CSVOption>(report, option, output);
    case zretPDF:
      return WritePages(report, "ExportToPDF", [&](const CPageSet& pages) {
        ExportToPDF(pages, report.Title, static_cast<const CZRE2PDFOption&>(option), output);
      });
    case zretIMG:
      return WritePages(report, "ExportToImage", [&](const CPageSet& pages) {
        ExportToImage(pages, static_cast<const CZRE2IMGOption&>(option), output);
      });
  }
  // A value that no case lists ends here and leaves the output untouched.
  return false;
}

}  // namespace ZRExport
