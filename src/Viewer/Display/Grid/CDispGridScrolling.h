// The grid's two scroll bars. It scrolls by whole rows and columns: the positions count the rows of
// the page above the view, and the columns that are scrolled out behind the fixed ones.
//
// A row that is higher than the view is gone through step by step before the next one. The report's
// headers and footers follow the columns where they are wider than the view. When the last column
// shows and they still go on, some further positions move them alone. The same positions go through
// a last column that is wider than the view, unless fixed columns stand before it.
#pragma once

#include "Viewer/CZRScrollImpl.h"

namespace ZRDisplay {

class CDispDetailGrid;

class CDispGridScrolling final : public ZRViewer::CZRScrollImpl {
 public:
  using Axis = ZRReuse::Axis;

  explicit CDispGridScrolling(CDispDetailGrid& grid);

  // Gives the room that the bar of that direction takes from the grid, which is 0 while it is
  // hidden.
  std::int32_t BarRoom(Axis axis) const;
  // Decides on the horizontal bar before the rows are divided into pages, because adaptive pages
  // depend on the room that it leaves.
  void ChooseHorizontalBar();
  void UpdateScrollBars();
  void PlaceScrollBars();

  std::int32_t ScrolledOutColumns() const;
  // Gives how much of a last column that is too wide has gone out to the left.
  std::int32_t HiddenPartOfLastColumn() const;
  // Tells how far a section has moved to the left that is so much wider than the view.
  std::int32_t SectionShift(std::int32_t overflow) const;
  // Takes the largest of those widths, and answers whether it is the same as before.
  bool SetSectionOverflow(std::int32_t overflow);

  // The first row in view may begin above it. Gives how much of that row is hidden there.
  std::int32_t HiddenPartOf(std::int32_t firstRow);
  // Goes on within that row when it is the first in view and higher than the view. Answers false
  // when there is nothing more of it in that direction.
  bool ScrollWithinRow(std::int32_t row, bool isForward);
  void GoToTop();
  // Tells whether there is more to see in that direction.
  bool CanScrollOn(Axis axis, bool isForward) const {
    return CanScroll(axis, isForward) || (axis == Axis::Vertical && HasMoreOfFirstRow(isForward));
  }

  // This turns to the row's page too.
  void EnsureRowVisible(std::int32_t row);
  void EnsureColumnVisible(std::int32_t column);

  // The bars, the wheel and the keys arrive here. Unlike all else in the grid, this is called from
  // outside the host's work, so the grid may be gone afterwards.
  void OnScroll(Axis axis, ZRReuse::ScrollCode code, std::int32_t position) override;

 private:
  std::int32_t GetLineStep(Axis) override { return 1; }
  std::int32_t GetPageStep(Axis axis, bool isForward) override;
  void OnScrolled(Axis axis, std::int32_t delta) override;

  bool HasMoreOfFirstRow(bool isForward) const;
  void ShowPartOfFirstRow(std::int32_t hidden);
  bool ScrollWithinFirstRow(ZRReuse::ScrollCode code, std::int32_t position);
  void ShowVerticalPosition();
  bool AwaitsBatches() const;
  bool IsCutOff(std::int32_t row) const;
  bool RowsOverflow();
  std::int32_t RoomForRows() const;
  void UpdateHorzScrollBar();
  void UpdateVertScrollBar();
  void ScrollRows(std::int32_t delta);

  CDispDetailGrid& grid_;
  bool showsHorizontal_ = false, showsVertical_ = false;
  std::int32_t sectionOverflow_ = 0, columnOverflow_ = 0, furtherPositions_ = 0;
  // These count pixels of the first row above the view: now, and after a move to another row. Any
  // number that is too large stands for the row's end.
  std::int32_t hiddenPart_ = 0, hiddenOnArrival_ = 0;
  bool isLastRowCut_ = false;
  // This is set during EnsureRowVisible, whose scrolling the selection must not follow.
  bool isRevealing_ = false;
};

}  // namespace ZRDisplay
