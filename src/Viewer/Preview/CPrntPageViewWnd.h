// The preview's main view. It adds the zoom, the three view modes, selecting and editing to the
// base view, and tells the host what the mouse does.
//
// The setters store their values without a window too. With one they tell the frame, whose events
// may bring other pages or end the window before the setter returns.
#pragma once

#include "Viewer/Preview/CPrntBasePageViewWnd.h"
#include "Viewer/Preview/CPrntQuickEditor.h"
#include "Viewer/Preview/CPrntTextSelection.h"

namespace ZRPrint {

inline constexpr std::int32_t kLeastZoom = 10, kMostZoom = 800;
inline constexpr std::int32_t kMostColPages = 20, kMostRowPages = 16;

// These stand in the order of the zoom box's first choices.
enum class ZoomFit { Page, Width, Height };

class CPrntPageViewWnd final : public CPrntBasePageViewWnd {
 public:
  explicit CPrntPageViewWnd(CPrintViewerWnd& frame);

  // The frame calls the first before it replaces its pages, and the second afterwards.
  void ForgetPages();
  void ResetPages();

  ZRPrintViewMode GetViewMode() const { return viewMode_; }
  // An unknown view mode shows several pages too.
  bool IsMultiPage() const { return state_ == &multiPage_; }
  void SetViewMode(ZRPrintViewMode mode);
  std::int32_t GetColPages() const { return multiPage_.ColPages; }
  std::int32_t GetRowPages() const { return multiPage_.RowPages; }
  void SetColPages(std::int32_t count) { SetGridSide(multiPage_.ColPages, count, kMostColPages); }
  void SetRowPages(std::int32_t count) { SetGridSide(multiPage_.RowPages, count, kMostRowPages); }

  std::int32_t GetZoomPercent() const { return zoom_; }
  void SetZoomPercent(std::int32_t percent);
  bool CanZoomIn() const { return zoom_ < kMostZoom && !IsMultiPage(); }
  bool CanZoomOut() const { return zoom_ > kLeastZoom && !IsMultiPage(); }
  // Gives the zoom at which the largest page fits that way, or none without pages.
  std::optional<std::int32_t> GetFittingZoom(ZoomFit fit) const;

  bool IsSelectionMode() const { return isSelectionMode_; }
  // The mode stays off while there are no pages.
  void SetSelectionMode(bool isOn);
  bool HasSelectedText() const { return !selection_.GetText().empty(); }
  void CopySelection();

  // These convert between pixels of the client area and of that page.
  Point ClientToPage(std::int32_t page, Point point) const;
  Rect PageRectToClient(std::int32_t page, const Rect& rect) const;

  CPrntQuickEditor Editor;

 private:
  void SetGridSide(std::int32_t& side, std::int32_t count, std::int32_t most);
  void OnLayoutChanged();
  void SwitchViewMode(Point point);

  void OnCurPageStored() override;
  void OnCurPageChanged() override;
  void OnClientSize() override;
  void OnScrolled(Axis axis, std::int32_t delta) override;
  void PaintOverPage(platform::DeviceContext& context, std::int32_t page) override;

  void OnMouseDown(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseDblClk(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseMove(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseUp(const ZRReuse::MouseEvent& mouse) override;
  ZRReuse::Cursor OnSetCursor(Point point) override;

  std::int32_t zoom_ = 100;
  ZRPrintViewMode viewMode_ = zrpvmContinuousPage;
  // A double click in the multi-page view returns to this mode.
  ZRPrintViewMode modeBeforeGrid_ = zrpvmContinuousPage;
  CContinousPageViewModeState continuous_{*this, zoom_};
  CSinglePageViewModeState singlePage_{*this, zoom_};

  bool isSelectionMode_ = false;
  CPrntTextSelection selection_{*this};
  // While the left button holds a page, this is where the pointer was last.
  std::optional<Point> heldAt_;
  Point pressedAt_;
  // A drag is no click, wherever it ends.
  bool isDragged_ = false;
};

}  // namespace ZRPrint
