#include "Print/Grid/Sections/CPrntColumnContent.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Reuse/Draw/Selections.h"
#include "define/Column/CZRColumn.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;

namespace {

class CPrntColumnContentCell final : public CPrntColumnCell {
 public:
  using CPrntColumnCell::CPrntColumnCell;
  OLE_COLOR GetBackColor() const override {
    return static_cast<const CPrntColumnContent&>(Section).GetBackColorOf(*this);
  }
};

}  // namespace

CPrntColumnContent::CPrntColumnContent(CPrntDetailGrid& grid)
    : CPrntColumnSection(grid, *grid.Definition->ColumnContent),
      Content(*grid.Definition->ColumnContent) {
  for (std::size_t i = 0; i < Columns.Columns.size(); ++i) {
    const CPrntColumn& column = Columns.Columns[i];
    auto& cell = *cells_.emplace_back(
        std::make_unique<CPrntColumnContentCell>(*this, *column.Definition->ContentCell(), i, i));
    if (column.IsBlank) cell.RemoveControls();
    ColumnCells.push_back(&cell);
  }
  // The row shrinks with all of its cells or not at all.
  const auto keepsHeight = [&](const CPrntColumnCell* cell) {
    return !cell->CanShrink && !Columns.Columns[cell->FirstColumn].IsBlank;
  };
  if (std::ranges::none_of(ColumnCells, keepsHeight)) return;
  for (const auto& cell : cells_) {
    const bool couldShrink = std::exchange(cell->CanShrink, false);
    if (couldShrink && cell->Controls().size() == 1) cell->Controls().front()->CanShrink = false;
  }
}

void CPrntColumnContent::ListCells() {
  for (std::size_t i = 0; i < cells_.size(); ++i) {
    if (!Grid.Ranges.HasOccupant(i)) Cells.push_back(cells_[i].get());
  }
  ScanCacheFlags();
}

bool CPrntColumnContent::ShowsCell(const CPrntColumnCell& cell) const {
  return !Grid.Ranges.IsOccupied(cell.FirstColumn);
}

std::int32_t CPrntColumnContent::GetMeasureKey() const { return Grid.Rows.Current() + 1; }

// Page columns of an instance leave room for its footer below them.
std::int32_t CPrntColumnContent::GetHeightLimit() {
  const std::int32_t limit = GetRoomInFrame();
  if (!Grid.Filler.IsInstanceBalanced()) return limit;
  const CPrntGroupFooter& footer = *Grid.Groups.PageColumnGroup->Footer;
  return footer.RepeatOnPage ? limit : limit - footer.GetDesignHeight();
}

void CPrntColumnContent::ForceNewPage() {
  if (Grid.Filler.IsInstanceWithoutRows()) {
    Grid.NewPage();
  } else {
    Grid.NextPageColumn();
  }
}

// --- placing a record ------------------------------------------------------------------------

void CPrntColumnContent::Prepare() {
  if (IsPageFull() && !Run.IsPageFresh()) ForceNewPage();
  CPrntColumnSection::Prepare();
}

// A handler may end the page.
bool CPrntColumnContent::OutputBefore() {
  const std::int32_t place = GetPlace();
  {
    const ZRReuse::ScopedValue between(Run.HostMayBreak, true);
    Run.Report.RaisePageProcessRecord(*Grid.Definition->Recordset);
  }
  if (GetPlace() == place) return false;
  DropMeasure();
  Measure();
  return true;
}

void CPrntColumnContent::Count() { Grid.Repeated.AddRecordToPageGroups(); }

void CPrntColumnContent::OutputBlankRow(std::int32_t tierHeight) {
  const ZRReuse::ScopedValue blank(isBlank_, true);
  const std::int32_t ownHeight = Height;  // A record may be waiting for the next page.
  Height = tierHeight;
  LayoutCells();  // A header beside the records may have moved cells, even if the height stays.
  PlaceWhole();
  SetHeight(ownHeight);
  ++rowsPrinted_;
  ++rowsOnPage_;
  Run.NoteContentOnPage();
}

bool CPrntColumnContent::CountRecord() {
  ++rowsPrinted_;
  ++rowsOnPage_;
  if (Grid.Rows.Current() + 1 == endOfPlaced_) {  // Nothing can follow beside divided records.
    const std::int32_t across = Columns.PageColumns.GetAcross();
    rowsPrinted_ += across - std::exchange(rowsOnPage_, across);
  }
  if (!IsPageFull() || Grid.Rows.IsAmongLastFooters(1) || keepsFooters_ || NextRowStaysOnPage())
    return false;
  // A row that needs a new page would take the next page column for one.
  return Columns.PageColumns.IsLast() || !Grid.Groups.NextRowBreaksPage(Grid.Rows);
}

// A footer may stay with its records although the page has its number of rows.
bool CPrntColumnContent::NextRowStaysOnPage() const {
  const auto& next = Grid.Rows[Grid.Rows.Current() + 1];
  if (next.kind != DetailRowKind::GroupFooter) return false;
  const CPrntGroupFooter& footer = *Grid.Groups[next.group].Footer;
  if (footer.RepeatOnPage) return true;  // Its room is kept.
  return Columns.AppendsBlankRows() ? footer.ExcludesBlankRow : !Content.RowsIncludeGroup;
}

// --- records that are divided side by side -----------------------------------------------------

void CPrntColumnContent::BeginPass() {
  CPrntColumnSection::BeginPass();
  endOfPlaced_ = 0;
}

bool CPrntColumnContent::IsPlacedBeside() const { return Grid.Rows.Current() < endOfPlaced_; }

template <class Use>
std::int32_t CPrntColumnContent::VisitRecordsBeside(const Use& use) {
  std::int32_t column = 0;
  for (const std::int32_t row : Grid.Filler.GetRecordsBeside()) {
    const CRowCursor::Excursion beside(Grid.Rows, row);
    use(++column);
  }
  return column;
}

template <class Use>
void CPrntColumnContent::ForEachRecordBeside(const Use& use) {
  const std::int32_t count = VisitRecordsBeside([&](std::int32_t column) {
    Format();
    use(column);
  });
  if (count > 0) Format();
}

// Handlers have seen these records already, and what they need is measured.
void CPrntColumnContent::ForEachSideBySide(const std::function<void()>& use) {
  use();
  if (!Columns.PageColumns.FillsAcross()) return;
  const std::int32_t height = Height;
  const auto layOut = [&] {
    CPrntSection::Measure();
    SetHeight(height);
  };
  const std::int32_t count = VisitRecordsBeside([&](std::int32_t) {
    layOut();
    use();
  });
  if (count > 0) layOut();
}

// A page with other room than foreseen divides all of them anew. What has begun with its share of a
// page needs no more than that for its room without texts.
void CPrntColumnContent::Measure() {
  CPrntColumnSection::Measure();
  if (GetPieceIndex() < 0) return;
  std::int32_t height = GetLeastHeight(Height);
  if (Columns.PageColumns.FillsAcross()) {
    ForEachRecordBeside([&](std::int32_t) {
      DropMeasure();
      SetHeight(height);
      CPrntSection::Measure();
      height = std::max(height, GetLeastHeight(Height));
    });
    CPrntSection::Measure();
  }
  SetHeight(height);
}

bool CPrntColumnContent::OutputBeside(const Piece& piece) {
  const CPageColumns& pages = Columns.PageColumns;
  bool goesOn = CPrntColumnSection::OutputBeside(piece);
  if (!pages.FillsAcross()) return goesOn;
  const std::int32_t height = Height, top = Run.GetY() - piece.height;
  std::int32_t end = 1, last = Grid.Rows.Current();
  ForEachRecordBeside([&](std::int32_t column) {
    end = column + 1;
    last = Grid.Rows.Current();
    Run.ReturnTo(top);
    if (GetPieceIndex() == 0) {
      OutputBefore();
      Count();
      if (GetTierCount() > 1) {  // Its tiers are as high as those of the first record.
        DropMeasure();
        SetHeight(height);
      }
      CPrntSection::Measure();
    } else {
      FitToContent();
    }
    SetHeight(height);
    PlacePiece(piece, column);
    goesOn |= Divider.HasContentBelow(piece.offset + piece.height);
    if (piece.offset + piece.height >= piece.sectionHeight) EndOccurrence();
    Grid.RowHeights.SettleContentHere(last, height * GetTierCount());
  });
  endOfPlaced_ = last + 1;
  Grid.RowHeights.SettleContentHere(Grid.Rows.Current(), height * GetTierCount());
  FitToContent();
  SetHeight(height);
  const ZRReuse::ScopedValue blank(isBlank_, true);
  for (; end < pages.Count; ++end) {
    Run.ReturnTo(top);
    PlacePiece(piece, end);
  }
  Grid.PageColumn.Select(0);
  return goesOn;
}

void CPrntColumnContent::PlacePiece(const Piece& piece, std::int32_t pageColumn) {
  Grid.PageColumn.Select(pageColumn);
  Run.PlaceBandPiece(piece.height, piece.sectionHeight, piece.offset, GetBandView());
  if (!Run.Drawing) return;
  if (GetPieceIndex() == 0 && !isBlank_) AddBookmark();
  const ZRReuse::FontSelection font(Run.Device, GetFont());
  DrawTiers();
}

// --- rows of a page --------------------------------------------------------------------------

std::int32_t CPrntColumnContent::GetRowsPerPage() const {
  if (Run.Report.ContinuePrint || Run.PageSet.Endless) return 0;
  return balancedRows_ ? balancedRows_ : Content.RowsPerPage;
}

bool CPrntColumnContent::HasRoomFor(std::int32_t rows) const {
  const std::int64_t limit = std::int64_t{GetRowsPerPage()} * Columns.PageColumns.GetAcross();
  return limit <= 0 || rowsOnPage_ == 0 || rowsOnPage_ + rows <= limit;
}

void CPrntColumnContent::CountGroupRow(CPrntGroupSection& section) {
  const bool counts = Content.RowsIncludeGroup && GetRowsPerPage() > 0 &&
                      Columns.PageColumns.Direction != zrpcdDownAcrossEqual;
  if (!counts) return;
  if (rowsOnPage_ == 0) MeasureRoom();
  ++rowsOnPage_;
  const bool ends =
      IsPageFull() && !section.Group.IsPageGroup && !Grid.Groups.IsEndOfGrid(Grid.Rows);
  if (ends && !Run.IsPageFresh()) section.ForceNewPage();
}

bool CPrntColumnContent::SharesPage() const {
  return GetRowsPerPage() > 0 && Content.RowsPerPage > 0 && Content.AdjustRowHeight;
}

bool CPrntColumnContent::MayOutgrow(std::int32_t height) const {
  return HasGrowableContent() || HasFormatHandler() || height < FirstHeight * GetTierCount();
}

CPrntColumnContent::PageEnd CPrntColumnContent::FindPageEnd() const {
  const CRowCursor& rows = Grid.Rows;
  const std::int64_t most = std::int64_t{GetRowsPerPage()} * Columns.PageColumns.GetAcross();
  PageEnd end;
  std::int64_t counted = 0;
  for (std::int32_t row = std::max(rows.GetComingRow(), 0); row < rows.Count(); ++row) {
    const bool isRecord = rows.IsRecord(row), isAmongLast = row >= rows.GetFirstOfLastFooters();
    if (end.records > 0 && Grid.Groups.BeginsPage(rows[row])) return end;
    const bool counts = isRecord || (Content.RowsIncludeGroup && !isAmongLast);
    if (counts && counted++ == most) return {};
    if (isRecord) {
      ++end.records;
      end.sectionsBetween += std::exchange(end.footers, 0);
      continue;
    }
    const CPrntGroupSection& section = Grid.Groups.SectionOf(rows[row]);
    const bool isHeader = rows[row].kind == ZRDefine::DetailRowKind::GroupHeader;
    // A footer that repeats has its room already. A header stands above each instance, and titles
    // may follow it.
    if (section.Group.IsOrdinary() && (isHeader || !section.RepeatOnPage))
      end.footers += section.GetDesignHeight();
    if (isHeader) end.footers += section.Group.Header->GetTitleHeight();
    if (section.BreaksPageAfter() && !isAmongLast) return end;
  }
  // A sum of all stays off the pages of single groups.
  const auto hasPages = [](const auto& group) { return group->HasPagesOfItsOwn(); };
  if (std::ranges::none_of(Grid.Groups, hasPages))
    end.footers += Grid.Room.GetReportFooters().height;
  return end;
}

// Footers that would else stand alone on the next page get what the rows have beyond their designed
// height.
void CPrntColumnContent::LeaveRoomForFooters(std::int32_t room) {
  const CPageColumns& pages = Columns.PageColumns;
  const std::int32_t rows = GetRowsPerPage();
  if (rows == 1 || (pages.Count > 1 && !pages.FillsAcross())) return;
  const PageEnd end = FindPageEnd();
  if (end.footers == 0) return;
  const std::int64_t filled = (end.records + pages.GetAcross() - 1) / pages.GetAcross();
  const std::int32_t sections = end.sectionsBetween + end.footers;
  const bool fits = filled * sharedRoom_ / rows + sections <= room;
  keepsFooters_ = !fits && room - sections >= std::int64_t{rows} * FirstHeight * GetTierCount();
  if (keepsFooters_) sharedRoom_ = room - sections;
}

void CPrntColumnContent::MeasureRoom() {
  keepsFooters_ = false;
  if (!SharesPage()) return;
  const std::int32_t room = sharedRoom_ = GetHeightLimit();
  const std::int64_t rows = std::int64_t{GetRowsPerPage()} * Columns.PageColumns.GetAcross();
  if (Grid.Rows.IsAmongLastFooters(rows - 1)) sharedRoom_ -= Grid.Groups.GetLastFootersHeight();
  LeaveRoomForFooters(room);
  // Room is not worth sharing if it does not hold one row, or leaves the rows only their lines.
  const std::int32_t tier = sharedRoom_ / GetRowsPerPage() / GetTierCount();
  if (tier <= Columns.RowLineWidth() || (sharedRoom_ < FirstHeight && !Grid.Room.HasMostRoom()))
    sharedRoom_ = 0;
}

std::int32_t GetShareOfRoom(std::int32_t row, std::int32_t rows, std::int32_t room) {
  const std::int64_t top = std::int64_t{row} * room / rows;
  return static_cast<std::int32_t>((row + std::int64_t{1}) * room / rows - top);
}

bool CPrntColumnContent::SharesRoom() {
  if (!SharesPage()) return false;
  if (rowsOnPage_ == 0) MeasureRoom();
  return sharedRoom_ > 0;
}

std::int32_t CPrntColumnContent::GetRecordHeight() {
  if (!SharesRoom()) return DefinitionHeight * GetTierCount();
  return sharedRoom_ / GetRowsPerPage();
}

std::int32_t CPrntColumnContent::GetNeededHeight() {
  const std::int32_t height = GetRecordHeight();
  return SharesPage() && rowsOnPage_ == 0 ? std::min(height, DefinitionHeight) : height;
}

// Texts that did not make the row grow may leave some of it empty.
std::int32_t CPrntColumnContent::GetLeastHeight(std::int32_t measured) {
  // The tiers of a divided row stay where they were when its texts were divided.
  const bool areTiersDivided = GetTierCount() > 1 && GetPieceIndex() >= 0;
  if (!SharesPage() || measured > DefinitionHeight || areTiersDivided) return measured;
  std::int32_t& least = leastHeights_[GetMeasureKey()];
  if (least == 0 || IsMeasuring()) {
    SetHeight(measured);
    least = 1;
    for (const CPrntCellRoot* const cell : Cells) least = std::max(least, cell->GetLeastHeight());
    least += Columns.RowLineWidth();
  }
  return std::min(least, measured);
}

// --- layout ----------------------------------------------------------------------------------

std::int32_t CPrntColumnContent::GetHeightInPlace(std::int32_t measured) {
  if (const std::int32_t height = Grid.Filler.GetAcrossHeight()) return height;
  if (!SharesRoom()) return CPrntColumnSection::GetHeightInPlace(measured);
  const std::int32_t rows = GetRowsPerPage();
  const bool isAcross = Columns.PageColumns.FillsAcross();
  std::int32_t share =
      isAcross || rows == 1 ? sharedRoom_ / rows : GetShareOfRoom(rowsOnPage_, rows, sharedRoom_);
  // No other page has more room.
  if (rows == 1 || Grid.Room.HasMostRoom()) {
    share = std::min(share, GetHeightLimit() - Grid.Frame.GetPendingTopBorder());
  }
  share /= GetTierCount();
  if (isAcross) return std::max(share, Grid.Filler.GetLeastAcrossHeight());
  if (share < measured && GetRowsPerPage() > 1) measured = GetLeastHeight(measured);
  return std::max({share, measured, Grid.Ranges.GetHeightOfRow(Grid.Rows.Current())});
}

void CPrntColumnContent::FitToContent() {
  std::optional<std::int32_t> growth;  // It is negative when all cells can shrink.
  for (CPrntCellRoot* const cell : Cells) {
    if (!cell->HasGrowableContent) continue;
    const std::int32_t bottom = DefinitionHeight - Columns.RowLineWidth();
    const std::int32_t own = static_cast<CPrntColumnCell*>(cell)->MeasureGrowth(0, bottom);
    growth = std::max(growth.value_or(own), own);
  }
  Height = DefinitionHeight + growth.value_or(0);
  LayoutCells();
}

void CPrntColumnContent::LayoutCells() {
  for (const auto& cell : cells_) {
    cell->Layout(0, Height - Columns.RowLineWidth(), Height - DefinitionHeight);
  }
}

// --- drawing ---------------------------------------------------------------------------------

void CPrntColumnContent::DrawContent(CPrntColumnCell& cell, const ColumnPart& part) {
  if (isBlank_ && Run.Cells) return cell.ExportEmptyCell(Height - Columns.RowLineWidth());
  if (isBlank_) return cell.DrawBackground();
  cell.DrawPart(part);
}

// The lines stand there even in a grid whose rows have none.
void CPrntColumnContent::DrawEmptyRow(std::int32_t height) {
  const auto& grid = Columns.Grid;
  if (!Run.Prints(grid.GridLinePrintType) || GetTierCount() > 1) return;
  Columns.ForEachPart(0, [&](const ColumnPart& part) {
    if (Run.Cells) return ExportEmptyRow(part, height);
    const std::size_t end = part.endsAtBorder ? part.last : part.last + 1;
    for (std::size_t column = part.first; column < end; ++column) {
      Run.Device.DrawGridVLine(cells_[column]->GetRect().right + part.shift, 0, height,
                               grid.ColLinePen->Values());
    }
  });
}

// The area begins with the line below the last row, which that row has taken already.
void CPrntColumnContent::ExportEmptyRow(const ColumnPart& part, std::int32_t height) {
  const ViewShift place(Run, {part.shift, Columns.RowLineWidth()});
  for (std::size_t column = part.first; column <= part.last; ++column) {
    if (ShowsCell(*cells_[column]))
      cells_[column]->ExportEmptyCell(height - Columns.RowLineWidth());
  }
}

OLE_COLOR CPrntColumnContent::GetBackColorOf(const CPrntColumnCell& cell) const {
  const OLE_COLOR ofCell = cell.ColumnCell.BackColor;
  const bool alternates =
      Content.AlternatingBackColor != Content.BackColor && ofCell == Content.BackColor;
  if (!alternates || !ShowsCell(cell)) return ofCell;  // It may stand beside rows of both colours.
  const CPageColumns& pages = Columns.PageColumns;
  std::int32_t row = rowsPrinted_ / pages.GetAcross();
  if (pages.Direction == zrpcdDownAcrossEqual)
    row = pages.PerGroup ? Grid.Filler.GetRowsInColumn() : rowsOnPage_;
  return row % 2 ? Content.AlternatingBackColor : ofCell;
}

}  // namespace ZRPrint
