// A report header or footer on screen.
#pragma once

#include "Viewer/Display/Tree/CDispCellRoot.h"
#include "define/Section/CZRReportSection.h"

namespace ZRDisplay {

class CDispReportSection final : public CDispCellRoot {
 public:
  CDispReportSection(CDisplayHelper& helper, ZRDefine::CZRReportSection& section);

  ZRDefine::CZRReportSection& Section;
  const std::int32_t DesignHeight;
  std::int32_t Height;

  // Places the section below the top of the rectangle and between its sides. The height follows
  // from the content.
  void Layout(const Rect& place, std::int32_t widthChange);
  void Offset(std::int32_t dx, std::int32_t dy);
  // Gives the distance from the section's left to the right edge of its rightmost control, as
  // designed.
  std::int32_t ControlsWidth() const;
  // Tells how far its controls reach beyond that edge. Those that stand with columns of the grid
  // don't count.
  std::int32_t GetOverflow(std::int32_t right) const;

 private:
  std::int32_t widthChange_ = 0;
};

}  // namespace ZRDisplay
