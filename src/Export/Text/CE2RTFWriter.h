// Writes a document for word processors, in which each page of the report is a table.
//
// A row of RTF first defines all of its cells and then gives their contents, so both are collected
// side by side until the row ends.
#pragma once

#include "Export/Cells/CE2CellWriter.h"
#include "Export/Text/CRTFDocument.h"

namespace ZRExport {

class CE2RTFWriter final : public CE2CellWriter {
 public:
  CE2RTFWriter(const ZRDefine::CZRE2RTFOption& option, std::int32_t averageCharWidth);
  void EndDocument(ZRReuse::CTaskMemBuffer& output) override;

 private:
  // A style becomes these control words of RTF.
  struct StyleWords {
    std::string definition;  // These stand in the definition of the cell.
    std::string character;   // These stand before its text.
  };

  void Prepare(const CellPages& pages) override;
  // Some readers ignore the break unless a paragraph stands between it and the next table.
  void PageBreak() override { rows_ += "\\pard\\fs2\\sect\\pard\\par\n"; }
  void WriteCell(const CellRecord& cell) override;
  void WriteCovered(const CellRecord& cell) override;
  void WriteBlank(std::int32_t first, std::int32_t end, const CellBand* band) override;
  void EndRow() override;

  void SetPage(const CellPages& pages);
  std::int32_t HeightOfFirst(ZRSectionType type) const;
  std::string ShadingWords(OLE_COLOR color);
  std::string FrameWords(const CellFrame& frame);
  StyleWords WordsOf(const CellStyle& style);
  const StyleWords& WordsOf(const CellRecord& cell);

  void FillUpTo(std::int32_t column);
  void EndDefinition(std::int32_t column);
  void WritePicture(const CellPicture& picture, std::int32_t cellWidth);

  CRTFDocument document_;
  std::vector<StyleWords> styles_;  // Each stands at the index of its style.
  std::string rows_, definitions_, contents_;
  std::int32_t writtenColumns_ = 0;  // The cells of the present row have taken so many.
};

}  // namespace ZRExport
