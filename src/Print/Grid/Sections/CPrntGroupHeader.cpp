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
  // It moves on by itself before it looks for the rows below it, so that their handlers are asked
  // on their page.
  if (IsVisible() && !IsHiddenWithSubReport()) Divider.Settle();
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
  if (Grid.Rows.IsLast()) return room >= 0;
  // It is asked even without room, so that handlers hear of the same rows in each pass.
  const std::int32_t next = Grid.RowHeights.OfNext();
  if (room < 0) return false;
  // The first row doesn't leave the titles alone if the next page can't hold it whole either.
  return next <= room || StandsWithTitle() ||
         (Grid.Rows.Current() == 0 && Divider.IsDividedIn(room, next));
}

std::int32_t CPrntGroupHeader::GetLastKeptRow(std::int32_t ownRow) const {
  const auto& rows = Grid.Rows;
  // A header above page columns of its own would else lose them to the next page.
  const bool keepsRecord = keepTogether_ != zrgktsNone || &Group == Grid.Groups.PageColumnGroup;
  std::int32_t row = ownRow;
  const auto goesOn = [&] {
    return KeepsAllTogether() ? !EndsInstance(rows[row + 1]) : keepsRecord && !rows.IsRecord(row);
  };
  while (row + 1 < rows.Count() && goesOn()) ++row;
  return row;
}

// Headers directly above each other move to the next page together, so the first one looks for the
// room of all.
CPrntGroupHeader::KeptRows CPrntGroupHeader::FindKeptRows() const {
  const auto& rows = Grid.Rows;
  KeptRows kept{rows.Current(), rows.Current()};
  for (std::int32_t& row = kept.belowHeaders;
       row < rows.Count() && rows[row].kind == DetailRowKind::GroupHeader; ++row) {
    const CPrntGroupHeader& header = *Grid.Groups[rows[row].group].Header;
    kept.last = std::max(kept.last, header.GetLastKeptRow(row));
    // One that repeats needs the next row below it.
    if (header.RepeatOnPage && &header != this) kept.last = std::max(kept.last, row + 1);
    kept.haveTitle |= header.GetTitleHeight() > 0;
  }
  return kept;
}

bool CPrntGroupHeader::FitsWithRecords() {
  const auto& rows = Grid.Rows;
  KeptRows kept = FindKeptRows();
  const std::int32_t heightBeside = Grid.Ranges.GetHeightKeptFrom(kept.belowHeaders);
  const bool keepsRows = kept.last > rows.Current() || heightBeside > 0;
  // Titles don't stand alone below a header.
  const bool keepsTitle = kept.haveTitle && Grid.Content.Content.KeepTogether;
  if (!keepsRows && !keepsTitle) return true;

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
  const auto heightOf = [&](std::int32_t row) {
    return row <= kept.last ? Grid.RowHeights.Of(row) : Grid.RowHeights.Foresee(row);
  };
  // Below a hidden header, the titles alone need a row.
  const std::int32_t ownHeight = keepsRows || IsVisible() ? GetHeight() : 0;
  if (!fits(ownHeight) || !fits(GetTitleHeight())) return false;
  std::int32_t row = rows.Current() + 1;
  for (; row < kept.belowHeaders; ++row) {
    const std::int32_t title = Grid.Groups[rows[row].group].Header->GetTitleHeight();
    if (!fits(heightOf(row)) || !fits(title)) return false;
  }
  if (heightBeside > Grid.Room.GetRemainingHeight()) return false;
  const std::int32_t belowTitle = keepsTitle ? row : kept.last;
  for (; row < rows.Count() && row <= std::max(kept.last, belowTitle); ++row) {
    const std::int32_t height = heightOf(row);
    if (!fits(height, rows.IsRecord(row))) return false;
    // A hidden record keeps nothing, so the next one does.
    const bool isHidden = rows.IsRecord(row) && height <= 0;
    if (isHidden && row == kept.last) kept.last += rows.CountRecordsFrom(row + 1, 1);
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
