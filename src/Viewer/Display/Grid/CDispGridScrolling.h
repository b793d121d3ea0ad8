// The grid's two scroll bars. It scrolls by whole rows and columns: the positions count the rows of
// the page above the view, and the columns that are scrolled out behind the fixed ones.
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

  bool AwaitsBatches() const;
  bool IsCutOff(std::int32_t row) const;
  bool RowsOverflow();
  std::int32_t RoomForRows() const;
  void UpdateHorzScrollBar();
  void UpdateVertScrollBar();
  void ScrollRows(std::int32_t delta);

  CDispDetailGrid& grid_;
  bool showsHorizontal_ = false, showsVertical_ = false;
  // This is set during EnsureRowVisible, whose scrolling the selection must not follow.
  bool isRevealing_ = false;
};

}  // namespace ZRDisplay
