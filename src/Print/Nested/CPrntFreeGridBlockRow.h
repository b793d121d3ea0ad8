// A block is one section of a free grid's nested run. It is one row, or several rows that joined
// cells hold together.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntSectionRoot.h"
#include "define/FreeGrid/FreeGridLayout.h"

namespace ZRPrint {

class FreeGridBody;

class CPrntFreeGridCell final : public CPrntCellRoot {
 public:
  CPrntFreeGridCell(CPrntSectionRoot& block, const ZRDefine::JoinedCell& joined);
  const ZRDefine::JoinedCell Joined;
  bool CoversSeveralRows() const override { return Joined.EndRow - Joined.Row > 1; }
  const CBorderData* GetCustomBorder() const override;
};

class CPrntFreeGridBlockRow final : public CPrntSectionRoot {
 public:
  // The cells are all that begin in the block's rows, row by row.
  CPrntFreeGridBlockRow(FreeGridBody& body, std::span<const ZRDefine::JoinedCell> cells,
                        std::int32_t endRow, bool isTitle);

  // Answers how much room the block needs to begin on a page, before it has grown.
  std::int32_t GetLeastHeight() const { return KeepTogether ? DefinitionHeight : 1; }

  bool IsVisible() const override { return DefinitionHeight > 0; }
  std::int32_t GetMeasureKey() const override { return isTitle_ ? -Run.GetPagesInPass() : 0; }
  bool IsPageRepeated() const override { return isTitle_; }
  bool NeedsClip() const override { return false; }  // Each cell clips its own controls.
  GridPens GetGridPens() const override;
  void LayoutCells() override;
  std::int32_t GetHeightLimit() override;
  std::int32_t GetReservedTop() override;

 protected:
  void RunFormatScript() override {}
  std::int32_t GetDefinitionHeight() const override { return designTops_.back(); }
  void FitToContent() override;
  const Font* GetFont() const override;
  void DrawCells() override;
  std::int32_t GetRepeatedHeight() override { return GetReservedTop(); }

 private:
  Rect GetCellRect(const CPrntFreeGridCell& cell, std::int32_t height) const;
  std::int32_t GetWidthChange(const CPrntFreeGridCell& cell) const;
  std::int32_t GetSpan(const std::vector<std::int32_t>& tops, const CPrntFreeGridCell& cell) const;
  void DrawLines(const CPrntFreeGridCell& cell);

  FreeGridBody& body_;
  const std::int32_t firstRow_;
  const bool isTitle_;
  std::vector<std::unique_ptr<CPrntFreeGridCell>> cells_;
  // Each has the tops of the rows within the block, and then the bottom of the last one.
  std::vector<std::int32_t> designTops_, tops_;
};

}  // namespace ZRPrint
