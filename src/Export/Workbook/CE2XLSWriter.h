// Writes a workbook, in the binary form or in XML. Each report whose tables are written begins a
// sheet, and goes on in further ones when that is full.
#pragma once

#include "Export/Cells/CE2CellWriter.h"
#include "Export/Workbook/CCellFormats.h"
#include "Export/Workbook/CSheetFiller.h"

namespace ZRExport {

class CE2XLSWriter final : public CE2CellWriter {
 public:
  // The option lives longer than the writer.
  CE2XLSWriter(const ZRDefine::CZRE2XLSOption& option, std::int32_t averageCharWidth);
  void EndDocument(ZRReuse::CTaskMemBuffer& output) override;

 private:
  void Prepare(const CellPages& pages) override;
  void PageBreak() override;
  void BeginRow() override;
  void WriteCell(const CellRecord& cell) override;
  void WriteCovered(const CellRecord& cell) override { filler_->Add(StretchOf(cell)); }
  void WriteBlank(std::int32_t first, std::int32_t end, const CellBand* band) override;
  void EndRow() override;

  void SetPage(const ZRDefine::CZRReport& report);
  std::int32_t Expanded(std::int32_t height) const {
    return expandsRows_ ? height * 5 / 4 : height;
  }
  CSheetFiller::Stretch StretchOf(const CellRecord& cell);
  bool IsSheetFull() const;
  void EndSheet();

  const ZRDefine::CZRE2XLSOption& option_;
  const bool isXml_, expandsRows_;
  const std::int32_t newSheetRows_;
  CXlsBook book_;
  CCellFormats formats_{Collection.Styles, book_};

  // These three belong to the report whose tables are being written.
  std::u16string title_;
  SheetSetup setup_;
  bool hasSheet_ = false;

  std::optional<CSheetFiller> filler_;  // Without one, the next row begins a sheet.
  std::int32_t rowsInSheet_ = 0;        // A row that was split counts as one here.
};

}  // namespace ZRExport
