// What the display tree asks of the control that shows it.
#pragma once

#include <functional>

#include "Reuse/Window/ViewWindow.h"
#include "Viewer/Display/DisplaySettings.h"

namespace ZRDisplay {

class CDispDetailGrid;

class DisplayHost {
 public:
  virtual const DisplaySettings& Settings() const = 0;
  // The tree is painted in this window.
  virtual ZRReuse::ViewWindow& ViewWindow() const = 0;
  virtual bool HasBorder() const = 0;
  // Lays out all that the view shows, for a part of the tree has changed its size.
  virtual void LayoutView() = 0;
  // Scrolls the view, where it scrolls, until that place shows. The grids have scrolled already.
  virtual void ScrollIntoView(const platform::Rect& place) = 0;

  // A grid is added when it is built, the report's own first. Keys go to the active one.
  virtual void AddGrid(CDispDetailGrid& grid) = 0;
  virtual void RemoveGrid(CDispDetailGrid& grid) = 0;
  virtual void SetActiveGrid(CDispDetailGrid* grid) = 0;
  virtual bool HasFocus(const CDispDetailGrid& grid) const = 0;

  // Runs the work and answers true, unless the tree is in use (CWorkQueue.h). Handlers may have
  // destroyed the tree by the time this returns.
  virtual bool TryWork(const std::function<void()>& work) = 0;
  // The active grid's mouse state hears when half a second has passed.
  virtual void StartDragTimer() = 0;

  virtual bool HasMoreBatches() const = 0;
  // The report's grid has its new rows when this returns.
  virtual void DoBatchFetchRecord() = 0;

  // The control raises these events when the present work is over.
  virtual void NotifyStatusChange() = 0;
  virtual void NotifyColumnLayoutChange() = 0;
  virtual void NotifySelectionCellChange(std::int32_t oldRow, std::int32_t oldColumn) = 0;

 protected:
  ~DisplayHost() = default;
};

}  // namespace ZRDisplay
