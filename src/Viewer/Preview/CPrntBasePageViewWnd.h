// A window that shows the preview's pages as its present view-mode state arranges them. The main
// view and the thumbnails derive from it.
#pragma once

#include "Viewer/CScrollingWindow.h"
#include "Viewer/Preview/CViewModeState.h"

namespace ZRPrint {

class CPrintViewerWnd;

class CPrntBasePageViewWnd : public ZRViewer::CScrollingWindow {
 public:
  const CShownPages& Pages() const;
  CViewModeState& State() const { return *state_; }
  virtual bool IsThumbnailView() const { return false; }

  // The current page is 0 before the first pages arrive.
  std::int32_t GetCurPage() const { return curPage_; }
  // A number beyond the pages stands for the nearest page. Without a window the call does nothing.
  void SetCurPage(std::int32_t page, bool scrolls = true);

  // The frame hands its keys to the view that was clicked last.
  void OnKeyDown(std::int32_t shift, std::int32_t key) override;

 protected:
  explicit CPrntBasePageViewWnd(CPrintViewerWnd& frame) : frame_(frame) {}

  // The first of these runs before the view scrolls to a new current page, and the second
  // afterwards.
  virtual void OnCurPageStored() {}
  virtual void OnCurPageChanged() = 0;
  virtual void PaintOverPage(platform::DeviceContext& context, std::int32_t page) = 0;

  // Makes the page at that point the current one, in the way of the view mode.
  void ChoosePageAt(Point point);
  // Goes to the top of new pages, without calling OnCurPageChanged.
  void ShowFirstPage();
  void UpdateScrollBars();

  void OnClientSize() override { UpdateScrollBars(); }
  void OnScrolled(Axis axis, std::int32_t delta) override { state_->OnScrolled(axis, delta); }

  CPrintViewerWnd& frame_;
  CMultiPageViewModeState multiPage_{*this};
  CViewModeState* state_ = &multiPage_;

 private:
  std::int32_t GetLineStep(Axis axis) final { return state_->GetScrollMetrics(axis).line; }
  void OnPaintClient(platform::DeviceContext& context, const Rect& exposed) final;
  void InvalidateCurPage();

  std::int32_t curPage_ = 0;
};

}  // namespace ZRPrint
