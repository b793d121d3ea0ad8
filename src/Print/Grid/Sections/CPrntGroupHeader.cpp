#include "Print/Grid/Sections/CPrntGroupHeader.h"

#include <algorithm>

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

void CPrntGroupHeader::Prepare() {
  Grid.Content.RestartColors();
  CPrntGroupSection::Prepare();
  const bool isFirstRow = Grid.Rows.Current() == 0, isBelowHeader = Grid.Rows.IsBelowHeader();
  if (RepeatOnPage && !isBelowHeader && !FitsWithNextRow()) Break();
  if (BreaksColumn(zrncsBefore) && !isFirstRow) Break();
  Group.MakeRoomForInstance();
  if (!isFirstRow && !isBelowHeader && !Run.IsPageFresh() && !FitsWithRecords()) Break();
}

void CPrntGroupHeader::Count() {
  Group.CountHeader();
  BeforeBands();
}

// --- keeping together ------------------------------------------------------------------------

bool CPrntGroupHeader::FitsWithNextRow() {
  const std::int32_t room = Grid.Room.GetRemainingHeight() - GetHeight() - GetTitleHeight();
  if (room < 0 || Grid.Rows.IsLast()) return room >= 0;
  const std::int32_t next = Grid.RowHeights.Of(Grid.Rows.Current() + 1);
  // The first row doesn't leave the titles alone if the next page can't hold it whole either.
  return next <= room || StandsWithTitle() ||
         (Grid.Rows.Current() == 0 && Divider.IsDividedIn(room, next));
}

std::int32_t CPrntGroupHeader::GetLastKeptRow(std::int32_t ownRow) const {
  const auto& rows = Grid.Rows;
  // A header above page columns of its own would else lose them to the next page, and one above the
  // titles would leave them alone.
  const bool keepsRecord = keepTogether_ != zrgktsNone || &Group == Grid.Groups.PageColumnGroup ||
                           (GetTitleHeight() > 0 && Grid.Content.Content.KeepTogether);
  std::int32_t row = ownRow;
  const auto goesOn = [&] {
    if (KeepsAllTogether()) return !EndsInstance(rows[row + 1]);
    const bool isHidden = rows.IsRecord(row + 1) && Grid.RowHeights.Of(row) <= 0;
    return keepsRecord && (!rows.IsRecord(row) || isHidden);
  };
  while (row + 1 < rows.Count() && goesOn()) ++row;
  return row;
}

// Headers directly above each other move to the next page together, so the first one looks for the
// room of all.
bool CPrntGroupHeader::FitsWithRecords() {
  const auto& rows = Grid.Rows;
  std::int32_t row = rows.Current(), last = row;
  const auto isHeader = [&] {
    return row < rows.Count() && rows[row].kind == DetailRowKind::GroupHeader;
  };
  for (; isHeader(); ++row) {
    const CPrntGroupHeader& header = *Grid.Groups[rows[row].group].Header;
    last = std::max(last, header.GetLastKeptRow(row));
    // One that repeats needs the next row below it.
    if (header.RepeatOnPage && &header != this) last = std::max(last, row + 1);
  }
  const std::int32_t heightBeside = Grid.Ranges.GetHeightKeptFrom(row);
  if (last == rows.Current() && heightBeside == 0) return true;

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
  for (row = rows.Current() + 1; isHeader(); ++row) {
    const std::int32_t title = Grid.Groups[rows[row].group].Header->GetTitleHeight();
    if (!fits(Grid.RowHeights.Of(row)) || !fits(title)) return false;
  }
  if (heightBeside > Grid.Room.GetRemainingHeight()) return false;
  for (; row <= last && row < rows.Count(); ++row) {
    if (!fits(Grid.RowHeights.Of(row), rows.IsRecord(row))) return false;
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
