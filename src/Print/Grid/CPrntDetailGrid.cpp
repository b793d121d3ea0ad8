#include "Print/Grid/CPrntDetailGrid.h"

#include <algorithm>

#include "Print/PageTree/CPrntReport.h"
#include "define/Section/NewPageStyle.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;

CPrntDetailGrid::CPrntDetailGrid(CPrntReport& tree, CPrntColumns& columns)
    : Tree(tree),
      Run(tree.Run),
      Definition(&columns.Grid),
      Columns(columns),
      Title(*this),
      Content(*this),
      Groups(*this),
      Rows(*Definition, Groups.size()),
      RowHeights(Rows, Content, Groups),
      Ranges(Content, Groups, Rows, RowHeights),
      PageColumn(columns),
      Frame(Content, PageColumn),
      Room(Title, Content, Groups, Rows, Frame),
      Filler(Content, Groups, Rows, RowHeights, PageColumn, Frame, Room),
      BlankRows(Content, Groups, Rows, RowHeights, Room, Filler),
      Titles(Title, Groups, Rows, PageColumn, Room),
      Repeated(columns, Groups, Rows, Ranges, Room, Titles) {
  Content.ListCells();
}

void CPrntDetailGrid::LayoutCells() {
  Title.LayoutCells();
  Content.LayoutCells();
  for (const auto& group : Groups) {
    group->Header->LayoutCells();
    group->Footer->LayoutCells();
  }
}

// --- one pass --------------------------------------------------------------------------------

void CPrntDetailGrid::BeginPass() {
  AskedAhead = {};
  // What stands before the grid shows the first record.
  auto& records = *Definition->Recordset;
  if (records.Store()) records.First();
  // A title that does not repeat keeps the height that it had in the counting pass.
  if (Title.IsPageRepeated()) Title.BeginPass();
  Content.BeginPass();
  for (const auto& group : Groups) group->BeginPass();
}

void CPrntDetailGrid::Generate() {
  if (!Run.Drawing) Room.CheckPageSize();
  const bool breaksBefore = ZRDefine::BreaksBefore(Definition->NewPage);
  const bool breaksAfter = ZRDefine::BreaksAfter(Definition->NewPage);
  if (!Run.IsPageOpen() || (breaksBefore && !Run.IsPageFresh())) Run.NewPage();

  const CRowCursor::Walk walk(Rows);
  const bool hasRoom = BeginFirstPage();
  const std::int32_t firstRow = OutputHead(hasRoom);
  if (Run.Style == zrpgsOnlyForm) {  // A form has blank rows in place of all data.
    BlankRows.Append();
    Repeated.OutputPageGroupFooters();
  } else {
    OutputRowsFrom(firstRow);
  }
  CloseLastFrame();

  PageColumn.UseWholePage();
  Content.BalanceTo(0);
  if (PageColumn.GetHeightBelow() > 0) {
    PageColumn.MoveBelowAll();
    Run.NoteContentOnPage();
  }
  if (breaksAfter && !Tree.ReportFooters().empty()) Run.NewPage();
}

bool CPrntDetailGrid::BeginFirstPage() {
  breaks_ = 0;
  Repeated.BeginPass();
  Content.BeginPageColumn();  // The pass before has left its last rows.
  const auto hasRoom = [&] { return Room.SufficesToBegin(Titles.StandFirst(), GetFirstRows()); };
  const bool beginsHere = hasRoom();
  if (!beginsHere) Run.NewPage();
  Content.RestartColors();
  Ranges.BeginPass();
  PageColumn.BeginPage();
  Room.BeginPage();
  BeginRoom();
  return beginsHere || hasRoom();
}

// A header above the title, and one that repeats, begin only together with the next row.
CGridRoom::FirstRows CPrntDetailGrid::GetFirstRows() {
  CGridRoom::FirstRows first{.row = Content.GetDesignHeight()};
  if (Run.IsPageFresh() || Rows.Count() == 0) return first;
  const auto titleBelow = [&](std::int32_t row) {
    return Groups[Rows[row].group].Header->GetTitleHeight();
  };
  std::int32_t headersAboveTitle = CountHeadersAboveTitle(), row = 0;
  for (std::int32_t next = 0; next < Rows.Count() && !Rows.IsRecord(next); ++next) {
    if (titleBelow(next) == 0) continue;
    headersAboveTitle = next + 1;
    first.haveTitle = true;
  }
  for (; row + 1 < Rows.Count() && !Rows.IsRecord(row); ++row) {
    const CPrntGroupSection& header = Groups.SectionOf(Rows[row]);
    const std::int32_t height = RowHeights.Foresee(row);
    const bool needsNext =
        (row < headersAboveTitle || header.RepeatOnPage) && !header.BreaksPageAfter();
    if (!needsNext) {
      first.row = std::max(height, first.row - first.headers);
      return first;
    }
    first.headers += height + titleBelow(row);
  }
  if (row == 0) first.beside = Ranges.GetHeightBesideFirstRow();
  if (Columns.PageColumns.FillsAcross()) {
    first.row = Filler.ForeseeHeightAcross(row);
  } else if (!Content.Content.KeepTogether) {
    first.mayBeDivided = true;
  } else if (!Content.SharesPage()) {
    first.row = RowHeights.Foresee(row);
  }
  return first;
}

// On the first page, the title stands below as many headers as repeat, as it will on the later
// ones.
std::int32_t CPrntDetailGrid::CountHeadersAboveTitle() const {
  if (!Titles.StandFirst() || Title.IsBeforeHeaders() || !Ranges.IsEmpty()) return 0;
  const auto count = std::ranges::count_if(Groups.RepeatedHeaders, &CPrntGroupHeader::IsShown);
  return std::min(static_cast<std::int32_t>(count), Rows.Count());
}

std::int32_t CPrntDetailGrid::OutputHead(bool hasRoom) {
  rowWithTitle_ = -1;
  const bool isTitleFirst = Titles.StandFirst();
  if (isTitleFirst && Title.IsBeforeHeaders()) Titles.Print();
  Repeated.OutputPageGroupHeaders();
  std::int32_t row = 0;
  for (const std::int32_t count = CountHeadersAboveTitle(); row < count;) OutputRow(row++);
  // Those headers may have begun a new page, which has the title already.
  if (isTitleFirst && !Title.IsBeforeHeaders() && !Titles.AreInFrame()) Titles.Print();
  // What is higher than foreseen may have no room below the titles.
  const bool isForeseen =
      hasRoom && Title.GetHeight() <= Title.GetDesignHeight() && RowHeights.ForeseesRowsTo(row);
  if (isForeseen && isTitleFirst && Title.IsShown() && Definition->ColumnTitle->KeepTogether)
    rowWithTitle_ = row;
  return row;
}

void CPrntDetailGrid::OutputRowsFrom(std::int32_t row) {
  Filler.BalancePage();
  const std::int32_t end =
      Definition->AppendBlankRowAtLast ? Rows.Count() : Rows.GetFirstOfLastFooters();
  while (row < end) OutputRow(row++);
  // Footers beside which a header stands belong to its records, so blank rows come after them.
  const bool hasBlankRows = Columns.AppendsBlankRows(), waits = Ranges.IsAnyOpen();
  if (hasBlankRows && !waits) BlankRows.Append();
  while (row < Rows.Count()) OutputRow(row++);
  if (hasBlankRows && waits) BlankRows.Append();
  Filler.CompleteColumns();
  Repeated.OutputPageGroupFooters();
  Repeated.OutputRepeatedFooters();
}

// Only here does the counting pass learn that the frames of this page must leave room for the
// report footers. The drawing pass then knows it from the first page column on.
void CPrntDetailGrid::CloseLastFrame() {
  const bool grows = Frame.GrowsToBottom();
  if (grows && !Run.Drawing) Room.PlanReportFooters(PageColumn.GetHeightBelow());
  CloseFrameAtBottom();
  // Report footers that have no room here begin the next page.
  if (grows && !Room.HoldsReportFooters()) PageColumn.NoteBottom(Room.GetBottom());
}

// --- rows ------------------------------------------------------------------------------------

void CPrntDetailGrid::OutputRow(std::int32_t row) {
  const auto& entry = Rows[row];
  Rows.ShowRow(row);
  Ranges.BeginAt(row);
  CGroupPages* const pages = entry.group >= 0 ? Groups[entry.group].GetPages() : nullptr;
  if (pages && entry.kind == DetailRowKind::GroupHeader) pages->Open(entry.record);
  if (entry.kind != DetailRowKind::GroupFooter) Room.ReserveForNextInstance();
  if (!Ranges.HidesRow(row)) {
    Rows.IsRecord(row) ? OutputRecord() : OutputGroupRow(Groups.SectionOf(entry));
  } else if (Rows.IsRecord(row)) {
    Repeated.AddRecordToPageGroups();  // The sums count hidden records too.
  }
  if (pages && entry.kind == DetailRowKind::GroupFooter) pages->Close();
  const bool breaks = Ranges.EndAt(row);
  if (breaks && !Run.IsPageFresh()) NextPageColumn();
}

void CPrntDetailGrid::OutputRecord() {
  // The handler of a footer that was asked ahead may count the records above it.
  if (AskedAhead.row != Rows.Current()) AskedAhead = {};
  const bool isPlaced = Content.IsPlacedBeside();
  if (!isPlaced) {
    const CRowCursor::Placing placing(Rows, Content);
    if (!Filler.PrepareAcrossRow()) NewPage();
    Filler.BeginAcrossRow();
    Content.Generate();
  }
  if (!Content.IsVisible()) return;
  const bool hasItsShare = !isPlaced && Filler.CountRecord(Content.IsPlacedBeside());
  if (Content.CountRecord() || hasItsShare) NextPageColumn();
}

void CPrntDetailGrid::OutputGroupRow(CPrntGroupSection& section) {
  const CPrntGroup& group = section.Group;
  {
    const CRowCursor::Placing placing(Rows, section);
    if (Groups.PageColumnGroup) Ranges.Interrupt(Rows.Current());
    Filler.CompleteColumns();
    Ranges.Continue();
    section.Generate();
  }
  if (&section != group.Footer.get() || Rows.IsLast()) return;
  if (Rows.GetLastFooterFrom(Rows.Current()) != Rows.Current()) return;
  if (Groups.EndsPage(Rows) && !Run.IsPageFresh()) NewPage();
  // The next instance has no header that its titles could follow.
  if (Groups.PageColumnGroup && Titles.StandFirst()) Titles.Print();
}

// --- breaks ----------------------------------------------------------------------------------

// The first function ends the old page or page column, while the data stands on the last row there.
// The second begins the new one, while the data stands on the row to come.
template <class Leave, class Enter>
void CPrntDetailGrid::Break(const Leave& leave, const Enter& enter) {
  if (Rows.HoldsPage()) return;
  ++breaks_;
  const std::int32_t present = Rows.Current(), coming = Rows.GetComingRow();
  const bool isRowInPieces = Rows.IsPlacedInPart();
  {
    const CRowCursor::Hold hold(Rows);
    Ranges.Interrupt(coming);
    Rows.ShowRow(Rows.GetPlacedRow());
    leave();
    const CRowCursor::Entering entering(Rows, coming);
    enter();
    Ranges.Continue();
  }
  Run.CountPageAsFresh();
  Rows.ShowRow(present);
  if (isRowInPieces) Content.MeasureRoom();
  auto* const section = Rows.GetWaitingSection();
  if (!section) return;
  // A record that waits becomes the first one of a row on the new page.
  if (section == &Content) Filler.BeginAcrossRow();
  section->FitToPlace();
}

void CPrntDetailGrid::NewPage() {
  if (Run.PageSet.Endless) return;
  const auto leave = [&] {
    Filler.CompleteColumns();
    ClosePageColumn();
    Repeated.OutputRepeatedFooters();
    CloseFrameAtBottom();
    PageColumn.MoveBelowAll();
    PageColumn.UseWholePage();
    Run.ClosePage();
  };
  Break(leave, [&] {
    Run.NewPage();
    // The handlers of a page may set back what those of rows count.
    if (Run.Report.HandlesPages()) AskedAhead = {};
    Content.BalanceTo(0);
    for (const auto& group : Groups) group->BeginPage();
    PageColumn.BeginPage();
    Room.BeginPage();
    BeginRoom();
    Repeated.OutputTopOfPageColumn();
    Repeated.OutputTopOfPage();
    Filler.BalancePage();
  });
}

void CPrntDetailGrid::NextPageColumn() {
  if (Columns.PageColumns.FillsAcross() || Columns.PageColumns.IsLast()) return NewPage();
  const auto leave = [&] {
    if (Groups.PageColumnGroup) return Filler.EndColumnOfInstance();
    ClosePageColumn();
    // The counting pass does not know yet how far the frame may grow; see CloseLastFrame.
    Run.Drawing ? CloseFrameAtBottom() : Frame.Close();
  };
  Break(leave, [&] {
    Room.NotePageUsed();
    PageColumn.Advance();
    BeginRoom();
    Repeated.OutputTopOfPageColumn();
  });
}

bool CPrntDetailGrid::ForceNewPage() {
  auto* const section = Rows.GetSection();
  if (section && section->GetState() != CPrntSectionRoot::State::Placing) section->NewPage();
  return Rows.IsWalking();
}

void CPrntDetailGrid::ClosePageColumn() {
  if (Columns.AppendsBlankRows()) BlankRows.FillPageColumn();
  Repeated.OutputPageGroupFooters();
}

void CPrntDetailGrid::CloseFrameAtBottom() {
  if (Frame.HasBegun() && Frame.GrowsToBottom()) {
    if (const std::int32_t room = Room.TakeRest(); room > 0) Frame.ExtendRows(room);
  }
  Frame.Close();
}

// Every page and every page column begins with this.
void CPrntDetailGrid::BeginRoom() {
  Content.BeginPageColumn();
  BlankRows.BeginPageColumn();
  Filler.BeginPageColumn();
  // The page columns of an instance share one frame, which goes on.
  if (Groups.PageColumnGroup && Columns.PageColumns.Current > 0) return;
  Titles.BeginFrame();
  Room.ReserveRepeatedFooters();
}

}  // namespace ZRPrint
