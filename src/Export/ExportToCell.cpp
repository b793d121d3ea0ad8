#include "Export/ExportToCell.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "Export/Cells/CzrCellDevice.h"
#include "Print/PrintEngine/CPrintEngine.h"
#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Messages/CZRException.h"
#include "define/Report/CZRReport.h"
#include "user_texts.h"

namespace ZRExport {
namespace {

using namespace ZRDefine;
using ZRPrint::CPrintEngine;

// Writes the pages of a report, and then those of its sub-reports that have asked for sheets of
// their own. Answers nothing when the user has been told of a failure, else whether anything stood
// on the pages.
std::optional<bool> WriteReport(CZRReport& report, CE2CellWriter& writer) {
  DataUse data = report.GenerateData();
  if (!data) return std::nullopt;
  CPrintEngine& engine = CPrintEngine::Of(report);
  ZRPrint::CPageSet pages(report.MirrorMargins);
  if (CzrCellDevice device(pages, writer.Collection); !engine.GenerateCellPages(device, pages)) {
    return std::nullopt;
  }
  // The data are released now to make room for the file, unless sub-reports still need theirs.
  const auto subReports = std::exchange(writer.Collection.SheetReports, {});
  if (subReports.empty()) data.End();
  report.SetProgressText(TextId::ExportingReport);
  bool hasCells = writer.WriteTables({report, pages});
  for (const auto& subReport : subReports) {
    const auto written = WriteReport(*subReport, writer);
    if (!written) return std::nullopt;
    hasCells |= *written;
  }
  return hasCells;
}

}  // namespace

// The average width that a font states may count its ideographs too, so common letters are
// measured.
std::int32_t AverageCharWidthOf(const CZRReport& report) {
  constexpr std::u16string_view kLetters = u"etaoin shrdl";
  const ZRReuse::CMeasureFont font(report.Font->UsingFont());
  const double width = font.MeasureLine(kLetters) / kLetters.size();
  return std::max(static_cast<std::int32_t>(width + 0.5), 1);
}

bool ExportToCell(CZRReport& report, CE2CellWriter& writer, ZRReuse::CTaskMemBuffer& output) {
  const auto hasCells = WriteReport(report, writer);
  if (!hasCells) return false;
  if (*hasCells) writer.EndDocument(output);
  if (output.Bytes().empty()) throw ZRReuse::CZRException(TextId::NothingToExport);
  return true;
}

}  // namespace ZRExport
