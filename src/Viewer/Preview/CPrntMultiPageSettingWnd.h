// The pop-up grid on which the user picks the rows and columns of the multi-page view. Dragging
// beyond its right or bottom edge makes it grow.
#pragma once

#include "Reuse/Window/CZRWindowBase.h"
#include "Viewer/Preview/CShownPages.h"

namespace ZRPrint {

class CPrintViewerWnd;

class CPrntMultiPageSettingWnd final : public ZRReuse::CZRWindowBase {
 public:
  explicit CPrntMultiPageSettingWnd(CPrintViewerWnd& frame) : frame_(frame) {}

  // The point counts in pixels of the frame.
  void ShowMultiPagePicker(Point topLeft);

 private:
  Rect GetCellsRect() const;
  Size GetWindowSize() const;

  void OnPaint(platform::DeviceContext& context, const Rect& exposed) override;
  void OnMouseDown(const ZRReuse::MouseEvent&) override { isPressed_ = true; }
  void OnMouseMove(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseUp(const ZRReuse::MouseEvent& mouse) override;

  CPrintViewerWnd& frame_;
  // Both sizes count columns and rows of cells.
  Size grid_, selected_;
  bool isPressed_ = false;
};

}  // namespace ZRPrint
