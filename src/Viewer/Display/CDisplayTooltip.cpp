/*
 * Delays a tooltip until the mouse has rested: Offer starts the timer, and Show displays what was
 * offered last.
 */
#include "Viewer/Display/CDisplayTooltip.h"

#include "Reuse/Window/ViewerSettings.h"

namespace ZRDisplay {

void CDisplayTooltip::Offer(CDispControl::Tooltip tooltip) {
  if (tooltip.Text.empty()) return Hide();
  const bool isSame =
      tooltip.Text == tooltip_.Text && (tooltip.FollowsMouse || tooltip.At == tooltip_.At);
  // Stored even when it is the same, so that Show uses the latest place.
  tooltip_ = std::move(tooltip);
  if (isSame) return;
  view_.Window().HideTooltip();
  view_.Window().StartTimer(timer_, std::max(ZRReuse::ViewerSettings().TooltipHoverTime, 0));
}

void CDisplayTooltip::Show() {
  if (!tooltip_.Text.empty()) view_.Window().ShowTooltip(tooltip_.Text, tooltip_.At);
}

// Keeps the text, unlike Hide, so offering the same tooltip again doesn't restart the timer.
void CDisplayTooltip::Suspend() {
  if (tooltip_.Text.empty()) return;
  view_.Window().StopTimer(timer_);
  view_.Window().HideTooltip();
}

void CDisplayTooltip::Hide() {
  Suspend();
  tooltip_ = {};
}

}  // namespace ZRDisplay
