#include "Print/Grid/CPrntGroupFooter.h"

#include "Print/Grid/CPrntDetailGrid.h"

namespace ZRPrint {

CPrntGroupFooter::CPrntGroupFooter(CPrntGroup& group, ZRDefine::CZRGroupFooter& definition)
    : CPrntGroupSection(group, definition),
      ExcludesBlankRow(definition.AppendBlankRowExclude),
      printAtBottom_(definition.PrintAtBottom && !Run.Report.ContinuePrint &&
                     !Run.PageSet.Endless) {}

// One that repeats comes at the end of the page.
bool CPrntGroupFooter::ShouldGenerate() {
  const bool isBreakOnEmptyPage = Height < 1 && Grid.AppendsBlankRows() &&
                                  Grid.Content.RowsOnPage == 0 && Columns.PageColumns.Current == 0;
  return !RepeatOnPage && !isBreakOnEmptyPage;
}

bool CPrntGroupFooter::EndsPageOrColumn() const {
  return BreaksAfter() || Group.Header->BreaksBefore();
}

void CPrntGroupFooter::Output() {
  const auto& grid = *Grid.Definition;
  const bool isLast = Grid.IsAmongLastFooters();
  if (Grid.AppendsBlankRows() && !grid.AppendBlankRowAtLast && !Group.IncludesFooter() &&
      (isLast || EndsPageOrColumn())) {
    Grid.Content.AppendBlankRows(this);
  }
  CPrntGroupSection::Output();
  if (BreaksColumn(zrncsBefore)) Break();
  BeforeBands();
  // The footers of the page may have gone to the bottom, and left this one only a strip.
  if (!Run.IsPageFresh() && IsShown() && GetHeight() > GetHeightLimit() + kToleratedExcess) {
    KeepOnPage();
    CPrntGroupSection::BeforeBands();
  }
  Grid.Content.RowsPrinted = 0;
}

bool CPrntGroupFooter::IsLastOnPage() const {
  return Group.IsPageGroup || IsRepeating() || BreaksAfter() || Grid.IsAmongLastFooters() ||
         Grid.NextRowBreaksPage();
}

void CPrntGroupFooter::BeforeBands() {
  if (!Group.IsPageGroup && IsLastOnPage()) Grid.OutputPageGroupsInside(Group);
  if (printAtBottom_ && IsVisible()) MoveToBottom();
  CPrntGroupSection::BeforeBands();
}

void CPrntGroupFooter::MoveToBottom() {
  if (!IsLastOnPage()) return;
  const bool endsFrame = !PrintsGridBorder() && IsShown();
  std::int32_t room =
      (endsFrame ? Grid.GetRemainingHeightBelowFrame() : Grid.GetRemainingHeight()) - GetHeight();
  if (Grid.IsAmongLastFooters()) {
    std::int32_t below = Grid.GetLastFootersHeight(&Group);
    if (below > 0 && endsFrame) below += Grid.TopBorder() + Grid.BottomBorder();
    if (below <= room) room -= below;
  }
  if (room > Columns.RowLineWidth()) Grid.ExtendRowsToFooter(room);
}

void CPrntGroupFooter::AfterGenerate() {
  const auto& grid = *Grid.Definition;
  Group.CountFooter();
  const bool isEndOfGrid = Grid.IsAmongLastFooters() && Group.Index == 0;
  if (Grid.AppendsBlankRows() && EndsPageOrColumn() && !isEndOfGrid &&
      (grid.AppendBlankRowAtLast || Group.IncludesFooter())) {
    Grid.Content.AppendBlankRows(this);
  }
  if (BreaksColumn(zrncsAfter) && !Grid.IsLastRow() && !Run.IsPageFresh()) ForceNewPage();
  CPrntGroupSection::AfterGenerate();
}

bool CPrntGroupFooter::AllowsNewPageAfter() {
  // What ends the report stands on the page for which blank rows left room.
  if (Grid.Content.LeavesRoomForReportFooters()) return false;
  return !Grid.IsLastRow() ||
         (NewPageStyle == zrnpsBeforeAfter && CPrntGroupSection::AllowsNewPageAfter());
}

}  // namespace ZRPrint
