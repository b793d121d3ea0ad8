#include "Export/ExportToCell.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "Export/Cells/CzrCellDevice.h"
#include "Export/Text/CE2CSVWriter.h"
#include "Export/Text/CE2HTMWriter.h"
#include "Export/Text/CE2RTFWriter.h"
#include "Export/Text/CE2TXTWriter.h"
#include "Export/Workbook/CE2XLSWriter.h"
#include "Print/PrintEngine/CPrintEngine.h"
#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Messages/CZRException.h"
#include "define/Report/CZRReport.h"

namespace ZRExport {
namespace {

using namespace ZRDefine;
using ZRPrint::CPrintEngine;

constexpr std::uint32_t kNothingToExport = 26055, kExportingData = 26073;

// The average width that a font states may count its ideographs too, so common letters are
// measured.
std::int32_t AverageCharWidthOf(const Font* font) {
  constexpr std::u16string_view kLetters = u"etaoin shrdl";
  const double width = ZRReuse::CMeasureFont(font).MeasureLine(kLetters) / kLetters.size();
  return std::max(static_cast<std::int32_t>(width + 0.5), 1);
}

std::unique_ptr<CE2CellWriter> CreateCellWriter(const CZRE2CellOption& option,
                                                std::int32_t charWidth) {
  switch (option.ExportType()) {
    case zretXLS:
      return std::make_unique<CE2XLSWriter>(static_cast<const CZRE2XLSOption&>(option), charWidth);
    case zretTXT:
      return std::make_unique<CE2TXTWriter>(static_cast<const CZRE2TXTOption&>(option), charWidth);
    case zretHTM:
      return std::make_unique<CE2HTMWriter>(static_cast<const CZRE2HTMOption&>(option), charWidth);
    case zretRTF:
      return std::make_unique<CE2RTFWriter>(static_cast<const CZRE2RTFOption&>(option), charWidth);
    default:
      return std::make_unique<CE2CSVWriter>(static_cast<const CZRE2CSVOption&>(option), charWidth);
  }
}

// A unique_ptr with this deleter releases the report's data when its scope ends.
struct DataRelease {
  void operator()(CZRReport* report) const { report->DestroyData(); }
};

// Writes the pages of a report, and then those of its sub-reports that have asked for sheets of
// their own. Answers nothing when the user has been told of a failure, else whether anything stood
// on the pages.
std::optional<bool> WriteReport(CZRReport& report, CE2CellWriter& writer) {
  if (!report.GenerateData()) return std::nullopt;
  std::unique_ptr<CZRReport, DataRelease> data(&report);
  CPrintEngine& engine = CPrintEngine::Of(report);
  ZRPrint::CPageSet pages(report.MirrorMargins);
  if (CzrCellDevice device(pages, writer.Collection); !engine.GenerateCellPages(device, pages)) {
    return std::nullopt;
  }
  // The data are released now to make room for the file, unless sub-reports still need theirs.
  const auto subReports = std::exchange(writer.Collection.SheetReports, {});
  if (subReports.empty()) data.reset();
  report.SetProgressText(kExportingData);
  bool hasCells = writer.WriteTables({report, pages});
  for (const auto& subReport : subReports) {
    const auto written = WriteReport(*subReport, writer);
    if (!written) return std::nullopt;
    hasCells |= *written;
  }
  return hasCells;
}

}  // namespace

bool ExportToCell(CZRReport& report, const CZRE2CellOption& option,
                  ZRReuse::CTaskMemBuffer& output) {
  const auto writer = CreateCellWriter(option, AverageCharWidthOf(report.Font->UsingFont()));
  const auto hasCells = WriteReport(report, *writer);
  if (!hasCells) return false;
  if (*hasCells) writer->EndDocument(output);
  if (output.Bytes().empty()) throw ZRReuse::CZRException(kNothingToExport);
  return true;
}

}  // namespace ZRExport
