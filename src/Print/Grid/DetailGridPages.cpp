// How the detail grid goes on on the next page or in the next page column, and what repeats there.
#include <algorithm>
#include <ranges>
#include <utility>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Utility/CZRException.h"
#include "Reuse/Utility/ScopedValue.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;
using ZRReuse::ScopedValue;

// --- breaks ----------------------------------------------------------------------------------

void CPrntDetailGrid::NewPage() {
  if (isBreaking_ || Run.PageSet.Endless) return;
  const ScopedValue breaking(isBreaking_, true);
  const std::int32_t present = Definition->CurrentRow, coming = GetComingRow();
  InterruptRanges();
  ShowRow(GetPlacedRow());
  LeavePageColumns();
  ClosePageColumn();
  SetPageColumn(0);
  Run.Y = std::max(Run.Y, lowestY_);
  OutputRepeatedFooters();
  CloseFrame(Grow::ToBottom);
  UseWholePage();
  Run.ClosePage();

  ShowRow(coming);
  Run.NewPage();
  Content.BalancedRows = 0;
  StartPageColumn();
  StartPage();
  ContinueRanges();
  Run.PageFresh = true;
  ShowRow(present);
  MeasureInterrupted();
}

void CPrntDetailGrid::NextPageColumn() {
  const CPageColumns& pages = Columns.PageColumns;
  if (FillsAcross() || pages.IsLast()) return NewPage();
  if (isBreaking_) return;
  const ScopedValue breaking(isBreaking_, true);
  const std::int32_t present = Definition->CurrentRow, coming = GetComingRow();
  InterruptRanges();
  ShowRow(GetPlacedRow());
  ClosePageColumn();
  ShowRow(coming);
  SetPageColumn(pages.Current + 1);
  Run.Y = columnsTop_;
  StartPageColumn();
  ContinueRanges();
  Run.PageFresh = true;
  ShowRow(present);
  MeasureInterrupted();
}

// A row that moved here has less of the headers beside it to reach down to.
void CPrntDetailGrid::MeasureInterrupted() {
  const bool isMeasured = section_ && section_->GetState() == CPrntSectionRoot::State::Preparing;
  if (isMeasured && !openRanges_.empty()) section_->MeasureAnew();
}

bool CPrntDetailGrid::ForceNewPage() {
  if (!section_) return false;
  section_->NewPage();
  return true;
}

void CPrntDetailGrid::ClosePageColumn() {
  if (Definition->AppendBlankRow) Content.FillBlankRows();
  OutputPageGroups(DetailRowKind::GroupFooter);
  if (!IsFramedAsWhole()) CloseFrame(Grow::ToBottom);
}

void CPrntDetailGrid::BeginRoom() {
  // A frame around all page columns goes on.
  if (!IsFramedAsWhole() || Columns.PageColumns.Current == 0) Frame = {};
  Content.StartPage();
  rowsInColumn_ = 0;
  hasPageGroupFooters_ = pageGroupFooters_.empty();
  hasRepeatedFooters_ = repeatedFooters_.empty();
  reportFootersHeight_ = Tree.GetRepeatedFootersHeight();
}

void CPrntDetailGrid::StartPageColumn() {
  const CPageColumns& pages = Columns.PageColumns;
  if (pages.Current == 0) columnsTop_ = Run.Y;
  ++pageIndex_;
  BeginRoom();
  if (pages.Count == 1) return;
  const bool hasTitle = Title.Repeats(zrrsOnPageColumn);
  if (hasTitle && Title.IsBeforeHeaders()) RepeatTitle();
  OutputPageGroups(DetailRowKind::GroupHeader);
  if (hasTitle && !Title.IsBeforeHeaders()) RepeatTitle();
}

void CPrntDetailGrid::StartPage() {
  lowestY_ = 0;
  for (const auto& group : Groups) group->InstancesOnPage = 0;
  MarkInstanceTop();
  const bool hasTitle = IsTitleDue();
  if (hasTitle && Title.IsBeforeHeaders()) RepeatTitle();
  if (Columns.PageColumns.Count == 1) OutputPageGroups(DetailRowKind::GroupHeader);
  OutputRepeatedHeaders(hasTitle && !Title.IsBeforeHeaders());
  if (hasTitle && !Title.IsBeforeHeaders()) RepeatTitle();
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
  const bool isGenerating = Title.GetState() != CPrntSectionRoot::State::Idle;
  if (isGenerating || !Title.Repeats(zrrsOnPage) || IsOver()) return false;
  if (!Title.Repeats(zrrsOnGroupHeader)) return true;
  const auto group = std::find_if(Groups.rbegin(), Groups.rend(),
                                  [](const auto& other) { return other->IsOrdinary(); });
  const bool followsHeader = group != Groups.rend() && (*group)->Header->RepeatOnPage;
  const std::int32_t row = Definition->CurrentRow;
  return !followsHeader && (row < 0 || Rows()[row].kind == DetailRowKind::Content);
}

void CPrntDetailGrid::RepeatTitle() {
  if (Title.GetHeight() >= GetRemainingHeight()) throw ZRReuse::CZRException(kPageTooSmall);
  PrintTitle();
}

void CPrntDetailGrid::MarkInstanceTop() {
  if (PageColumnGroup) instanceTop_ = columnsTop_ = Run.Y;
}

void CPrntDetailGrid::PrintTitle() {
  Title.Generate();
  if (!IsFramedAsWhole()) return;
  // One for each page column, side by side.
  const std::int32_t bottom = Run.Y;
  for (std::int32_t column = 1; column < Columns.PageColumns.Count; ++column) {
    SetPageColumn(column);
    if (Title.IsVisible()) Run.Y = bottom - Title.GetHeight();
    Title.Generate();
  }
  SetPageColumn(0);
  columnsTop_ = Run.Y;
}

// --- headers and footers on every page -------------------------------------------------------

void CPrntDetailGrid::OutputPageGroups(DetailRowKind kind) {
  const bool isFooter = kind == DetailRowKind::GroupFooter;
  if (isFooter && std::exchange(hasPageGroupFooters_, true)) return;
  for (const auto& group : Groups) {
    if (!group->IsPageGroup) continue;
    if (Run.Drawing) {
      Definition->MoveToRow({kind, static_cast<std::int32_t>(group->Index), pageIndex_});
    } else if (isFooter) {
      group->Definition->_EndOneGroup();
    } else {
      group->Definition->_BeginOneGroup();
    }
    if (isFooter) {
      group->Footer->OutputRepeated();
    } else {
      group->Header->OutputRepeated();
    }
    Definition->MoveToRow(Definition->CurrentRow);
  }
}

void CPrntDetailGrid::OutputPageGroupsInside(const CPrntGroup& group) {
  const std::size_t next = group.Index + 1;
  if (next < Groups.size() && Groups[next]->IsPageGroup) {
    OutputPageGroups(DetailRowKind::GroupFooter);
  }
}

void CPrntDetailGrid::OutputRepeatedHeaders(bool areAboveTitle) {
  if (IsOver()) return;
  const auto& row = Rows()[Definition->CurrentRow];
  for (CPrntGroupHeader* const header : repeatedHeaders_) {
    const CPrntGroup& group = header->Group;
    const auto index = static_cast<std::int32_t>(group.Index);
    const bool isInside = row.kind == DetailRowKind::Content || index < row.group;
    const bool isOwnFooter =
        row.kind == DetailRowKind::GroupFooter && index == row.group && group.Footer->IsShown();
    if (!isInside && !isOwnFooter) continue;
    if (!areAboveTitle && !header->TitleFollows) ContinueRanges(group.Index);
    group.Definition->MoveToCurrentRecord();
    header->OutputRepeated();
    if (header->TitleFollows && row.kind == DetailRowKind::Content) RepeatTitle();
  }
}

// The innermost first. They show the last record of the instance that the page ends with.
void CPrntDetailGrid::OutputRepeatedFooters() {
  if (Definition->CurrentRow < 0 || std::exchange(hasRepeatedFooters_, true)) return;
  for (CPrntGroupFooter* const footer : repeatedFooters_ | std::views::reverse) {
    auto& group = *footer->Group.Definition;
    group.MoveToCurrentRecord();
    if (auto* const instances = group._Dataset()) {
      Definition->MoveToRow({DetailRowKind::GroupFooter,
                             static_cast<std::int32_t>(footer->Group.Index),
                             instances->RecordNo()});
    }
    footer->OutputRepeated();
    Definition->MoveToRow(Definition->CurrentRow);
  }
}

}  // namespace ZRPrint
