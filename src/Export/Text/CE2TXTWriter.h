// Writes a line for each row, with the texts aligned by blanks as a font of fixed width shows
// them. At least one blank parts two texts.
#pragma once

#include "Export/Cells/CE2CellWriter.h"
#include "Export/Text/CEncodedText.h"

namespace ZRExport {

class CE2TXTWriter final : public CE2CellWriter {
 public:
  CE2TXTWriter(const ZRDefine::CZRE2TXTOption& option, std::int32_t averageCharWidth);
  void EndDocument(ZRReuse::CTaskMemBuffer& output) override { output.Assign(file_.Bytes()); }

 private:
  void Prepare(const CellPages& pages) override;
  void WriteCell(const CellRecord& cell) override;
  void WriteBlank(std::int32_t, std::int32_t, const CellBand*) override {}
  void EndRow() override;
  void PageBreak() override { EndRow(); }
  void WriteBlanks(std::int32_t count);

  const std::int32_t charWidth_;
  const bool usesTabs_;
  CEncodedText file_;
  std::vector<std::int32_t> starts_;  // Each column begins at this place of the line.
  std::int32_t position_ = 0;         // The line has so many places so far.
};

}  // namespace ZRExport
