/*
 * Sizes a report header or footer to its content and places its controls. Layout measures and sets
 * the height, while Offset only moves what Layout has settled, so Layout has to run before it.
 */
#include "Viewer/Display/Tree/CDispReportSection.h"

#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

CDispReportSection::CDispReportSection(CDisplayHelper& helper, ZRDefine::CZRReportSection& section)
    : CDispCellRoot(helper, section),
      Section(section),
      DesignHeight(helper.PixelsOf(section.Height)),
      Height(DesignHeight) {}

void CDispReportSection::Layout(const Rect& place, std::int32_t widthChange) {
  widthChange_ = widthChange;
  Rect rect{place.left, place.top, place.right, place.top + DesignHeight};
  // A design height of 50 with a growth of -60 would give -10, so the height stops at 0.
  Height = std::max(DesignHeight + MeasureGrowth(rect, widthChange), 0);
  rect.bottom = rect.top + Height;
  PlaceControls(rect, widthChange, Height - DesignHeight);
}

void CDispReportSection::Offset(std::int32_t dx, std::int32_t dy) {
  // Nothing is measured here: the stored width change and the present height are used again, so
  // scrolling keeps the sizes.
  PlaceControls(GetRect().MovedBy(dx, dy), widthChange_, Height - DesignHeight);
}

std::int32_t CDispReportSection::ControlsWidth() const {
  std::int32_t width = 0;
  for (const auto& control : Controls()) {
    width = std::max(width, control->DesignPlace.x + control->DesignSize.width);
  }
  return width;
}

std::int32_t CDispReportSection::GetOverflow(std::int32_t right) const {
  constexpr std::int32_t kUnseen = 2;  // Nobody misses so many pixels.
  std::int32_t overflow = 0;
  for (const auto& control : Controls()) {
    if (control->Definition->Visible && !control->IsAligned()) {
      overflow = std::max(overflow, control->Rectangle.right - right);
    }
  }
  return overflow > kUnseen ? overflow : 0;
}

}  // namespace ZRDisplay
