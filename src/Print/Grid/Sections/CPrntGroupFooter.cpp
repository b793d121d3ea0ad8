/*
 * Decides whether, where and with how much room a group's footer is printed. ShouldGenerate()
 * drops a footer that the end of a page has shown or will show. Prepare() and AfterGenerate() put
 * blank rows and column breaks around it, and BeforeBands() may push it to the bottom of the page.
 * What a repeating footer last did is kept in visibility_ and shownInstance_, which TakesRoom()
 * and NeedsPage() consult later and BeginPass() resets.
 */
#include "Print/Grid/Sections/CPrntGroupFooter.h"

#include "Print/Grid/CPrntDetailGrid.h"

namespace ZRPrint {

// An endless page has no bottom to print at, so the setting is dropped there, as it is for a
// continued report.
CPrntGroupFooter::CPrntGroupFooter(CPrntGroup& group, ZRDefine::CZRGroupFooter& definition)
    : CPrntGroupSection(group, definition),
      ExcludesBlankRow(definition.AppendBlankRowExclude),
      printAtBottom_(definition.PrintAtBottom && !Run.Report.ContinuePrint &&
                     !Run.PageSet.Endless) {}

bool CPrntGroupFooter::ShouldGenerate() {
  // A footer without height is left out in the first page column if no rows stand on the page yet
  // and blank rows are in use.
  const bool isBreakOnEmptyPage = Height < 1 && Columns.AppendsBlankRows() &&
                                  Grid.Content.GetRowsOnPage() == 0 &&
                                  Columns.PageColumns.Current == 0;
  if (!RepeatOnPage || isBreakOnEmptyPage) return !isBreakOnEmptyPage;
  const bool isShown = IsShownBefore(Grid.Rows.Current());
  waitsForEndOfPage_ = !isShown && Grid.Groups.WaitsForEndOfPage(Grid.Rows, Grid.Rows.Current());
  // Without records the page still counts as fresh, and would not end.
  if (waitsForEndOfPage_ && Run.IsPageFresh() && NeedsPage()) Run.NoteContentOnPage();
  return !isShown && !waitsForEndOfPage_;
}

std::int32_t CPrntGroupFooter::GetInstance() const {
  auto* const instances = Group.Definition->_Dataset();
  return instances ? instances->RecordNo() : -1;
}

// Handlers may hide an instance as a whole. One that began on an earlier page has its footer there.
bool CPrntGroupFooter::NeedsPage() {
  if (Columns.PageColumns.Current > 0) return true;  // Its last records stand in the one before.
  const bool beganBefore = GetInstance() == shownInstance_;
  if (Group.Header->IsShown() && (Group.Header->RepeatOnPage || !beganBefore)) return true;
  // The footer itself is formatted only if neither the header nor an earlier page has settled the
  // answer.
  if (beganBefore) return false;
  Format();
  return IsShown();
}

bool CPrntGroupFooter::TakesRoom() const {
  // With a handler, the present visibility belongs to one occurrence only, so a repeating footer
  // goes by what was noted.
  if (!HasFormatHandler() || !IsPageRepeated()) return IsVisible();
  return visibility_.isShown || visibility_.followsPage;
}

// The last row may have taken a little of the room that was kept for a footer that repeats.
std::int32_t CPrntGroupFooter::GetHeightLimit() {
  const std::int32_t limit = CPrntGroupSection::GetHeightLimit();
  return RepeatOnPage ? limit + kToleratedExcess : limit;
}

void CPrntGroupFooter::AskBeforeFirstPage() {
  if (!HasFormatHandler()) return;
  RunFormatScript();
  // The answer is kept twice, so that BeginPass() can restore it without asking the handler again.
  visibility_ = firstVisibility_ = {IsVisible(), FollowsPage()};
}

void CPrntGroupFooter::BeginPass() {
  CPrntGroupSection::BeginPass();
  visibility_ = firstVisibility_;
  shownBefore_ = shownInstance_ = -1;
}

void CPrntGroupFooter::NoteVisibility() {
  visibility_.isShown = IsVisible();
  if (IsVisible()) shownInstance_ = GetInstance();
  // Once set, this stays until the next pass. A footer hidden just now then still keeps its room
  // on the page.
  visibility_.followsPage |= FollowsPage();
  if (IsVisible() || !visibility_.followsPage) return;
  Measure();
  Run.KeepRoom(GetHeight());
}

bool CPrntGroupFooter::EndsPageOrColumn() const {
  return BreaksAfter() || Group.Header->BreaksBefore() || Grid.Groups.EndsPage(Grid.Rows);
}

void CPrntGroupFooter::Prepare() {
  const auto& grid = *Grid.Definition;
  const bool isLast = Grid.Rows.IsAmongLastFooters();
  // The condition on the grid and group is the opposite of that in AfterGenerate(), so blank rows
  // go either above the footer or below it.
  if (Columns.AppendsBlankRows() && !grid.AppendBlankRowAtLast && !Group.IncludesFooter() &&
      (isLast || EndsPageOrColumn())) {
    Grid.BlankRows.Append(this);
  }
  if (RepeatOnPage) Grid.Room.ReleaseRepeatedFooter(*this);
  CPrntGroupSection::Prepare();
  if (BreaksColumn(zrncsBefore)) Break();
}

// The footers of the page may go to the bottom, and leave this one only a strip.
bool CPrntGroupFooter::OutputBefore() {
  // This must come before the comparison, since it can use up room on the page.
  BeforeBands();
  return !Run.IsPageFresh() && IsShown() && GetHeight() > GetHeightLimit() + kToleratedExcess;
}

void CPrntGroupFooter::Count() {
  // The base is called directly, so counting neither outputs footers of page groups nor moves this
  // one down.
  CPrntGroupSection::BeforeBands();
  Grid.Content.RestartColors();
}

bool CPrntGroupFooter::IsLastOnPage() const {
  return Group.IsPageGroup || IsRepeating() || BreaksAfter() || Grid.Rows.IsAmongLastFooters() ||
         Grid.Groups.NextRowBreaksPage(Grid.Rows) || Grid.Groups.EndsPage(Grid.Rows);
}

void CPrntGroupFooter::BeforeBands() {
  // These footers go first, as MoveToBottom() works with the room that they leave.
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
  if (Grid.Rows.IsAmongLastFooters() || Grid.Groups.EndsPage(Grid.Rows)) {
    std::int32_t below = Grid.Groups.GetHeightBelow(Group, Grid.Rows);
    if (below > 0 && endsFrame) below += Grid.Frame.TopBorder() + Grid.Frame.BottomBorder();
    // What follows on the page gets its room only if it fits. With 300 left and a footer of 40,
    // room is 260; 60 below makes it 200, but 270 below leaves it at 260.
    if (below <= room) room -= below;
  }
  if (room > Columns.RowLineWidth()) Grid.Frame.ExtendRowsToFooter(room);
}

void CPrntGroupFooter::AfterGenerate() {
  const auto& grid = *Grid.Definition;
  if (RepeatOnPage) NoteVisibility();
  Group.CountFooter();
  // Below the very last footer of the outermost group no blank rows are added here.
  const bool isEndOfGrid = Grid.Rows.IsAmongLastFooters() && Group.Index == 0;
  if (Columns.AppendsBlankRows() && EndsPageOrColumn() && !isEndOfGrid &&
      (grid.AppendBlankRowAtLast || Group.IncludesFooter())) {
    Grid.BlankRows.Append(this);
  }
  // A page that is still fresh is not left again, which would leave it empty.
  if (BreaksColumn(zrncsAfter) && !Grid.Groups.IsEndOfGrid(Grid.Rows) && !Run.IsPageFresh())
    ForceNewPage();
  CPrntGroupSection::AfterGenerate();
}

bool CPrntGroupFooter::AllowsNewPageAfter() {
  // What ends the report stands on the page for which blank rows left room.
  if (Grid.BlankRows.LeaveRoomForReportFooters()) return false;
  // Behind the last row of the grid, only the style that breaks on both sides can still ask for a
  // page.
  return !Grid.Groups.IsEndOfGrid(Grid.Rows) ||
         (NewPageStyle == zrnpsBeforeAfter && CPrntGroupSection::AllowsNewPageAfter());
}

}  // namespace ZRPrint
