#include "Print/Grid/CPrntDetailGrid.h"

#include <algorithm>
#include <stdexcept>

#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Messages/CZRException.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;
using ZRReuse::ScopedValue;

CPrntDetailGrid::CPrntDetailGrid(CPrntReport& tree, CPrntColumns& columns)
    : Tree(tree),
      Run(tree.Run),
      Definition(&columns.Grid),
      Columns(columns),
      Title(*this),
      Content(*this),
      Groups(CreateGroups()),
      Rows(Definition->RowList),
      Ranges(*this) {
  const auto groups = static_cast<std::int32_t>(Groups.size());
  if (std::ranges::any_of(Rows, [=](const auto& row) { return row.group >= groups; })) {
    throw std::runtime_error("a group was removed after the data had been prepared");
  }
  for (const auto& group : Groups) {
    if (group->IsPageGroup) {
      if (Columns.IsPlainList) continue;
      pageGroupHeaders_.push_back(group->Header.get());
      pageGroupFooters_.push_back(group->Footer.get());
      continue;
    }
    if (group->Header->RepeatOnPage && group->Header->IsVisible() && !group->OccupiesColumns) {
      repeatedHeaders_.push_back(group->Header.get());
    }
    if (group->Footer->RepeatOnPage && group->Footer->IsVisible()) {
      repeatedFooters_.push_back(group->Footer.get());
    }
    if (group->IsOrdinary() && Columns.PageColumns.PerGroup) PageColumnGroup = group.get();
  }
  SettleTitle();
  Content.ListCells();
  const auto isFooter = [](const auto& row) { return row.kind == DetailRowKind::GroupFooter; };
  const auto last = std::find_if_not(Rows.rbegin(), Rows.rend(), isFooter);
  firstOfLastFooters_ = static_cast<std::int32_t>(Rows.rend() - last);
}
CPrntDetailGrid::~CPrntDetailGrid() = default;

std::vector<std::unique_ptr<CPrntGroup>> CPrntDetailGrid::CreateGroups() {
  std::vector<std::unique_ptr<CPrntGroup>> groups;
  for (const auto& group : *Definition->Groups) {
    groups.push_back(std::make_unique<CPrntGroup>(*this, *group, groups.size()));
  }
  return groups;
}

// When the column titles repeat in this run, and which header they follow.
void CPrntDetailGrid::SettleTitle() {
  std::int32_t& style = Title.RepeatStyle;
  if (PageColumnGroup) style = zrrsOnGroupHeader | zrrsOnPage;
  // The titles of page columns stand side by side there.
  const bool together = FillsAcross() || Columns.PageColumns.Count == 1;
  if (together && Title.Repeats(zrrsOnPageColumn)) {
    style = (style & ~zrrsOnPageColumn) | zrrsOnPage;
  }
  const bool mayRepeat =
      !Run.Cells || Run.Cells->Layout().RepeatsTitle || Columns.PageColumns.Count > 1;
  if (!mayRepeat && Title.Repeats(zrrsOnPage)) style = zrrsNone;
  if (!Title.Repeats(zrrsOnGroupHeader)) return;

  const CPrntGroup* follows = PageColumnGroup;
  for (const auto& group : Groups) {
    if (PageColumnGroup) break;
    if (group->IsOrdinary() && group->Header->IsShown()) follows = group.get();
  }
  for (const auto* const header : pageGroupHeaders_) {
    if (!follows && header->IsShown()) follows = &header->Group;
  }
  if (follows) {
    follows->Header->TitleFollows = true;
  } else if (Columns.IsPlainList || std::ranges::all_of(Groups, &CPrntGroup::OccupiesColumns)) {
    style &= ~zrrsOnGroupHeader;
  }
}

void CPrntDetailGrid::LayoutCells() {
  Title.LayoutCells();
  Content.LayoutCells();
  for (const auto& group : Groups) {
    group->Header->LayoutCells();
    group->Footer->LayoutCells();
  }
}

// --- the whole grid --------------------------------------------------------------------------

void CPrntDetailGrid::BeginPass() {
  auto& records = *Definition->Recordset;
  if (records.Store()) records.First();           // for what stands before the grid
  if (Title.IsPageRepeated()) Title.BeginPass();  // else it keeps the height that was counted
  Content.BeginPass();
  for (const auto& group : Groups) group->BeginPass();
}

void CPrntDetailGrid::Generate() {
  if (!Run.Drawing) CheckRoom();
  const ZRNewPageStyle newPage = Definition->NewPage;
  const bool isBefore = newPage == zrnpsBefore || newPage == zrnpsBeforeAfter;
  if (!Run.IsPageOpen() || (isBefore && !Run.IsPageFresh())) Run.NewPage();

  const ScopedValue row(Definition->CurrentRow, -1);
  const ScopedValue generating(isGenerating_, true);
  if (!HasRoomToBegin()) Run.NewPage();
  isPageUsed_ = false;
  pageIndex_ = -1;
  lowestY_ = 0;
  Content.RowsPrinted = 0;
  Ranges.BeginPass();
  SetPageColumn(0);
  BeginRoom();
  columnsTop_ = Run.GetY();
  MarkInstanceTop();
  const std::int32_t firstRow = OutputHead();
  if (Run.Style == zrpgsOnlyForm) {  // without any data it has blank rows down to its end
    Content.AppendBlankRows();
    OutputPageGroupFooters();
  } else {
    OutputRows(firstRow);
  }
  CloseLastFrame();

  UseWholePage();
  Content.BalancedRows = 0;
  const bool isAfter = newPage == zrnpsAfter || newPage == zrnpsBeforeAfter;
  if (isAfter && !Tree.ReportFooters().empty()) {
    Run.NewPage();
  } else if (lowestY_ > Run.GetY()) {
    Run.MoveBelow(lowestY_);
    Run.NoteContentOnPage();
  }
}

// What repeats on every page must leave room for records.
void CPrntDetailGrid::CheckRoom() {
  const std::int32_t available = Run.Layout.GetPageContentHeight() -
                                 Tree.GetRepeatedHeadersHeight() - Tree.GetRepeatedFootersHeight();
  std::int64_t needed = Title.GetDesignHeight();
  const std::int32_t row = Content.GetDesignHeight();
  if (Content.Content.KeepTogether && row < available / 5) needed += row;
  for (const auto* const header : repeatedHeaders_) needed += header->GetDesignHeight();
  for (const auto* const footer : repeatedFooters_) needed += footer->GetDesignHeight();
  needed = needed * std::ssize(Columns.Groups) + TopBorder() + BottomBorder();
  if (available < needed) throw ZRReuse::CZRException(kPageTooSmall);
}

// What stands above the first row is not divided. Room that is shared, among page columns or among
// the rows of a page, must hold a row at least.
bool CPrntDetailGrid::HasRoomToBegin() {
  if (Run.IsPageFresh() && !Run.IsOnUsedPage()) return true;
  std::int32_t needed =
      IsTitleFirst() && Definition->ColumnTitle->KeepTogether ? Title.GetDesignHeight() : 0;
  // The titles of a sub-report do not stand alone at the bottom of its parent's page either.
  const bool needsRow = Run.IsOnUsedPage() && Content.Content.KeepTogether && RowCount() > 0;
  if (Columns.PageColumns.Count > 1 || Content.SharesPage() || needsRow)
    needed += Content.GetDesignHeight();
  for (const auto* const header : pageGroupHeaders_)
    needed += header->GetDesignHeight() + header->GetTitleHeight();
  for (const auto* const footer : pageGroupFooters_) needed += footer->GetDesignHeight();
  if (needed == 0) return true;
  for (const auto* const footer : repeatedFooters_) needed += footer->GetDesignHeight();
  needed = needed * static_cast<std::int32_t>(Columns.Groups.size()) +
           2 * (TopBorder() + BottomBorder());
  return needed <= Run.PageBlankHeight() - Tree.GetRepeatedFootersHeight();
}

std::int32_t CPrntDetailGrid::OutputHead() {
  const bool isTitleFirst = IsTitleFirst();
  if (isTitleFirst && Title.IsBeforeHeaders()) PrintTitle();
  OutputPageGroupHeaders();
  std::int32_t row = 0;
  if (!isTitleFirst || Title.IsBeforeHeaders()) return row;
  // Below the headers that repeat, as on the later pages.
  for (const auto* const header : repeatedHeaders_) {
    if (header->IsShown() && row < RowCount() && Ranges.IsEmpty()) OutputRow(row++);
  }
  if (!titleBottom_) PrintTitle();  // unless they have begun a page that has it
  return row;
}

void CPrntDetailGrid::OutputRows(std::int32_t row) {
  BalancePage();
  const std::int32_t end = Definition->AppendBlankRowAtLast ? RowCount() : firstOfLastFooters_;
  while (row < end) OutputRow(row++);
  // Footers beside which a header stands belong to its records.
  const bool hasBlankRows = AppendsBlankRows(), waits = Ranges.IsAnyOpen();
  if (hasBlankRows && !waits) Content.AppendBlankRows();
  while (row < RowCount()) OutputRow(row++);
  if (hasBlankRows && waits) Content.AppendBlankRows();
  LeavePageColumns();
  OutputPageGroupFooters();
  OutputRepeatedFooters();
}

// --- rows ------------------------------------------------------------------------------------

void CPrntDetailGrid::ShowRow(std::int32_t row) {
  row = Definition->CurrentRow = std::min(row, RowCount() - 1);
  if (row >= 0) Definition->MoveToRow(Rows[row]);
}

CPrntDetailGrid::Excursion::Excursion(CPrntDetailGrid& grid, std::int32_t row)
    : grid_(grid), present_(grid.Definition->CurrentRow), holds_(grid.holdsPage_, true) {
  grid.ShowRow(row);
}

CPrntDetailGrid::Excursion::~Excursion() {
  try {
    grid_.ShowRow(present_);
  } catch (...) {  // a handler has taken the data away, which the next row finds as well
  }
}

bool CPrntDetailGrid::IsPlacing(const CPrntDetailChildSectionBase& section) const {
  return section_ == &section && !holdsPage_;
}

std::int32_t CPrntDetailGrid::GetComingRow() const {
  const bool isPlaced = !section_ || section_->GetState() == CPrntSectionRoot::State::Placed;
  return Definition->CurrentRow + isPlaced;
}

std::int32_t CPrntDetailGrid::GetPlacedRow() const {
  const bool isPlacedInPart = section_ && section_->GetPieceIndex() > 0;
  return isPlacedInPart ? Definition->CurrentRow : GetComingRow() - 1;
}

bool CPrntDetailGrid::IsAmongLastFooters(std::int64_t rowsLater) const {
  return Definition->CurrentRow + rowsLater >= firstOfLastFooters_;
}

bool CPrntDetailGrid::NextRowBreaksPage() const {
  const std::int32_t next = Definition->CurrentRow + 1;
  if (next >= RowCount() || Rows[next].kind == DetailRowKind::Content) return false;
  return SectionOf(Rows[next]).BreaksPageBefore();
}

CPrntGroupSection& CPrntDetailGrid::SectionOf(const ZRDefine::DetailRowEntry& row) const {
  const CPrntGroup& group = *Groups[row.group];
  if (row.kind == DetailRowKind::GroupHeader) return *group.Header;
  return *group.Footer;
}

std::int32_t CPrntDetailGrid::GetRowHeight(std::int32_t row) {
  const bool isRecord = Rows[row].kind == DetailRowKind::Content;
  if (isRecord && Content.SharesPage()) return std::max(Content.GetNeededHeight(), 1);
  CPrntDetailChildSectionBase& section =
      isRecord ? static_cast<CPrntDetailChildSectionBase&>(Content) : SectionOf(Rows[row]);
  if (section.HasFixedHeight()) return section.GetHeightAhead();
  rowHeights_.resize(Rows.size(), -1);
  if (rowHeights_[row] < 0) {
    const Excursion ahead(*this, row);
    rowHeights_[row] = section.GetHeightAhead();
  }
  return rowHeights_[row];
}

void CPrntDetailGrid::OutputRow(std::int32_t row) {
  const auto& entry = Rows[row];
  ShowRow(row);
  Ranges.BeginAt(row);
  CGroupPages* const pages =
      entry.group >= 0 && Groups[entry.group]->Pages ? &*Groups[entry.group]->Pages : nullptr;
  if (pages && entry.kind == DetailRowKind::GroupHeader) pages->Open(entry.record);
  if (!Ranges.HidesRow(row)) {
    entry.kind == DetailRowKind::Content ? OutputRecord() : OutputGroupRow(SectionOf(entry));
  }
  if (pages && entry.kind == DetailRowKind::GroupFooter) pages->Close();
  Ranges.EndAt(row);
}

void CPrntDetailGrid::OutputRecord() {
  isRowInPieces_ = false;
  {
    const PlacedSection placed(*this, Content);
    BeginAcrossRow();
    Content.Generate();
  }
  if (!Content.IsVisible()) return;
  EndAcrossRow();
  BalanceInstance();
  ++rowsInColumn_;
  const bool hasShare = rowsInColumn_ == rowsPerColumn_ && !Columns.PageColumns.IsLast();
  if (Content.CountRow() || hasShare) NextPageColumn();
}

void CPrntDetailGrid::CountPageOfGroups() {
  if (holdsPage_) return;  // it only repeats
  for (const auto& group : Groups) {
    if (group->Pages) group->Pages->CountPage();
  }
}

void CPrntDetailGrid::ShowInstance(const CPrntGroup& group, std::int32_t instance,
                                   DetailRowKind end) {
  Definition->MoveToRow({end, static_cast<std::int32_t>(group.Index), instance});
}

void CPrntDetailGrid::ProcessRecord() {
  {
    const ScopedValue between(Run.HostMayBreak, true);
    Run.Report.RaisePageProcessRecord(*Definition->Recordset);
  }
  if (Run.Drawing) return;
  for (const auto* const header : pageGroupHeaders_)
    header->Group.Definition->_ProcessGroupRecord();
}

void CPrntDetailGrid::OutputGroupRow(CPrntGroupSection& section) {
  const CPrntGroup& group = section.Group;
  {
    const PlacedSection placed(*this, section);
    if (PageColumnGroup) Ranges.Interrupt(Definition->CurrentRow);
    LeavePageColumns();
    Ranges.Continue();
    section.Generate();
  }
  if (&section != group.Footer.get()) return;
  // Each instance of the outermost such group ends a page.
  const bool endsPage = !repeatedFooters_.empty() && repeatedFooters_.front() == &section;
  if (endsPage && !IsLastRow() && !Run.IsPageFresh()) NewPage();
  // The next instance has no header that they could follow.
  if (&group == PageColumnGroup && IsTitleFirst() && !IsLastRow()) PrintTitle();
}

}  // namespace ZRPrint
