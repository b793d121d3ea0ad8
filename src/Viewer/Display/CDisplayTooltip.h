// The tooltip of the view. It shows once the mouse has stayed over its subject for the hover time.
#pragma once

#include "Reuse/Window/CZRWindowBase.h"
#include "Viewer/Display/Tree/CDispControl.h"

namespace ZRDisplay {

class CDisplayTooltip {
 public:
  // The window calls Show when that timer of its own runs out.
  CDisplayTooltip(ZRReuse::CZRWindowBase& view, std::int32_t timer) : view_(view), timer_(timer) {}

  // Tells what the mouse is over now. A tooltip without a text hides the one that shows.
  void Offer(CDispControl::Tooltip tooltip);
  void Show();
  // Hides the tooltip until the mouse has found another subject.
  void Suspend();
  void Hide();

 private:
  ZRReuse::CZRWindowBase& view_;
  const std::int32_t timer_;
  CDispControl::Tooltip tooltip_;
};

}  // namespace ZRDisplay
