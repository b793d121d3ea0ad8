// Moves the run between the page columns of the detail grid, and remembers where they begin and how
// far down they reach on the present page. A grid without page columns has one.
//
// Only this class changes which page column is the current one, and the run's bands always lie in
// that one.
#pragma once

#include "Print/Grid/Columns/CPrntColumns.h"

namespace ZRPrint {

class CPageColumnCursor {
 public:
  explicit CPageColumnCursor(CPrntColumns& columns)
      : run_(columns.Run), columns_(columns), pages_(columns.PageColumns) {}

  // Goes to the first page column. All of them begin at the present height.
  void BeginPage();
  // Goes sideways to a page column, and stays at the same height.
  void Select(std::int32_t column);
  // Goes to the top of the next page column.
  void Advance();
  // Lets the further page columns begin lower, below something that stands above all of them.
  void SetTop(std::int32_t top) { top_ = top; }
  // Gives the run's bands the whole width again, for what does not belong to the grid.
  void UseWholePage();

  // Notes that a page column reaches down to there.
  void NoteBottom(std::int32_t bottom) { lowestBottom_ = std::max(lowestBottom_, bottom); }
  // Answers how much further down than the present place the longest page column reaches.
  std::int32_t GetHeightBelow() const { return std::max(lowestBottom_ - run_.GetY(), 0); }
  void MoveBelowAll() { run_.MoveBelow(lowestBottom_); }

  // These two act only where each instance of a group has page columns of its own. Such columns
  // begin anew below every header and footer, and lines stand between them.
  void BeginInstanceColumns();
  // Draws those lines down to the present height, from which the columns then go on.
  void DrawSeparators();

 private:
  CPageRun& run_;
  CPrntColumns& columns_;
  CPageColumns& pages_;
  std::int32_t top_ = 0, lowestBottom_ = 0;
  std::int32_t separatorsTop_ = 0;
};

}  // namespace ZRPrint
