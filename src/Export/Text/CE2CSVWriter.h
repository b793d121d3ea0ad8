// Writes a line of separated fields for each row. A gap between two cells makes an empty field
// only where it is a column of a grid.
#pragma once

#include "Export/Cells/CE2CellWriter.h"
#include "Export/Text/CEncodedText.h"

namespace ZRExport {

class CE2CSVWriter final : public CE2CellWriter {
 public:
  CE2CSVWriter(const ZRDefine::CZRE2CSVOption& option, std::int32_t averageCharWidth);
  void EndDocument(ZRReuse::CTaskMemBuffer& output) override { output.Assign(file_.Bytes()); }

 private:
  void WriteCell(const CellRecord& cell) override;
  void WriteBlank(std::int32_t first, std::int32_t end, const CellBand*) override;
  void EndRow() override;
  void PageBreak() override { EndRow(); }
  void WriteWithDoubledQuotes(std::u16string_view text);

  const std::u16string delimiter_, quote_;
  CEncodedText file_;
  bool isDelimiterDue_ = false;
};

}  // namespace ZRExport
