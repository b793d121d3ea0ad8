// Writes one web page with a style class for each font. Every section of the report is a table,
// and so is the detail grid. Pictures are JPEG files beside the page. A page that is
// mailed holds them itself.
#pragma once

#include "Export/Cells/CE2CellWriter.h"
#include "Export/Text/CEncodedText.h"

namespace ZRExport {

class CE2HTMWriter final : public CE2CellWriter {
 public:
  // The option lives longer than the writer.
  CE2HTMWriter(const ZRDefine::CZRE2HTMOption& option, std::int32_t averageCharWidth);
  void EndDocument(ZRReuse::CTaskMemBuffer& output) override;

 private:
  void Prepare(const CellPages& pages) override;
  void BeginRow() override;
  void WriteCell(const CellRecord& cell) override;
  void WriteCovered(const CellRecord&) override {}
  void WriteBlank(std::int32_t first, std::int32_t end, const CellBand* band) override;
  void EndRow() override { WriteLine(u"</tr>"); }

  void WriteLine(std::u16string_view text);
  void WriteFontRule(const Font* font);
  void WriteClass(const Font* font);
  bool NeedsNewTable(const CellBand* band) const;
  void OpenTable(const CellBand* band);
  void OpenCell(const Rect& place, OLE_COLOR backColor);
  void WriteSpans(const Rect& place);
  std::u16string AddressOf(const CellPicture& picture) const;
  void WritePicture(const CellRecord& cell, const CellPicture& picture);
  void WriteText(const CellRecord& cell);

  const ZRDefine::CZRE2HTMOption& option_;
  const bool holdsPictures_;  // Who gets the page by mail gets no folder beside it.
  CEncodedText file_{zrtemUTF8};
  ValueTable<const Font*> fonts_;
  const Font* reportFont_ = nullptr;

  std::optional<BandStyle> openTable_;
  // The open table began with this band, on this page.
  const CellBand* bandOfTable_ = nullptr;
  const CellTable* pageOfTable_ = nullptr;
};

}  // namespace ZRExport
