#include "Print/Grid/CPrntGroupFooter.h"

#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"

namespace ZRPrint {

CPrntGroupFooter::CPrntGroupFooter(CPrntGroup& group, ZRDefine::CZRGroupFooter& definition)
    : CPrntGroupSection(group, definition),
      ExcludesBlankRow(definition.AppendBlankRowExclude),
      printAtBottom_(definition.PrintAtBottom && !Run.Report.ContinuePrint &&
                     !Run.PageSet.Endless) {}

// One that repeats comes at the end of the page.
bool CPrntGroupFooter::ShouldGenerate() {
  const bool isBreakOnEmptyPage = Height < 1 && Grid.Definition->AppendBlankRow &&
                                  Grid.Content.RowsOnPage == 0 && Columns.PageColumns.Current == 0;
  return !RepeatOnPage && !isBreakOnEmptyPage;
}

bool CPrntGroupFooter::EndsPageOrColumn() const {
  return BreaksAfter() || Group.Header->BreaksBefore();
}

void CPrntGroupFooter::Output() {
  const auto& grid = *Grid.Definition;
  const bool isLast = Grid.IsAmongLastFooters();
  if (grid.AppendBlankRow && !grid.AppendBlankRowAtLast && !Group.IncludesFooter() &&
      (isLast || EndsPageOrColumn())) {
    Grid.Content.AppendBlankRows(this);
  }
  CPrntGroupSection::Output();
  if (BreaksColumn(zrncsBefore)) Break();
  BeforeBands();
  Grid.Content.RowsPrinted = 0;
}

bool CPrntGroupFooter::IsLastOnPage() const {
  return Group.IsPageGroup || IsRepeating() || BreaksAfter() || Grid.IsAmongLastFooters() ||
         Grid.NextRowBreaksPage();
}

void CPrntGroupFooter::BeforeBands() {
  if (!Group.IsPageGroup && IsLastOnPage()) Grid.OutputPageGroupsInside(Group);
  if (printAtBottom_) {
    MoveToBottom();
  } else if (Grid.PageColumnGroup == &Group) {
    Run.Y = std::max(Run.Y, Grid.GetLowestY());  // below all page columns
  }
  CPrntGroupSection::BeforeBands();
}

void CPrntGroupFooter::MoveToBottom() {
  if (!IsLastOnPage()) return;
  std::int32_t room = Grid.GetRemainingHeight();
  if (!Group.IsPageGroup) room -= GetHeight();  // which is reserved for that of the page
  if (Grid.IsAmongLastFooters()) {
    const std::int32_t below = Grid.GetLastFootersHeight(&Group);
    if (below <= room) room -= below;
  }
  if (room > Columns.RowLineWidth()) Grid.ExtendRows(room);
}

void CPrntGroupFooter::AfterGenerate() {
  const auto& grid = *Grid.Definition;
  if (!Group.Header->IsVisible()) Group.EndInstance();
  const bool isEndOfGrid = Grid.IsAmongLastFooters() && Group.Index == 0;
  if (grid.AppendBlankRow && !Group.IsPageGroup && EndsPageOrColumn() && !isEndOfGrid &&
      (grid.AppendBlankRowAtLast || Group.IncludesFooter())) {
    Grid.Content.AppendBlankRows(this);
  }
  if (BreaksColumn(zrncsAfter) && !Grid.IsLastRow() && !Run.PageFresh) ForceNewPage();
  CPrntGroupSection::AfterGenerate();
  if (!Group.Header->IsShown()) Grid.BalanceInstance(Group);
}

bool CPrntGroupFooter::AllowsNewPageAfter() {
  // What ends the report stands on the page for which blank rows left room.
  if (Grid.Content.LeavesRoomForReportFooters()) return false;
  return !Grid.IsLastRow() ||
         (NewPageStyle == zrnpsBeforeAfter && CPrntGroupSection::AllowsNewPageAfter());
}

}  // namespace ZRPrint
