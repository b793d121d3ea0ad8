// The base of the detail grid's rows on pages: the column titles, the contents of a record, the
// headers and footers of groups.
//
// A row is drawn once for each group of columns that the pass prints, each below the one before.
#pragma once

#include "Print/Grid/CPrntColumns.h"
#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntSection.h"

namespace ZRPrint {

class CPrntDetailGrid;

class CPrntDetailChildSectionBase : public CPrntSection {
 public:
  CPrntDetailChildSectionBase(CPrntDetailGrid& grid, ZRDefine::CZRSection& definition);

  CPrntDetailGrid& Grid;
  CPrntColumns& Columns;
  const std::int32_t FirstHeight;  // of the definition, before a handler changes it

  // Every pass plans with the same heights.
  void BeginPass();

  // With the grid's top border, when that still has to be drawn.
  std::int32_t GetHeight() const override;
  std::int32_t GetOwnHeight() const { return Height; }  // for one group of columns
  bool IsShown() const { return IsVisible() && Height > 0; }
  // Every occurrence is as high as the definition says.
  bool HasFixedHeight() const { return !HasGrowableContent() && !HasFormatHandler(); }
  // For the record that the data stands on, ahead of placing it. The section stays as it is.
  std::int32_t GetHeightAhead();
  std::int32_t GetDesignHeight() const { return IsVisible() ? DefinitionHeight : 0; }

  bool PrintsGridBorder() const override { return true; }
  GridPens GetGridPens() const override;

  bool IsInGrid() const override { return true; }
  bool NeedsClip() const override { return Columns.IsCutOff(); }
  std::int32_t GetHeightLimit() override;
  std::int32_t GetReservedTop() override;
  std::int32_t GetReservedBottom() override;
  std::int32_t GetCoveredTop() const override;
  std::int32_t GetTopOfCells(std::int32_t x) const override;
  void NewPage() override;
  void Measure() override;
  // The place of a row on the page may give it another height than its content does.
  void FitToPlace();
  void PlaceWhole();  // as it is measured, whatever room there is

 protected:
  void SetHeight(std::int32_t height);
  virtual std::int32_t GetHeightInPlace(std::int32_t measured);
  std::int32_t GetRepeatedHeight() override { return GetReservedTop() + GetReservedBottom(); }
  bool IsFreshOnUsedPage() const override;
  void FitToContentAnew() override;
  void CountBand() override;
  void DrawCells() override;
  virtual std::size_t GetLineCount() const { return Columns.Groups.size(); }
  virtual bool NeedsLineAbove() const;  // what stands there may not reach across it
  virtual void DrawColumns(const ColumnPart& part) = 0;
  // A file of cells takes the band of the part to reach from the left to the right of this.
  virtual HorizontalSpan GetExportSpan(const ColumnPart& part) const;

  // The lines right of a cell and below it, unless a border stands there. A cell that goes on in
  // the next part has none at its right.
  void DrawGridLines(const Rect& cell, std::size_t lastColumn, const ColumnPart& part,
                     bool endsCell = true);

 private:
  void ExportBand(const ColumnPart& part, std::int32_t top);
  void BeginFrame();
  void ExtendRowLine(std::size_t line);

  std::int32_t measuredHeight_ = 0;
  // The grid's top border is part of the row that begins the frame, in its later pieces too.
  std::int32_t borderAbove_ = 0;
  std::int32_t lineStep_ = 0;  // Texts are divided as if each group of columns were so high.
};

}  // namespace ZRPrint
