// One of the two rulers beside the main view. It shows the current page with its margins, in the
// report's unit, and tells the host what the mouse does on it.
#pragma once

#include "Reuse/Window/CZRWindowBase.h"
#include "Viewer/Preview/CShownPages.h"

namespace ZRPrint {

class CPrintViewerWnd;

inline constexpr std::int32_t kRulerThickness = 24;

class CPrntRulerBaseWnd final : public ZRReuse::CZRWindowBase {
 public:
  CPrntRulerBaseWnd(CPrintViewerWnd& frame, bool isHorizontal)
      : frame_(frame), isHorizontal_(isHorizontal) {}

  // The paper is in pixels of the frame. An empty one leaves the ruler blank.
  void ShowPage(const PageSetupRecord& setup, ZRUnit unit, const Rect& paper);

 private:
  struct Scale {
    // A unit has so many ticks.
    std::int32_t divisions = 5;
    // These three count thousandths of the unit.
    std::int32_t length = 0, leadingMargin = 0, trailingMargin = 0;
    // The paper begins and ends at these pixels of the ruler.
    std::int32_t start = 0, end = 0;

    std::int32_t PixelsOf(std::int32_t thousandths) const;
    bool operator==(const Scale&) const = default;
  };

  // Gives the part of the ruler between two places along it, narrowed by the inset on both long
  // sides.
  Rect Stretch(std::int32_t from, std::int32_t to, std::int32_t inset) const;
  void PaintTicks(platform::DeviceContext& context, std::int32_t from, std::int32_t to) const;

  void OnPaint(platform::DeviceContext& context, const Rect& exposed) override;
  void OnMouseDown(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseDblClk(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseUp(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseMove(const ZRReuse::MouseEvent& mouse) override;

  CPrintViewerWnd& frame_;
  const bool isHorizontal_;
  Scale scale_;
};

}  // namespace ZRPrint
