#include "Export/ExportToCell.h"

#include "Export/Cells/CzrCellDevice.h"
#include "Export/Text/CE2CSVWriter.h"
#include "Export/Text/CE2HTMWriter.h"
#include "Export/Text/CE2RTFWriter.h"
#include "Export/Text/CE2TXTWriter.h"
#include "Export/Workbook/CE2XLSWriter.h"
#include "Print/PrintEngine/CPrintEngine.h"
#include "Reuse/Utility/CZRException.h"
#include "define/Report/CZRReport.h"

namespace ZRExport {
namespace {

using namespace ZRDefine;
using ZRPrint::CPrintEngine;

constexpr std::uint32_t kNothingToExport = 26055, kExportingData = 26073;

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

// The data is gone again before the file is written, which then has its memory.
bool GenerateCellPages(CZRReport& report, CE2CellWriter& writer, ZRPrint::CPageSet& pages) {
  if (!report.GenerateData()) return false;
  const struct Data {
    CZRReport& report;
    ~Data() { report.DestroyData(); }
  } data{report};
  CzrCellDevice device(pages, writer.Collection);
  return CPrintEngine::Of(report).GenerateCellPages(device, pages);
}

}  // namespace

bool ExportToCell(CZRReport& report, const CZRE2CellOption& option,
                  ZRReuse::CTaskMemBuffer& output) {
  const CPrintEngine& engine = CPrintEngine::Of(report);
  const auto writer = CreateCellWriter(option, engine.GetAverageCharWidth());
  {
    ZRPrint::CPageSet pages(report.MirrorMargins);
    if (!GenerateCellPages(report, *writer, pages)) return false;
    report.SetProgressText(kExportingData);
    if (!writer->WriteTables({report, pages, engine.GetAverageCharWidth()})) {
      throw ZRReuse::CZRException(kNothingToExport);
    }
  }
  writer->EndDocument(output);
  if (output.Bytes().empty()) throw ZRReuse::CZRException(kNothingToExport);
  return true;
}

}  // namespace ZRExport
