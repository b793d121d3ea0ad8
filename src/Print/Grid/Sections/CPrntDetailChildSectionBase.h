// The base of the detail grid's rows on pages: the column titles, the contents of a record, the
// headers and footers of groups.
//
// A wrapped row is drawn once for each tier (see CPrntColumns.h). Height is that of one tier.
#pragma once

#include "Print/Grid/Columns/CPrntColumns.h"
#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntSection.h"

namespace ZRPrint {

class CPrntDetailGrid;

class CPrntDetailChildSectionBase : public CPrntSection {
 public:
  CPrntDetailChildSectionBase(CPrntDetailGrid& grid, ZRDefine::CZRSection& definition);

  CPrntDetailGrid& Grid;
  CPrntColumns& Columns;
  // The definition was like this before any handler changed it.
  const bool IsVisibleAtFirst;
  std::int32_t FirstHeight;

  // Returns to the first height, so that every pass plans with the same.
  void BeginPass();

  // This is the height of all tiers, with the grid's top border if the section would begin a frame.
  std::int32_t GetHeight() const override;
  std::int32_t GetTierCount() const override { return Columns.GetTierCount(); }
  std::int32_t GetTierHeight() const { return Height; }
  bool IsShown() const { return IsVisible() && Height > 0; }
  // Tells whether occurrences differ in the height that their contents need.
  virtual bool HasHeightOfContent() const { return HasGrowableContent(); }
  // Tells whether a handler has given the last occurrence another height than was designed.
  bool HasHeightOfHandler() const { return DefinitionHeight != FirstHeight; }
  // Answers whether every occurrence is as high as the definition says.
  bool HasFixedHeight() const { return !HasHeightOfContent() && !HasFormatHandler(); }
  // Measuring runs handlers and sub-reports, and these may count or remember for what they ran. So
  // nobody who only plans ahead measures a section that has any.
  bool NoticesMeasuring() const { return HasFormatHandler() || HasSubReport(); }
  using CPrntSection::DependsOnPosition;
  // Measures all tiers for the record that the data stands on. The section stays as it is.
  std::int32_t GetHeightAhead();
  // Tells whether pages keep room for the section.
  virtual bool TakesRoom() const { return IsVisible(); }
  // Answers the designed height of all tiers, or 0 for a section that takes no room.
  std::int32_t GetDesignHeight() const {
    return TakesRoom() ? DefinitionHeight * GetTierCount() : 0;
  }

  bool PrintsGridBorder() const override { return true; }
  GridPens GetGridPens() const override;

  bool IsInGrid() const override { return true; }
  bool NeedsClip() const override { return Columns.IsCutOff(); }
  std::int32_t GetHeightLimit() override;
  std::int32_t GetReservedTop() override;
  std::int32_t GetReservedBottom() override;
  std::int32_t GetCoveredTop() const override;
  std::int32_t GetTopOfCells(std::int32_t x) const override;
  std::int32_t GetEndAboveRepeated(std::int32_t top, std::int32_t end) override;
  std::int32_t GetPlace() const override;
  void NewPage() override;
  void Measure() override;
  // The place of a row on the page may give it another height than its content does.
  void FitToPlace();
  // Places the section in one piece with the height that it has, whatever room there is.
  void PlaceWhole();
  // The section's cells show something beside several rows until the end of the scope. It is
  // divided at these heights, which count from the top of the first row.
  class BesideRows {
   public:
    BesideRows(CPrntDetailChildSectionBase& section, std::vector<std::int32_t> ends)
        : border_(section.borderAbove_, 0), pieces_(section.Divider, std::move(ends)) {}

   private:
    const ZRReuse::ScopedValue<std::int32_t> border_;
    const CSectionDivider::Beside pieces_;
  };

 protected:
  void RunFormatScript() override;
  void SetHeight(std::int32_t height);
  virtual bool HasSubReport() const { return FindSubReport() != nullptr; }
  virtual std::int32_t GetHeightInPlace(std::int32_t measured);
  // Answers what height the contents need, once the section has its measured height.
  virtual std::int32_t GetLeastHeight(std::int32_t measured) { return measured; }
  std::int32_t GetRepeatedHeight() override { return GetReservedTop() + GetReservedBottom(); }
  bool IsFreshOnUsedPage() const override;
  bool StandsWithTitle() const override;
  void FitToContentAnew() override;
  void BeginPieces() override;
  std::int32_t GetHeightBeside() override;
  bool OutputBeside(const Piece& piece) override;
  void CountBand() override;
  void DrawCells() override;
  void DrawTiers();  // It draws all of the section but the beginning of the frame.
  // A row draws a line above itself where the line below the row before may not reach across it.
  virtual bool NeedsLineAbove() const;
  virtual void DrawColumns(const ColumnPart& part) = 0;
  // Answers how far the part's band reaches to the left and to the right in a file of cells.
  virtual HorizontalSpan GetExportSpan(const ColumnPart& part) const;

  // Draws the lines right of a cell and below it, unless a border stands there. A cell that goes on
  // in the next part has none at its right.
  void DrawGridLines(const Rect& cell, std::size_t lastColumn, const ColumnPart& part,
                     bool endsCell = true);

 private:
  std::int32_t GetBorderAbove() const;
  bool IsFixed(std::int32_t x) const;  // Each tier shows the column that stands there.
  void ExportBand(const ColumnPart& part, std::int32_t top);
  void BeginFrame();
  void ExtendRowLine(std::int32_t tier);

  std::int32_t measuredHeight_ = 0;
  // The grid's top border is part of the row that begins the frame, in its later pieces too.
  std::int32_t borderAbove_ = 0;
  std::int32_t tierHeight_ = 0;  // Texts are divided as if each tier were so high.
  std::int32_t drawnTier_ = 0;
};

}  // namespace ZRPrint
