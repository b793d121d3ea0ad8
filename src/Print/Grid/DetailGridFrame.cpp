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
  // A border of 5 over a line of 2 reaches 3 beyond it. A border of 1 would give -1 and counts as
  // 0, so the end of a frame does not move back up.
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

// StartPageColumn calls this first, because the titles and headers it prints next ask for the room
// that is set up here. The repeated footers become due again, and titleBottom_ is emptied so that
// it equals no height until a title is printed.
void CPrntDetailGrid::BeginRoom() {
  Content.StartPage();
  rowsInColumn_ = 0;
  // A frame around all page columns goes on.
  if (PageColumnGroup && Columns.PageColumns.Current > 0) return;
  Frame = {};
  titleBottom_.reset();
  dueRepeatedFooters_ = repeatedFooters_;
  // Break returns at once while holdsPage_ is set, so asking for this height cannot turn the page
  // that is just being started.
  const ZRReuse::ScopedValue holds(holdsPage_, true);
  repeatedReportFooters_ = Tree.GetRepeatedFootersHeight();
}

std::int32_t CPrntDetailGrid::GetRemainingHeight() const {
  // The due lists hold footers that are still to come. The output methods take a footer off its
  // list before they place it, so its own height does not reduce the room it is placed in.
  const std::int32_t footers =
      HeightOf(duePageGroupFooters_) + HeightOf(dueRepeatedFooters_) + repeatedReportFooters_;
  return Run.PageBlankHeight() - footers - BottomBorder() -
         (Frame.hasBegun ? BottomBeyondLine() : TopBorder());
}

std::int32_t CPrntDetailGrid::GetRemainingHeightBelowFrame() {
  // This is read before the flag is cleared, or it would be 0. GetRemainingHeight then reckons as
  // if no frame had begun, with the top border of a further one, and the end of the present frame
  // is taken off as well. The flag gets its value back on return.
  const std::int32_t frameEnd = Frame.hasBegun ? BottomBeyondLine() : 0;
  const ZRReuse::ScopedValue ended(Frame.hasBegun, false);
  return GetRemainingHeight() - frameEnd;
}

std::int32_t CPrntDetailGrid::GetReservedTop() const {
  // Here and in GetReservedBottom the complete lists count, not the due ones, so the sums do not
  // depend on how much of the page is already printed.
  const std::int32_t title = Title.IsPageRepeated() && Title.IsVisible() ? Title.GetHeight() : 0;
  return TopBorder() + HeightOf(pageGroupHeaders_) + HeightOf(repeatedHeaders_) + title;
}

std::int32_t CPrntDetailGrid::GetReservedBottom() const {
  return HeightOf(pageGroupFooters_) + HeightOf(repeatedFooters_) + BottomBorder();
}

std::int32_t CPrntDetailGrid::GetLastFootersHeight(const CPrntGroup* inner) const {
  // Groups run from the outermost inwards, and the sum stops before the inner one: with three
  // groups and the third as inner, the first two are looked at. Null matches none, so the loop
  // runs to the end. Footers of page groups and repeated ones are left out, since
  // GetRemainingHeight holds room for them while they are due.
  std::int32_t height = 0;
  for (const auto& group : Groups) {
    if (group.get() == inner) break;
    const CPrntGroupFooter& footer = *group->Footer;
    if (!group->IsPageGroup && !footer.RepeatOnPage) height += footer.GetDesignHeight();
  }
  return height;
}

// Measured once, so that every pass leaves the same room.
CPrntColumnContent::Reserve CPrntDetailGrid::GetReportFooters() {
  if (reportFooters_) return *reportFooters_;
  // The empty reserve is stored before anything is measured, so a grid with a page break after it
  // keeps zeros, and later calls get them without asking again.
  CPrntColumnContent::Reserve& reserve = reportFooters_.emplace();
  if (Definition->NewPage == zrnpsAfter || Definition->NewPage == zrnpsBeforeAfter) return reserve;
  const Excursion atEnd(*this, RowCount() - 1);
  for (const auto& footer : Tree.ReportFooters()) {
    const auto& definition = static_cast<const ZRDefine::CZRReportFooter&>(*footer->Definition);
    if (footer->RepeatOnPage) continue;
    // A footer that begins a new page takes those after it along, so the sum ends here.
    if (definition.NewPage == zrnpsBefore || definition.NewPage == zrnpsBeforeAfter) break;
    const std::int32_t height = footer->GetHeightOnPage();
    reserve.height += height;
    // Heights of 40, 0 and 30, the last one excluded from the count of rows, give a height of 70
    // and 1 row.
    reserve.rows += height > 0 && !definition.AppendBlankRowExclude;
  }
  return reserve;
}

// --- the frame -------------------------------------------------------------------------------

std::int32_t CPrntDetailGrid::GetPendingTopBorder() const {
  return Frame.hasBegun ? 0 : TopBorder();
}

// Answers what the frame adds above the section: the top border for the first section that prints
// it, then 0 until Frame is reset.
std::int32_t CPrntDetailGrid::BeginFrame(const CPrntDetailChildSectionBase& section) {
  if (Frame.hasBegun || !section.PrintsGridBorder()) return 0;
  Frame = {true, Run.BandOrigin().y + Run.VisibleBand().top};
  // NextPageColumn returns to this height, so the further page columns of an instance start below
  // the border, level with the first.
  if (PageColumnGroup) columnsTop_ = Frame.top + TopBorder();
  return TopBorder();
}

bool CPrntDetailGrid::IsBelowFrameTop() const {
  return Run.BandOrigin().y > Frame.top + TopBorder();
}

// The counting pass learns only here that the frames of this page must leave room below them.
void CPrntDetailGrid::CloseLastFrame() {
  const bool grows = Definition->GrowToBottom && !Run.PageSet.Endless;
  if (grows && !Run.Drawing) {
    // If another page column reaches 120 below the present place, a remaining height of 300 leaves
    // 180 for the report's footers. When they fit, the page is noted, and CloseFrame keeps their
    // room free on it in this pass and when drawing.
    const std::int32_t room = GetRemainingHeight() - std::max(lowestY_ - Run.GetY(), 0);
    if (GetReportFooters().height <= room) reportFootersPage_ = Run.GetPagesInPass();
  }
  CloseFrame(Grow::ToBottom);
  if (grows && Run.GetPagesInPass() != reportFootersPage_) {  // they begin the next page
    lowestY_ = std::max(lowestY_, Run.GetContentRect().bottom - repeatedReportFooters_);
  }
}

void CPrntDetailGrid::CloseFrame(Grow grow) {
  if (!Frame.hasBegun) return;
  if (grow == Grow::ToBottom && Definition->GrowToBottom && !Run.PageSet.Endless) {
    // Room held for repeated footers that are still due goes to the growing rows;
    // GetRemainingHeight would otherwise subtract it.
    dueRepeatedFooters_.clear();
    std::int32_t room = GetRemainingHeight();
    if (Run.GetPagesInPass() == reportFootersPage_) room -= GetReportFooters().height;
    if (room > 0) ExtendRows(room);
  }
  if (Columns.PageColumns.Count == 1) {  // the border takes the place of the last line
    Run.Device.SuppressGridHLine(Run.GetY() - Columns.RowLineWidth());
  }
  // DrawFrame takes the present height as the bottom of the frame and Frame.top as its top, so the
  // move comes before it and the reset after it.
  Run.MoveDown(BottomBeyondLine());
  DrawFrame();
  Frame = {};
  lowestY_ = std::max(lowestY_, Run.GetY());
  MarkInstanceTop();
}

void CPrntDetailGrid::DrawFrame() {
  if (!Run.Drawing || !Run.Prints(Definition->BorderPrintType)) return;
  CPageColumns& pages = Columns.PageColumns;
  // When rows fill across without a page column group, each page column gets its frame in this one
  // call. Otherwise the frame is that of the present page column.
  const bool isSingle = !FillsAcross() || PageColumnGroup;
  const std::int32_t first = isSingle ? pages.Current : 0,
                     last = isSingle ? first : pages.Count - 1;
  for (std::int32_t column = first; column <= last; ++column) {
    SetPageColumn(column);
    CBorderData border = Definition->Border->Values();
    if (pages.ShareBorders && column > 0) {  // the line is that of the page column before
      border.Styles = static_cast<ZRBorderStyles>(border.Styles & ~zrbsDrawLeft);
      border.InnerStyles = static_cast<ZRBorderStyles>(border.InnerStyles & ~zrbsDrawLeft);
    }
    const Rect frame{Run.Content.left, Frame.top, Run.Content.right, Run.GetY()};
    Run.SetBand(frame, frame, false);
    Run.Device.DrawBorder({0, 0, frame.Width(), frame.Height()}, border);
  }
  if (!isSingle) SetPageColumn(0);
}

void CPrntDetailGrid::ExtendRows(std::int32_t height) {
  const std::int32_t top = Run.GetY() - Columns.RowLineWidth();
  // The move is made whether or not the pass draws, so that the heights on the page agree between
  // the passes.
  Run.MoveDown(height);
  Run.NoteContentOnPage();
  // Without a growing frame the height stays an empty gap. Marking the instance's top below it
  // keeps the separators out of the gap.
  if (!Definition->GrowToBottom || !Frame.hasBegun) return MarkInstanceTop();
  const CPageColumns& pages = Columns.PageColumns;
  if (Run.Drawing) {
    if (pages.Count == 1) Run.Device.SuppressGridHLine(top);
    const std::int32_t first = pages.Current;
    const std::int32_t end = pages.IsFramedAsWhole() ? pages.Count : first + 1;
    for (std::int32_t column = first; column < end; ++column) {
      SetPageColumn(column);
      // The area begins at the line below the last row and stops short of a new one: from 500,
      // with a line of 2 and a height of 100, it spans 498 to 598 and is again 100 high.
      const Rect area{Run.Content.left, top, Run.Content.right,
                      Run.GetY() - Columns.RowLineWidth()};
      Run.SetBand(area, area, false);
      Content.DrawEmptyRow(area.Height());
    }
    SetPageColumn(first);
  }
  DrawSeparators();
}

void CPrntDetailGrid::ExtendRowsToFooter(std::int32_t height) {
  ExtendRows(height);
  if (!Run.Drawing || !Definition->GrowToBottom || !Frame.hasBegun) return;
  if (!Definition->ShowRowLine || !Run.Prints(Definition->GridLinePrintType)) return;
  // This is the strip that ExtendRows leaves free at its lower end. The line runs between the side
  // borders of the grid.
  const Rect line{Run.Content.left + Columns.LeftBorder(), Run.GetY() - Columns.RowLineWidth(),
                  Run.Content.right - Columns.RightBorder(), Run.GetY()};
  Run.SetBand(line, line, false);
  Run.Device.DrawGridHLine(0, 0, line.Width(), Definition->RowLinePen->Values());
}

}  // namespace ZRPrint
