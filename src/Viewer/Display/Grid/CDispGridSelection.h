// The selected cell of the grid. Between all other uses the report's data stand on its row.
#pragma once

#include "Viewer/Display/Grid/CDispRows.h"

namespace ZRDisplay {

class CDispDetailGrid;

class CDispGridSelection {
 public:
  explicit CDispGridSelection(CDispDetailGrid& grid) : grid_(grid) {}

  // The row is -1 while there are no rows, and in a sub-report until the user selects one.
  std::int32_t Row() const { return row_; }
  std::int32_t Column() const { return column_; }

  // The row always comes into view, and the column on request.
  void SelectCell(std::int32_t row, std::int32_t column, bool showsColumn);
  void SelectCellAt(Point point);
  // Moves the selection to the nearest of these rows and of the listed columns, without scrolling
  // and without an event.
  void KeepWithin(RowSpan rows);
  // Answers whether the key has moved the selection. Other keys are left for scrolling.
  bool OnKeyDown(std::int32_t shift, std::int32_t key);

  void UpdateSelCell() const;
  void UpdateSelRow() const;

 private:
  void StepOverHiddenRows(std::int32_t step, std::int32_t lastRow);
  void Invalidate(bool isWholeRow) const;

  CDispDetailGrid& grid_;
  std::int32_t row_ = -1, column_ = 0;
};

}  // namespace ZRDisplay
