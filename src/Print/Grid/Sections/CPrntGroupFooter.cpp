#include "Print/Grid/Sections/CPrntGroupFooter.h"

#include "Print/Grid/CPrntDetailGrid.h"

namespace ZRPrint {

CPrntGroupFooter::CPrntGroupFooter(CPrntGroup& group, ZRDefine::CZRGroupFooter& definition)
    : CPrntGroupSection(group, definition),
      ExcludesBlankRow(definition.AppendBlankRowExclude),
      printAtBottom_(definition.PrintAtBottom && !Run.Report.ContinuePrint &&
                     !Run.PageSet.Endless) {}

// A footer that repeats is placed at the end of the page instead.
bool CPrntGroupFooter::ShouldGenerate() {
  const bool isBreakOnEmptyPage = Height < 1 && Columns.AppendsBlankRows() &&
                                  Grid.Content.GetRowsOnPage() == 0 &&
                                  Columns.PageColumns.Current == 0;
  return !RepeatOnPage && !isBreakOnEmptyPage;
}

bool CPrntGroupFooter::EndsPageOrColumn() const {
  return BreaksAfter() || Group.Header->BreaksBefore();
}

void CPrntGroupFooter::Output() {
  const auto& grid = *Grid.Definition;
  const bool isLast = Grid.Rows.IsAmongLastFooters();
  if (Columns.AppendsBlankRows() && !grid.AppendBlankRowAtLast && !Group.IncludesFooter() &&
      (isLast || EndsPageOrColumn())) {
    Grid.BlankRows.Append(this);
  }
  CPrntGroupSection::Output();
  if (BreaksColumn(zrncsBefore)) Break();
  BeforeBands();
  // The footers of the page may have gone to the bottom, and left this one only a strip.
  if (!Run.IsPageFresh() && IsShown() && GetHeight() > GetHeightLimit() + kToleratedExcess) {
    KeepOnPage();
    CPrntGroupSection::BeforeBands();
  }
  Grid.Content.RestartColors();
}

bool CPrntGroupFooter::IsLastOnPage() const {
  return Group.IsPageGroup || IsRepeating() || BreaksAfter() || Grid.Rows.IsAmongLastFooters() ||
         Grid.Groups.NextRowBreaksPage(Grid.Rows);
}

void CPrntGroupFooter::BeforeBands() {
  if (!Group.IsPageGroup && IsLastOnPage()) Grid.Repeated.OutputPageGroupFootersInside(Group);
  if (printAtBottom_ && IsVisible()) MoveToBottom();
  CPrntGroupSection::BeforeBands();
}

void CPrntGroupFooter::MoveToBottom() {
  if (!IsLastOnPage()) return;
  const bool endsFrame = !PrintsGridBorder() && IsShown();
  std::int32_t room =
      (endsFrame ? Grid.Room.GetRemainingHeightBelowFrame() : Grid.Room.GetRemainingHeight()) -
      GetHeight();
  if (Grid.Rows.IsAmongLastFooters()) {
    std::int32_t below = Grid.Groups.GetLastFootersHeight(&Group);
    if (below > 0 && endsFrame) below += Grid.Frame.TopBorder() + Grid.Frame.BottomBorder();
    if (below <= room) room -= below;
  }
  if (room > Columns.RowLineWidth()) Grid.Frame.ExtendRowsToFooter(room);
}

void CPrntGroupFooter::AfterGenerate() {
  const auto& grid = *Grid.Definition;
  Group.CountFooter();
  const bool isEndOfGrid = Grid.Rows.IsAmongLastFooters() && Group.Index == 0;
  if (Columns.AppendsBlankRows() && EndsPageOrColumn() && !isEndOfGrid &&
      (grid.AppendBlankRowAtLast || Group.IncludesFooter())) {
    Grid.BlankRows.Append(this);
  }
  if (BreaksColumn(zrncsAfter) && !Grid.Rows.IsLast() && !Run.IsPageFresh()) ForceNewPage();
  CPrntGroupSection::AfterGenerate();
}

bool CPrntGroupFooter::AllowsNewPageAfter() {
  // What ends the report stands on the page for which blank rows left room.
  if (Grid.BlankRows.LeaveRoomForReportFooters()) return false;
  return !Grid.Rows.IsLast() ||
         (NewPageStyle == zrnpsBeforeAfter && CPrntGroupSection::AllowsNewPageAfter());
}

}  // namespace ZRPrint
