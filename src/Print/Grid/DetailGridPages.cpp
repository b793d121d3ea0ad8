// How the detail grid goes on on the next page or in the next page column, and what repeats there.
#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Messages/CZRException.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;
using ZRReuse::ScopedValue;

// --- breaks ----------------------------------------------------------------------------------

// The turn leaves the old place, shows the coming row with the function it gets, and starts the
// new place.
template <class Turn>
void CPrntDetailGrid::Break(const Turn& turn) {
  // A turn prints titles, headers and footers, and none of them may begin another turn inside it.
  // BeginRoom sets the same flag while it measures.
  if (holdsPage_) return;
  // Both are read before the first ShowRow, which changes the current row.
  const std::int32_t present = Definition->CurrentRow, coming = GetComingRow();
  // EndAcrossRow reads this: after a record in pieces it goes back to the first page column
  // instead of on to the next.
  isRowInPieces_ = section_ && section_->GetPieceIndex() > 0;
  {
    const ScopedValue holds(holdsPage_, true);
    Ranges.Interrupt(coming);
    // What closes the old place shows the row that was placed there, not the one that is still to
    // come.
    ShowRow(GetPlacedRow());
    turn([&] { ShowRow(coming); });
    Ranges.Continue();
  }
  Run.CountPageAsFresh();
  ShowRow(present);
  // The section is at work on the row that is still to come and has no piece yet, so it can be
  // fitted to the room of the new place. One that is already in pieces is left as it is.
  const bool waits = section_ && section_->GetState() != CPrntSectionRoot::State::Idle &&
                     GetComingRow() == present && section_->GetPieceIndex() < 0;
  if (waits) section_->FitToPlace();
}

void CPrntDetailGrid::NewPage() {
  if (Run.PageSet.Endless) return;
  Break([&](const auto& showComingRow) {
    // Page columns are completed first, then come the footers of page groups and the repeated
    // ones, and the frame closes around them. MoveBelow then passes the longest page column before
    // the page itself is closed.
    LeavePageColumns();
    ClosePageColumn();
    OutputRepeatedFooters();
    CloseFrame(Grow::ToBottom);
    Run.MoveBelow(lowestY_);
    UseWholePage();
    Run.ClosePage();

    // The repeated titles and headers choose what to print by the current row, so the coming one
    // must be shown before the new page starts.
    showComingRow();
    Run.NewPage();
    isPageUsed_ = false;
    Content.BalancedRows = 0;
    SetPageColumn(0);
    columnsTop_ = Run.GetY();
    // This sets up the room, which StartPage needs for its titles and headers.
    StartPageColumn();
    StartPage();
  });
}

void CPrntDetailGrid::NextPageColumn() {
  const CPageColumns& pages = Columns.PageColumns;
  // Rows that fill across change their page column in EndAcrossRow, so a break leads them straight
  // to a new page.
  if (FillsAcross() || pages.IsLast()) return NewPage();
  Break([&](const auto& showComingRow) {
    if (PageColumnGroup) {
      // StartPageColumn begins the count of rows anew, so the longest column is kept here for
      // LeaveInstanceColumns.
      rowsInLongestColumn_ = std::max(rowsInLongestColumn_, Content.RowsOnPage);
    } else {
      ClosePageColumn();
      CloseFrame(Run.Drawing ? Grow::ToBottom : Grow::No);  // see CloseLastFrame
    }
    lowestY_ = std::max(lowestY_, Run.GetY());
    showComingRow();
    // A further page column is no longer the most room there is: HasMostRoom now answers false,
    // unless a new page cannot be had, and a section may still move on.
    isPageUsed_ = true;
    SetPageColumn(pages.Current + 1);
    Run.ReturnTo(columnsTop_);
    StartPageColumn();
  });
}

// Answers whether a break would gain nothing: the page is fresh, and either nothing has used it
// before or no new page can be had, because one is being turned or the page is endless.
bool CPrntDetailGrid::HasMostRoom() const {
  const bool isUsed = isPageUsed_ || Run.IsOnUsedPage();
  return Run.IsPageFresh() && (!isUsed || holdsPage_ || Run.PageSet.Endless);
}

bool CPrntDetailGrid::ForceNewPage() {
  if (section_ && section_->GetState() != CPrntSectionRoot::State::Placing) section_->NewPage();
  return isGenerating_;
}

void CPrntDetailGrid::ClosePageColumn() {
  // The blank rows go above the footers, which GetRemainingHeight still counts as due at this
  // point.
  if (AppendsBlankRows()) Content.FillBlankRows();
  OutputPageGroupFooters();
}

void CPrntDetailGrid::StartPageColumn() {
  const CPageColumns& pages = Columns.PageColumns;
  BeginRoom();
  // With a single page column or one frame around them all, titles and headers stand once for the
  // page, and StartPage prints them.
  if (pages.Count == 1 || pages.IsFramedAsWhole()) return;
  const bool hasTitle = Title.Repeats(zrrsOnPageColumn);
  if (hasTitle && Title.IsBeforeHeaders()) RepeatTitle();
  OutputPageGroupHeaders();
  if (hasTitle && !Title.IsBeforeHeaders()) RepeatTitle();
}

void CPrntDetailGrid::StartPage() {
  lowestY_ = 0;
  for (const auto& group : Groups) group->InstancesOnPage = 0;
  MarkInstanceTop();
  const bool hasTitle = IsTitleDue();
  if (hasTitle && Title.IsBeforeHeaders()) RepeatTitle();
  OutputPageGroupHeaders();
  OutputRepeatedHeaders(hasTitle && !Title.IsBeforeHeaders());
  if (hasTitle && !Title.IsBeforeHeaders()) RepeatTitle();
  // This comes last, because it divides the height that the titles and headers have left.
  BalancePage();
}

// --- column titles ---------------------------------------------------------------------------

bool CPrntDetailGrid::IsTitleFirst() const {
  if (!Title.Repeats(zrrsOnGroupHeader)) return true;
  return PageColumnGroup && !PageColumnGroup->Header->IsShown() &&
         !PageColumnGroup->Footer->RepeatOnPage && !PageColumnGroup->Footer->BreaksPageAfter();
}

// At the top of a page. Titles that follow a header may stand there only above its records.
bool CPrntDetailGrid::IsTitleDue() const {
  if (!Title.Repeats(zrrsOnPage) || IsOver()) return false;
  if (!Title.Repeats(zrrsOnGroupHeader)) return true;
  // Searching from the back finds the innermost ordinary group. If its header is repeated, the
  // title is left to that header.
  const auto group = std::find_if(Groups.rbegin(), Groups.rend(),
                                  [](const auto& other) { return other->IsOrdinary(); });
  const bool followsHeader = group != Groups.rend() && (*group)->Header->RepeatOnPage;
  const std::int32_t row = Definition->CurrentRow;
  return !followsHeader && (row < 0 || Rows[row].kind == DetailRowKind::Content);
}

void CPrntDetailGrid::RepeatTitle() {
  // One that needed this page has begun it itself.
  if (Title.GetState() != CPrntSectionRoot::State::Idle) return;
  // A title that fills the remaining height leaves nothing for records, and the next page would be
  // no better. With 200 left, a title of 200 throws and one of 199 is printed.
  if (Title.IsVisible() && Title.GetHeight() >= GetRemainingHeight()) {
    throw ZRReuse::CZRException(kPageTooSmall);
  }
  PrintTitle();
}

void CPrntDetailGrid::PrintTitleAboveRecords() {
  if (!FillsAcross() || PageColumnGroup) return PrintTitle();
  // Titles stand only above page columns that get a record: with four page columns and two records
  // to come, two are printed.
  PrintTitle(CountRecordsFrom(GetComingRow(), Columns.PageColumns.Count));
}

void CPrntDetailGrid::PrintTitle(std::int32_t pageColumns) {
  if (titleBottom_ == Run.GetY()) return;  // a break has repeated it just now
  Title.Generate();
  titleBottom_ = Run.GetY();
  const CPageColumns& pages = Columns.PageColumns;
  if (!pages.IsFramedAsWhole() || !Title.IsShown()) return;
  // One for each page column, side by side.
  for (std::int32_t column = 1; column < std::min(pageColumns, pages.Count); ++column) {
    SetPageColumn(column);
    // The further titles start at the top of the first, which is its bottom less its height.
    Run.ReturnTo(*titleBottom_ - Title.GetHeight());
    Title.PlaceWhole();
  }
  SetPageColumn(0);
  // The rows of the page columns begin below the titles.
  columnsTop_ = Run.GetY();
}

// --- headers and footers on every page -------------------------------------------------------

// The counting pass forms the instance of each page; the others find it again.
void CPrntDetailGrid::OutputPageGroupHeaders() {
  // Footers that are still due show that the headers of this place are printed. So StartPage can
  // call this again after StartPageColumn without repeating them.
  if (!duePageGroupFooters_.empty() || pageGroupHeaders_.empty()) return;
  duePageGroupFooters_ = pageGroupFooters_;
  // Each pass counts the places in the same order, so the index finds the instance that the
  // counting pass formed.
  ++pageIndex_;
  for (CPrntGroupHeader* const header : pageGroupHeaders_) {
    const Excursion excursion(*this, Definition->CurrentRow);
    if (Run.Drawing) {
      ShowInstance(header->Group, pageIndex_);
    } else {
      header->Group.Definition->_BeginOneGroup();
    }
    header->OutputRepeated();
    if (header->TitleFollows) RepeatTitle();
  }
}

void CPrntDetailGrid::OutputPageGroupFooters() {
  while (!duePageGroupFooters_.empty()) {
    CPrntGroupFooter& footer = *duePageGroupFooters_.front();
    // The footer leaves the list before it is placed, so that GetRemainingHeight does not hold
    // room for it twice.
    duePageGroupFooters_.erase(duePageGroupFooters_.begin());
    const Excursion excursion(*this, Definition->CurrentRow);
    if (Run.Drawing) {
      ShowInstance(footer.Group, pageIndex_, DetailRowKind::GroupFooter);
    } else {
      footer.Group.Definition->_EndOneGroup();
    }
    footer.OutputRepeated();
  }
}

void CPrntDetailGrid::OutputPageGroupsInside(const CPrntGroup& group) {
  // Index + 1 is the next group inwards. The innermost group has none, and nothing is printed for
  // it.
  const std::size_t next = group.Index + 1;
  if (next < Groups.size() && Groups[next]->IsPageGroup) OutputPageGroupFooters();
}

void CPrntDetailGrid::OutputRepeatedHeaders(bool areAboveTitle) {
  if (IsOver() || Definition->CurrentRow < 0) return;
  const auto& row = Rows[Definition->CurrentRow];
  for (CPrntGroupHeader* const header : repeatedHeaders_) {
    const CPrntGroup& group = header->Group;
    const auto index = static_cast<std::int32_t>(group.Index);
    // A record lies inside every group, a header or footer row only inside the groups further out:
    // a row of group 2 repeats the headers of groups 0 and 1. The header of group 2 is added when
    // the row is its shown footer, but not when the row is that header itself.
    const bool isInside = row.kind == DetailRowKind::Content || index < row.group;
    const bool isOwnFooter =
        row.kind == DetailRowKind::GroupFooter && index == row.group && group.Footer->IsShown();
    if (!isInside && !isOwnFooter) continue;
    if (!areAboveTitle && !header->TitleFollows) Ranges.Continue(group.Index);
    group.Definition->MoveToCurrentRecord();
    header->OutputRepeated();
    if (header->TitleFollows && row.kind == DetailRowKind::Content) RepeatTitle();
  }
}

// The innermost first. They show the last record of the instance that the page ends with.
void CPrntDetailGrid::OutputRepeatedFooters() {
  if (Definition->CurrentRow < 0) return;
  while (!dueRepeatedFooters_.empty()) {
    // The list runs from the outermost group inwards, so taking from its end prints the innermost
    // footer first.
    CPrntGroupFooter& footer = *dueRepeatedFooters_.back();
    dueRepeatedFooters_.pop_back();
    const Excursion excursion(*this, Definition->CurrentRow);
    auto& group = *footer.Group.Definition;
    group.MoveToCurrentRecord();
    if (auto* const instances = group._Dataset()) {
      ShowInstance(footer.Group, instances->RecordNo(), DetailRowKind::GroupFooter);
    }
    footer.OutputRepeated();
  }
}

}  // namespace ZRPrint
