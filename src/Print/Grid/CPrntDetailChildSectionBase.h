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

  // With the grid's top border, when that still has to be drawn.
  std::int32_t GetHeight() const override;
  bool IsShown() const { return IsVisible() && Height > 0; }
  // Every occurrence is as high as the definition says.
  bool HasFixedHeight() const { return !HasGrowableContent() && !HasFormatHandler(); }
  // For the record that the data stands on, ahead of placing it.
  virtual std::int32_t GetHeightAhead();
  std::int32_t GetDesignHeight() const { return IsVisible() ? GetDefinitionHeight() : 0; }

  virtual bool PrintsGridBorder() const { return true; }

  bool IsInGrid() const override { return true; }
  std::int32_t GetReservedTop() override;
  std::int32_t GetReservedBottom() override;
  void NewPage() override;
  void Measure() override;
  void MeasureAnew() { FitToDefinition(), Measure(); }  // after a break

 protected:
  void SetHeight(std::int32_t height);
  std::int32_t GetRepeatedHeight() override { return GetReservedTop() + GetReservedBottom(); }
  void CountBand() override;
  void DrawCells() override;
  virtual std::size_t GetLineCount() const { return Columns.Groups.size(); }
  virtual void DrawColumns(const ColumnPart& part) = 0;

  // The lines right of a cell and below it, unless a border stands there. A cell that goes on in
  // the next part has none at its right.
  void DrawGridLines(const Rect& cell, std::size_t lastColumn, const ColumnPart& part,
                     bool endsCell = true);

 private:
  void ExtendRowLine(std::size_t line);
};

}  // namespace ZRPrint
