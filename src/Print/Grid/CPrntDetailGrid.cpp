#include "Print/Grid/CPrntDetailGrid.h"

#include <algorithm>
#include <ranges>

#include "Print/Grid/CPrntOccupyColumnGroupHeader.h"
#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Utility/CZRException.h"
#include "Reuse/Utility/ScopedValue.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;
using ZRReuse::ScopedValue;
using ScopedSection = ScopedValue<CPrntDetailChildSectionBase*>;

static CPrntOccupyColumnGroupHeader& BesideRecords(const CPrntGroup& group) {
  return static_cast<CPrntOccupyColumnGroupHeader&>(*group.Header);
}

CPrntDetailGrid::CPrntDetailGrid(CPrntReport& tree, CPrntColumns& columns)
    : Tree(tree),
      Run(tree.Run),
      Definition(&columns.Grid),
      Columns(columns),
      Title(*this),
      Content(*this) {
  for (const auto& group : *Definition->Groups) {
    Groups.push_back(std::make_unique<CPrntGroup>(*this, *group, Groups.size()));
  }
  for (const auto& group : Groups) {
    if (group->IsPageGroup) {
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
  occupants_.resize(Columns.Columns.size());
  for (const auto& group : Groups) {
    if (group->OccupiesColumns) BesideRecords(*group).OccupyColumns(occupants_);
  }
  Content.ListCells(occupants_);
  const auto isFooter = [](const auto& row) { return row.kind == DetailRowKind::GroupFooter; };
  const auto last = std::find_if_not(Rows().rbegin(), Rows().rend(), isFooter);
  lastFooters_ = static_cast<std::int32_t>(last - Rows().rbegin());
}
CPrntDetailGrid::~CPrntDetailGrid() = default;

// When the column titles repeat in this run, and which header they follow.
void CPrntDetailGrid::SettleTitle() {
  std::int32_t& style = Title.RepeatStyle;
  if (PageColumnGroup) style = zrrsOnGroupHeader | zrrsOnPage;
  // The titles of page columns stand side by side there.
  const bool together = FillsAcross() || Columns.PageColumns.Count == 1;
  if (together && Title.Repeats(zrrsOnPageColumn)) {
    style = (style & ~zrrsOnPageColumn) | zrrsOnPage;
  }
  if (!Title.Repeats(zrrsOnGroupHeader)) return;

  const CPrntGroup* follows = PageColumnGroup;
  for (const auto& group : Groups) {
    if (PageColumnGroup) break;
    if (group->IsOrdinary() && group->Header->IsShown()) follows = group.get();
  }
  for (const auto& group : Groups) {
    if (!follows && group->IsPageGroup && group->Header->IsShown()) follows = group.get();
  }
  if (follows) {
    follows->Header->TitleFollows = true;
  } else if (std::ranges::all_of(Groups, &CPrntGroup::OccupiesColumns)) {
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
  if (records.Store()) records.First();  // for what stands before the grid
}

void CPrntDetailGrid::Generate() {
  if (!Run.Drawing) CheckRoom();
  const ZRNewPageStyle newPage = Definition->NewPage;
  const bool isBefore = newPage == zrnpsBefore || newPage == zrnpsBeforeAfter;
  if (!Run.IsPageOpen() || (isBefore && !Run.PageFresh)) Run.NewPage();

  const ScopedValue row(Definition->CurrentRow, -1);
  const std::int32_t startPage = Run.GetPagesInPass(), startY = Run.Y;
  pageIndex_ = lowestY_ = 0;
  nextRange_ = 0;
  openRanges_.clear();
  BeginRoom();
  SetPageColumn(0);
  columnsTop_ = Run.Y;
  for (const auto& group : Groups) group->BeginPass();
  if (Run.Style == zrpgsOnlyForm) {
    OutputForm();
  } else {
    OutputRows();
  }
  LeavePageColumns();
  if (Run.GetPagesInPass() > startPage || Run.Y > startY) CloseFrame(Grow::AboveReportFooters);

  UseWholePage();
  Content.BalancedRows = 0;
  const bool isAfter = newPage == zrnpsAfter || newPage == zrnpsBeforeAfter;
  if (isAfter && !Tree.ReportFooters().empty()) {
    Run.NewPage();
  } else {
    Run.Y = std::max(Run.Y, lowestY_);
  }
}

// What repeats on every page must leave room for records.
void CPrntDetailGrid::CheckRoom() {
  const std::int32_t available = Run.Layout.GetPageContentHeight() -
                                 Tree.GetRepeatedHeadersHeight() - Tree.GetRepeatedFootersHeight();
  std::int32_t needed = TopBorder() + BottomBorder();
  const auto lines = static_cast<std::int32_t>(Columns.Groups.size());
  if (Title.IsVisible()) needed += lines * Title.GetDesignHeight();
  const std::int32_t row = Content.GetDesignHeight();
  if (Content.IsVisible() && Content.Content.KeepTogether && row < available / 5) {
    needed += lines * row;
  }
  for (const auto* const header : repeatedHeaders_) needed += lines * header->GetDesignHeight();
  for (const auto* const footer : repeatedFooters_) needed += lines * footer->GetDesignHeight();
  if (available < needed) throw ZRReuse::CZRException(kPageTooSmall);
}

// A form without any data has blank rows down to its end.
void CPrntDetailGrid::OutputForm() {
  if (!Title.Repeats(zrrsOnGroupHeader)) PrintTitle();
  Content.AppendBlankRows();
}

void CPrntDetailGrid::OutputRows() {
  const bool isTitleFirst = IsTitleFirst();
  if (isTitleFirst && Title.IsBeforeHeaders()) PrintTitle();
  OutputPageGroups(DetailRowKind::GroupHeader);
  std::int32_t row = 0;
  if (isTitleFirst && !Title.IsBeforeHeaders()) {
    // Below the headers that repeat, as on the later pages.
    for (const auto* const header : repeatedHeaders_) {
      if (!header->IsShown() || row >= RowCount() || !Definition->RangeList.empty()) break;
      OutputRow(row++);
    }
    PrintTitle();
  }
  BalancePage();

  const std::int32_t lastFooters = Definition->AppendBlankRowAtLast ? 0 : lastFooters_;
  while (row < RowCount() - lastFooters) OutputRow(row++);
  if (Definition->AppendBlankRow) Content.AppendBlankRows();
  while (row < RowCount()) OutputRow(row++);
  OutputPageGroups(DetailRowKind::GroupFooter);
  OutputRepeatedFooters();
}

// --- rows ------------------------------------------------------------------------------------

void CPrntDetailGrid::ShowRow(std::int32_t row) {
  Definition->CurrentRow = std::min(row, RowCount() - 1);
  Definition->MoveToRow(Definition->CurrentRow);
}

std::int32_t CPrntDetailGrid::GetComingRow() const {
  const bool isPlaced = !section_ || section_->GetState() == CPrntSectionRoot::State::Placed;
  return Definition->CurrentRow + isPlaced;
}

std::int32_t CPrntDetailGrid::GetPlacedRow() const {
  const bool isPlacedInPart = section_ && section_->GetPieceIndex() > 0;
  return isPlacedInPart ? Definition->CurrentRow : std::max(GetComingRow() - 1, 0);
}

bool CPrntDetailGrid::IsAmongLastFooters(std::int32_t rowsLater) const {
  return Definition->CurrentRow + rowsLater >= RowCount() - lastFooters_;
}

bool CPrntDetailGrid::NextRowBreaksPage() const {
  const std::int32_t next = Definition->CurrentRow + 1;
  if (next >= RowCount() || Rows()[next].kind == DetailRowKind::Content) return false;
  return SectionOf(Rows()[next]).BreaksPageBefore();
}

CPrntGroupSection& CPrntDetailGrid::SectionOf(const ZRDefine::DetailRowEntry& row) const {
  const CPrntGroup& group = *Groups[row.group];
  if (row.kind == DetailRowKind::GroupHeader) return *group.Header;
  return *group.Footer;
}

std::int32_t CPrntDetailGrid::GetRowHeight(std::int32_t row) {
  const auto& entry = Rows()[row];
  CPrntDetailChildSectionBase& section = entry.kind == DetailRowKind::Content
                                             ? static_cast<CPrntDetailChildSectionBase&>(Content)
                                             : SectionOf(entry);
  if (section.HasFixedHeight()) return section.GetHeightAhead();
  const auto present = Definition->CurrentRow;
  ShowRow(row);
  const std::int32_t height = section.GetHeightAhead();
  ShowRow(present);
  return height;
}

void CPrntDetailGrid::OutputRow(std::int32_t row) {
  ShowRow(row);
  BeginRanges();
  if (Rows()[row].kind == DetailRowKind::Content) {
    OutputRecord();
  } else {
    OutputGroupRow(SectionOf(Rows()[row]));
  }
  EndRanges();
}

void CPrntDetailGrid::OutputRecord() {
  {
    const ScopedSection current(section_, &Content);
    BeginAcrossRow();
    Content.Generate();
  }
  if (!Content.IsVisible()) return;
  EndAcrossRow();
  if (Content.CountRow()) {
    Content.ForceNewPage();
  } else if (++rowsInColumn_ == rowsPerColumn_ && !Columns.PageColumns.IsLast()) {
    NextPageColumn();
  }
}

void CPrntDetailGrid::ShowInstance(const CPrntGroup& group, std::int32_t instance) {
  Definition->MoveToRow(
      {DetailRowKind::GroupHeader, static_cast<std::int32_t>(group.Index), instance});
}

void CPrntDetailGrid::ProcessRecord() {
  {
    const ScopedValue between(Run.HostMayBreak, true);
    Run.Report.RaisePageProcessRecord(*Definition->Recordset);
  }
  if (Run.Drawing) return;
  for (const auto& group : Groups) {
    if (group->IsPageGroup) group->Definition->_ProcessGroupRecord();
  }
}

void CPrntDetailGrid::OutputGroupRow(CPrntGroupSection& section) {
  const CPrntGroup& group = section.Group;
  LeavePageColumns();
  {
    const ScopedSection current(section_, &section);
    section.Generate();
  }
  if (&section != group.Footer.get()) return;
  // Each instance of the outermost such group ends a page.
  const bool endsPage = !repeatedFooters_.empty() && repeatedFooters_.front() == &section;
  if (endsPage && !IsLastRow() && !Run.PageFresh) NewPage();
  // The next instance has no header that they could follow.
  if (&group == PageColumnGroup && IsTitleFirst() && !IsLastRow()) PrintTitle();
}

// --- group headers beside their records --------------------------------------------------------

void CPrntDetailGrid::BeginRanges() {
  const auto& ranges = Definition->RangeList;
  for (; nextRange_ < ranges.size(); ++nextRange_) {
    const auto& range = ranges[nextRange_];
    if (range.firstRow > static_cast<std::size_t>(Definition->CurrentRow)) return;
    CPrntOccupyColumnGroupHeader& header = BesideRecords(*Groups[range.group]);
    const ScopedSection current(section_, &header);
    header.BeginRange(range);
    openRanges_.push_back(&header);
    ShowRow(Definition->CurrentRow);
  }
}

void CPrntDetailGrid::EndRanges() {
  while (!openRanges_.empty() && openRanges_.back()->GetLastRow() <= Definition->CurrentRow) {
    CPrntOccupyColumnGroupHeader& header = *openRanges_.back();
    openRanges_.pop_back();
    header.DrawPart(CPrntOccupyColumnGroupHeader::Part::Last);
    ShowRow(Definition->CurrentRow);
    if (header.BreaksPageAfter() && !IsLastRow() && !Run.PageFresh) NewPage();
  }
}

void CPrntDetailGrid::InterruptRanges() {
  for (auto* const header : openRanges_ | std::views::reverse) {
    header->DrawPart(CPrntOccupyColumnGroupHeader::Part::ToBeContinued);
  }
}

void CPrntDetailGrid::ContinueRanges(std::size_t innerGroup) {
  for (auto* const header : openRanges_) {
    if (header->Group.Index < innerGroup) header->ContinueRange();
  }
}

bool CPrntDetailGrid::IsOccupied(std::size_t column) const {
  return occupants_[column] && occupants_[column]->IsBesideRows();
}

std::int32_t CPrntDetailGrid::GetHeightBesideHeaders() const {
  std::int32_t height = 0;
  for (const auto* const header : openRanges_) {
    height = std::max(height, header->GetHeightOfRow(Definition->CurrentRow));
  }
  return height;
}

}  // namespace ZRPrint
