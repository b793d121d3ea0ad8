// The rectangle that the user drags over a page to select its texts.
//
// It is kept in pixels of the page, so it stays on its texts however the view scrolls and zooms.
// It counts only while its page is the current one.
#pragma once

#include "Viewer/Preview/CShownPages.h"
#include "platform/graphics/device_context.h"

namespace ZRPrint {

class CPrntPageViewWnd;

class CPrntTextSelection {
 public:
  explicit CPrntTextSelection(CPrntPageViewWnd& view) : view_(view) {}

  // Points are in the view's client area.
  void Begin(std::int32_t page, Point point);
  void TrackSelectionBand(Point point);
  void Finish(Point point);
  void Clear();

  std::u16string GetText() const;
  // While the user drags, the band is inverted; afterwards the texts in it are highlighted.
  void Paint(platform::DeviceContext& context, std::int32_t page) const;

 private:
  Rect GetSelectionPageRect() const;
  void Invalidate() const;

  CPrntPageViewWnd& view_;
  // The page is 0 while there is no selection.
  std::int32_t page_ = 0;
  Point anchor_, end_;
  bool isDragged_ = false;
};

}  // namespace ZRPrint
