// The frame of the detail grid on a page, and the room that is left in it.
#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Print/PageTree/CPrntReport.h"

namespace ZRPrint {

std::int32_t CPrntDetailGrid::TopBorder() const {
  return ZRReuse::BorderTopWidth(Definition->Border->Values());
}
std::int32_t CPrntDetailGrid::BottomBorder() const {
  return ZRReuse::BorderBottomWidth(Definition->Border->Values());
}
// The border takes the place of the line below the last row.
std::int32_t CPrntDetailGrid::BottomBeyondLine() const {
  return std::max(BottomBorder() - Columns.RowLineWidth(), 0);
}

// --- room ------------------------------------------------------------------------------------

template <class Section>
static std::int32_t HeightOf(const std::vector<Section*>& sections) {
  std::int32_t height = 0;
  for (const auto* const section : sections) {
    if (section->IsVisible()) height += section->GetHeight();
  }
  return height;
}

std::int32_t CPrntDetailGrid::GetFootersHeight() const {
  return (hasRepeatedFooters_ ? 0 : HeightOf(repeatedFooters_)) +
         (hasPageGroupFooters_ ? 0 : HeightOf(pageGroupFooters_));
}

std::int32_t CPrntDetailGrid::GetRemainingHeight() const {
  return Run.PageBlankHeight() - reportFootersHeight_ - GetFootersHeight() - BottomBorder() -
         (Frame.hasBegun ? BottomBeyondLine() : TopBorder());
}

std::int32_t CPrntDetailGrid::GetReservedTop() const {
  const std::int32_t title = Title.IsPageRepeated() ? Title.GetHeight() : 0;
  return TopBorder() + HeightOf(pageGroupHeaders_) + HeightOf(repeatedHeaders_) + title;
}

std::int32_t CPrntDetailGrid::GetReservedBottom() const {
  return HeightOf(pageGroupFooters_) + HeightOf(repeatedFooters_) + BottomBorder();
}

std::int32_t CPrntDetailGrid::GetLastFootersHeight(const CPrntGroup* inner) const {
  std::int32_t height = 0;
  for (const auto& group : Groups) {
    if (group.get() == inner) break;
    const CPrntGroupFooter& footer = *group->Footer;
    if (!group->IsPageGroup && !footer.RepeatOnPage) height += footer.GetDesignHeight();
  }
  return height;
}

std::int32_t CPrntDetailGrid::GetReportFootersHeight() const {
  std::int32_t height = 0;
  for (const auto& footer : Tree.ReportFooters()) {
    if (!footer->RepeatOnPage) height += footer->GetHeightOnPage();
  }
  return height;
}

// --- the frame -------------------------------------------------------------------------------

std::int32_t CPrntDetailGrid::GetPendingTopBorder() const {
  const bool isBeside = PageColumnGroup && Columns.PageColumns.Current > 0;
  return Frame.hasBegun || isBeside ? 0 : TopBorder();
}

std::int32_t CPrntDetailGrid::BeginFrame(const CPrntDetailChildSectionBase& section) {
  if (Frame.hasBegun || !section.PrintsGridBorder()) return 0;
  const std::int32_t border = GetPendingTopBorder();
  Frame = {true, Run.BandOrigin().y + Run.VisibleBand().top};
  return section.GetPieceIndex() > 0 ? 0 : border;
}

bool CPrntDetailGrid::IsBesideGroupRow() const {
  return FillsAcross() && Columns.PageColumns.Current > 0 &&
         Run.BandOrigin().y > Frame.top + TopBorder();
}

void CPrntDetailGrid::CloseFrame(Grow grow) {
  if (!Frame.hasBegun) return;
  if (grow != Grow::No && Definition->GrowToBottom && Run.Drawing) {
    hasRepeatedFooters_ = true;
    std::int32_t room = GetRemainingHeight();
    if (grow == Grow::AboveReportFooters) {
      const std::int32_t footers = GetReportFootersHeight();
      if (room > footers) room -= footers;
    }
    if (room > 0) ExtendRows(room);
  }
  if (Columns.PageColumns.Count == 1) {  // the border takes the place of the last line
    Run.Device.SuppressGridHLine(Run.Y - Columns.RowLineWidth());
  }
  Run.Y += BottomBeyondLine();
  DrawFrame();
  Frame = {};
  lowestY_ = std::max(lowestY_, Run.Y);
}

void CPrntDetailGrid::DrawFrame() {
  if (!Run.Drawing || !Run.Prints(Definition->BorderPrintType)) return;
  CPageColumns& pages = Columns.PageColumns;
  const bool isSingle = !FillsAcross();
  const std::int32_t first = isSingle ? pages.Current : 0,
                     last = isSingle ? first : pages.Count - 1;
  for (std::int32_t column = first; column <= last; ++column) {
    SetPageColumn(column);
    CBorderData border = Definition->Border->Values();
    if (pages.ShareBorders && column > 0) {  // the line is that of the page column before
      border.Styles = static_cast<ZRBorderStyles>(border.Styles & ~zrbsDrawLeft);
      border.InnerStyles = static_cast<ZRBorderStyles>(border.InnerStyles & ~zrbsDrawLeft);
    }
    const Rect frame{Run.Content.left, Frame.top, Run.Content.right, Run.Y};
    Run.SetBand(frame, frame, false);
    Run.Device.DrawBorder({0, 0, frame.Width(), frame.Height()}, border);
  }
  if (!isSingle) SetPageColumn(0);
}

void CPrntDetailGrid::ExtendRows(std::int32_t height) {
  if (Run.Drawing && Definition->GrowToBottom) {
    const std::int32_t top = Run.Y - Columns.RowLineWidth();
    Run.Device.SuppressGridHLine(top);
    const Rect area{Run.Content.left, top, Run.Content.right, Run.Y + height};
    Run.SetBand(area, area, false);
    Content.DrawEmptyRow(area.Height());
  }
  Run.Y += height;
}

}  // namespace ZRPrint
