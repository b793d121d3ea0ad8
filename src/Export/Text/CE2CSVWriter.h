// Writes a line of separated fields for each row. Every column of a grid has a field of its own, so
// that values stand under their titles; a cell that covers several is followed by empty ones.
#pragma once

#include "Export/Cells/CE2CellWriter.h"
#include "Export/Text/CEncodedText.h"

namespace ZRExport {

class CE2CSVWriter final : public CE2CellWriter {
 public:
  CE2CSVWriter(const ZRDefine::CZRE2CSVOption& option, std::int32_t averageCharWidth);
  void EndDocument(ZRReuse::CTaskMemBuffer& output) override { output.Assign(file_.Bytes()); }

 private:
  void Prepare(const CellPages&) override;
  void WriteCell(const CellRecord& cell) override;
  void WriteBlank(std::int32_t first, std::int32_t end, const CellBand*) override;
  void EndRow() override;
  void PageBreak() override { EndRow(); }
  void GoTo(std::int32_t field);  // It does nothing when the line has got so far already.
  void WriteWithDoubledQuotes(std::u16string_view text);

  const std::u16string delimiter_, quote_;
  CEncodedText file_;
  std::vector<std::int32_t> fieldOf_;  // Each column of the file belongs to this field, from 0.
  // Several cells may stand over one column of a grid. All but the first push the line on.
  std::int32_t field_ = 0;
  bool isFieldTaken_ = false;
};

}  // namespace ZRExport
