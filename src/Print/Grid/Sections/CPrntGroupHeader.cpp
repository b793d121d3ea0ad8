#include "Print/Grid/Sections/CPrntGroupHeader.h"

#include "Print/Grid/CPrntDetailGrid.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;

CPrntGroupHeader::CPrntGroupHeader(CPrntGroup& group, ZRDefine::CZRGroupHeader& definition)
    : CPrntGroupSection(group, definition), keepTogether_(definition.GroupKeepTogether) {}

std::int32_t CPrntGroupHeader::GetTitleHeight() const {
  return TitleFollows && Grid.Title.IsVisible() ? Grid.Title.GetHeight() : 0;
}

// A header that begins the frame leaves room for what every page has there.
std::int32_t CPrntGroupHeader::GetHeightLimit() {
  const std::int32_t limit = CPrntGroupSection::GetHeightLimit();
  const bool begins = PrintsGridBorder() && !Grid.Frame.HasBegun() && !IsPageRepeated();
  return begins && !Run.IsPageFresh() ? limit - Grid.Room.GetReservedTop() + Grid.Frame.TopBorder()
                                      : limit;
}

bool CPrntGroupHeader::NeedsNewPageBefore() const {
  return Grid.Rows.Current() > 0 && CPrntGroupSection::NeedsNewPageBefore();
}

void CPrntGroupHeader::Output() {
  Grid.Content.RestartColors();
  CPrntGroupSection::Output();
  const bool isFirstRow = Grid.Rows.Current() == 0;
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
  if (!Grid.Rows.IsLast()) needed += Grid.RowHeights.Of(Grid.Rows.Current() + 1);
  return needed <= Grid.Room.GetRemainingHeight();
}

bool CPrntGroupHeader::FitsWithRecords() {
  // A header above page columns of its own would else lose them to the next page.
  if (keepTogether_ == zrgktsNone && &Group != Grid.Groups.PageColumnGroup) return true;
  // The rows are placed on trial, so that heights that depend on the place are right.
  CGridFrame::Trial trial(Grid.Frame);
  const auto fits = [&](std::int32_t height, bool isRecord = false) {
    // Records may leave room for the footer of their instance.
    const std::int32_t room =
        isRecord ? Grid.Content.GetHeightLimit() : Grid.Room.GetRemainingHeight();
    if (height > room) return false;
    trial.Place(height);
    return true;
  };
  if (!fits(GetHeight()) || !fits(GetTitleHeight())) return false;
  const auto& rows = Grid.Rows;
  for (std::int32_t row = rows.Current() + 1; row < rows.Count(); ++row) {
    if (EndsInstance(rows[row])) return true;
    if (!fits(Grid.RowHeights.Of(row), rows.IsRecord(row))) return false;
    if (!KeepsAllTogether() && rows.IsRecord(row)) return true;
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
    return above + Grid.Content.GetNeededHeight() <= Grid.Content.GetHeightLimit();
  };
  if (TitleFollows) {
    if (!Grid.Room.HasMostRoom() && !recordFits(GetTitleHeight())) Grid.NewPage();
    Grid.Titles.PrintAboveRecords();
  }
  // The footer at the bottom must not send the records to the next page.
  if (Group.Footer->RepeatOnPage && !Run.IsPageFresh() && recordFits(0)) {
    Run.CountPageAsFresh();
    Grid.Room.NotePageUsed();
  }
}

}  // namespace ZRPrint
