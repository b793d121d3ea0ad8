#include "Print/Grid/CPrntGroupHeader.h"

#include "Print/Grid/CPrntDetailGrid.h"
#include "Reuse/Model/ScopedValue.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;

CPrntGroupHeader::CPrntGroupHeader(CPrntGroup& group, ZRDefine::CZRGroupHeader& definition)
    : CPrntGroupSection(group, definition), keepTogether_(definition.GroupKeepTogether) {}

std::int32_t CPrntGroupHeader::GetTitleHeight() const {
  return TitleFollows && Grid.Title.IsVisible() ? Grid.Title.GetHeight() : 0;
}

// One that begins the frame leaves room for what every page has there.
std::int32_t CPrntGroupHeader::GetHeightLimit() {
  const std::int32_t limit = CPrntGroupSection::GetHeightLimit();
  const bool begins = PrintsGridBorder() && !Grid.Frame.hasBegun && !IsPageRepeated();
  return begins && !Run.IsPageFresh() ? limit - Grid.GetReservedTop() + Grid.TopBorder() : limit;
}

bool CPrntGroupHeader::NeedsNewPageBefore() const {
  return Grid.Definition->CurrentRow > 0 && CPrntGroupSection::NeedsNewPageBefore();
}

void CPrntGroupHeader::Output() {
  Grid.Content.RowsPrinted = 0;
  CPrntGroupSection::Output();
  const bool isFirstRow = Grid.Definition->CurrentRow == 0;
  if (RepeatOnPage && !FitsWithNextRow()) Break();
  if (BreaksColumn(zrncsBefore) && !isFirstRow) Break();
  Group.MakeRoomForInstance();
  if (!isFirstRow && !Run.IsPageFresh() && !FitsWithRecords()) Break();
  Group.CountHeader();
  BeforeBands();
}

// --- keeping together ------------------------------------------------------------------------

bool CPrntGroupHeader::FitsWithNextRow() {
  std::int32_t needed = GetHeight() + GetTitleHeight();
  const std::size_t next = Grid.Definition->CurrentRow + 1;
  if (next < Grid.Rows.size()) needed += Grid.GetRowHeight(next);
  return needed <= Grid.GetRemainingHeight();
}

bool CPrntGroupHeader::FitsWithRecords() {
  if (keepTogether_ == zrgktsNone) return true;
  // Places everything in thought, so that heights that depend on the place are right.
  const CPageRun::Trial trial(Run);
  const ZRReuse::ScopedValue frame(Grid.Frame, Grid.Frame);
  const auto fits = [&](std::int32_t height) {
    if (height > Grid.GetRemainingHeight()) return false;
    Run.MoveDown(height);
    Grid.Frame.hasBegun = true;
    return true;
  };
  if (!fits(GetHeight()) || !fits(GetTitleHeight())) return false;
  const auto& rows = Grid.Rows;
  for (std::size_t row = Grid.Definition->CurrentRow + 1; row < rows.size(); ++row) {
    if (EndsInstance(rows[row])) return true;
    if (!fits(Grid.GetRowHeight(row))) return false;
    if (keepTogether_ == zrgktsFirstDetail && rows[row].kind == DetailRowKind::Content) return true;
  }
  return true;
}

bool CPrntGroupHeader::EndsInstance(const ZRDefine::DetailRowEntry& row) const {
  const auto group = static_cast<std::int32_t>(Group.Index);
  return (row.kind == DetailRowKind::GroupHeader && row.group <= group) ||
         (row.kind == DetailRowKind::GroupFooter && row.group < group);
}

void CPrntGroupHeader::AfterGenerate() {
  CPrntGroupSection::AfterGenerate();
  if (BreaksColumn(zrncsAfter) && !Run.IsPageFresh()) ForceNewPage();
  const auto recordFits = [&](std::int32_t above) {
    return above + Grid.Content.GetNeededHeight() <= Grid.GetRemainingHeight();
  };
  if (TitleFollows) {
    if (!Grid.HasMostRoom() && !recordFits(GetTitleHeight())) Grid.NewPage();
    Grid.PrintTitleAboveRecords();
  }
  // The footer at the bottom must not send the records to the next page.
  if (Group.Footer->RepeatOnPage && !Run.IsPageFresh() && recordFits(0)) Grid.RefreshPage();
}

}  // namespace ZRPrint
