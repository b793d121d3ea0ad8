// The thumbnails of the navigation pane: as many pages as fit at about a tenth of their size, each
// with its number. Its current page is that of the main view.
#pragma once

#include "Viewer/Preview/CPrntBasePageViewWnd.h"

namespace ZRPrint {

class CPrntThumbViewWnd final : public CPrntBasePageViewWnd {
 public:
  explicit CPrntThumbViewWnd(CPrintViewerWnd& frame) : CPrntBasePageViewWnd(frame) {}

  bool IsThumbnailView() const override { return true; }
  void ResetPages();

 private:
  void OnClientSize() override;
  void OnCurPageChanged() override;
  void PaintOverPage(platform::DeviceContext& context, std::int32_t page) override;
  void OnMouseDown(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseUp(const ZRReuse::MouseEvent& mouse) override;
};

}  // namespace ZRPrint
