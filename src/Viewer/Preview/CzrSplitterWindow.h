// The bar between the navigation pane and the main view. While the user drags it, only the bar
// moves; the panes follow when it is released. A double click puts it in the middle.
//
// It must be made after its panes, so that it moves above them.
#pragma once

#include <functional>
#include <optional>

#include "Reuse/Window/CZRWindowBase.h"

namespace ZRPrint {

class CzrSplitterWindow final : public ZRReuse::CZRWindowBase {
 public:
  explicit CzrSplitterWindow(std::function<void()> onMoved) : onMoved_(std::move(onMoved)) {}

  // Places the bar in that area of its parent and gives its rectangle.
  platform::Rect Place(const platform::Rect& area);

 private:
  platform::Rect BarAt(std::int32_t position) const;
  void MoveTo(std::int32_t position);

  void OnPaint(platform::DeviceContext& context, const platform::Rect& exposed) override;
  void OnMouseDown(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseMove(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseUp(const ZRReuse::MouseEvent& mouse) override;
  void OnMouseDblClk(const ZRReuse::MouseEvent& mouse) override;
  ZRReuse::Cursor OnSetCursor(platform::Point) override { return ZRReuse::Cursor::ResizeColumn; }

  const std::function<void()> onMoved_;
  platform::Rect area_;
  // The position counts from the area's left. There is none until the area has once been wide
  // enough.
  std::optional<std::int32_t> position_;
  // While the user drags the bar, the pointer holds it at this pixel of its width.
  std::optional<std::int32_t> heldAt_;
};

}  // namespace ZRPrint
