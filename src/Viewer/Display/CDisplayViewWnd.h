// The window in which the display tree is painted. It owns the tree, hands the mouse to it, and
// scrolls a report that has no detail grid, or one whose grid would else have no room.
#pragma once

#include "Viewer/CScrollingWindow.h"
#include "Viewer/Display/CDisplayTooltip.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

class CDisplayViewerWnd;

class CDisplayViewWnd final : public ZRViewer::CScrollingWindow, private DisplayHost {
 public:
  explicit CDisplayViewWnd(CDisplayViewerWnd& frame) : frame_(frame) {}
  ~CDisplayViewWnd() override { Reset(); }

  // Call these five only within the frame's work (CDisplayViewerWnd::DoWork).
  CDisplayHelper& CreateHelper(ZRDefine::CZRReport& report);
  void BuildTree();
  // Ends the tree and its use of the report's data.
  void Reset();
  void Layout();
  // Another viewer of the same report may have given it other rows, which the grids then take.
  void TakeChangedRows();

  // These are null while the control is stopped.
  CDisplayHelper* Helper() const { return helper_.get(); }
  CDispReport* Root() const { return helper_ ? helper_->Root() : nullptr; }
  CDispDetailGrid* Grid() const { return helper_ ? helper_->Grid() : nullptr; }
  CDispDetailGrid* ActiveGrid() const { return activeGrid_; }

  // Gives what the wheel or a key in that direction is to scroll: the active grid while all of it
  // is in view and it has more to show, and else the view. Their positions count in their own ways.
  CDispDetailGrid* GridToScroll(ZRViewer::Axis axis, bool isForward) const;

  void OnFrameFocus(bool hasFocus);
  void OnScroll(ZRReuse::Axis axis, ZRReuse::ScrollCode code, std::int32_t position) override;

 private:
  const DisplaySettings& Settings() const override;
  ZRReuse::ViewWindow& ViewWindow() const override { return Window(); }
  bool HasBorder() const override;
  void LayoutView() override { Layout(); }
  void ScrollIntoView(const Rect& place) override;
  void AddGrid(CDispDetailGrid& grid) override { grids_.push_back(&grid); }
  void RemoveGrid(CDispDetailGrid& grid) override;
  void SetActiveGrid(CDispDetailGrid* grid) override;
  bool HasFocus(const CDispDetailGrid& grid) const override;
  bool TryWork(const std::function<void()>& work) override;
  void StartDragTimer() override;
  bool HasMoreBatches() const override;
  void DoBatchFetchRecord() override;
  void NotifyStatusChange() override;
  void NotifyColumnLayoutChange() override;
  void NotifySelectionCellChange(std::int32_t oldRow, std::int32_t oldColumn) override;

  void LayoutTree();
  // Gives the part of the client area in which the report scrolls.
  Rect GetScrolledArea() const;
  // Tells how far the view must scroll that way until as much as possible of the active grid shows.
  std::int32_t DistanceToGrid(bool isForward) const;
  void OnClientSize() override;
  void OnPaintClient(platform::DeviceContext& context, const Rect& exposed) override;
  void DrawTree(platform::DeviceContext& context);
  std::int32_t GetLineStep(ZRReuse::Axis axis) override;
  std::int64_t LimitStep(ZRReuse::Axis axis, std::int64_t delta) override;
  void OnScrolled(ZRReuse::Axis axis, std::int32_t delta) override;
  void ApplyScrollPos();

  void OnMouseDown(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseDblClk(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseUp(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseMove(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseLeave() override { tooltip_.Hide(); }
  ZRReuse::Cursor OnSetCursor(Point point) override;
  void OnTimer(std::int32_t id) override;
  CDispDetailGrid* GridAt(Point point) const;
  void Hover(Point point);

  enum Timer : std::int32_t { kHoverTimer = 1, kDragTimer, kRepaintTimer };

  CDisplayViewerWnd& frame_;
  std::vector<CDispDetailGrid*> grids_;
  CDispDetailGrid* activeGrid_ = nullptr;
  std::unique_ptr<CDisplayHelper> helper_;
  CDisplayTooltip tooltip_{*this, kHoverTimer};
  std::int32_t paintCounter_ = 0;
  // This is set while the left button, which went down in the active grid, is held.
  bool isPressed_ = false;
  bool hasFailedToDraw_ = false;
  bool isLayingOut_ = false;
};

}  // namespace ZRDisplay
