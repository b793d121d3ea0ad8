#include "Print/Grid/Sections/CPrntDetailChildSectionBase.h"

#include <algorithm>
#include <utility>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Print/PageTree/CPrntReport.h"

namespace ZRPrint {

CPrntDetailChildSectionBase::CPrntDetailChildSectionBase(CPrntDetailGrid& grid,
                                                         ZRDefine::CZRSection& definition)
    : CPrntSection(grid.Tree, definition),
      Grid(grid),
      Columns(grid.Columns),
      IsVisibleAtFirst(definition.Visible),
      FirstHeight(Height) {}

void CPrntDetailChildSectionBase::BeginPass() {
  Height = DefinitionHeight = FirstHeight;
  LayoutCells();
}

std::int32_t CPrntDetailChildSectionBase::GetHeight() const {
  const std::int32_t height = Height * GetTierCount();
  return height > 0 ? height + GetBorderAbove() : height;
}

std::int32_t CPrntDetailChildSectionBase::GetBorderAbove() const {
  if (GetPieceIndex() >= 0) return borderAbove_;
  return PrintsGridBorder() ? Grid.Frame.GetPendingTopBorder() : 0;
}

void CPrntDetailChildSectionBase::BeginPieces() {
  borderAbove_ = PrintsGridBorder() ? Grid.Frame.GetPendingTopBorder() : 0;
}

// The headers beside the last row of their range go on with it.
std::int32_t CPrntDetailChildSectionBase::GetHeightBeside() {
  return Grid.Ranges.GetHeightOfRow(Grid.Rows.Current());
}

bool CPrntDetailChildSectionBase::OutputBeside(const Piece& /*piece*/) {
  return Grid.Ranges.GoesOnBelow(Grid.Rows.Current());
}

// The row below a header is measured right before it is placed. A handler that counts rows must
// hear of it only once. What it has set then still stands, unless it has looked at the page.
void CPrntDetailChildSectionBase::RunFormatScript() {
  if (!HasFormatHandler()) return;
  const SectionOfRow present{this, Grid.Rows.Current()};
  const bool wasAsked = std::exchange(Grid.AskedAhead, {}) == present;
  if (!wasAsked || FollowsPage()) CPrntSection::RunFormatScript();
}

std::int32_t CPrntDetailChildSectionBase::GetHeightAhead() {
  RunFormatScript();
  if (HasFormatHandler()) Grid.AskedAhead = {this, Grid.Rows.Current()};
  if (!IsVisible()) return 0;
  std::int32_t height = GetDefinitionHeight();
  if (HasHeightOfContent()) {
    const std::int32_t ownHeight = Height, ownDefinitionHeight = DefinitionHeight;
    FitToDefinition();
    CPrntSection::Measure();
    height = GetLeastHeight(Height);
    DefinitionHeight = ownDefinitionHeight;
    SetHeight(ownHeight);
  }
  return std::max(height, 0) * GetTierCount();
}

std::int32_t CPrntDetailChildSectionBase::GetHeightLimit() {
  const std::int32_t limit = Grid.Room.GetRemainingHeight();
  return PrintsGridBorder() && !Grid.Frame.HasBegun() ? limit - Grid.Frame.BottomBorder() : limit;
}

std::int32_t CPrntDetailChildSectionBase::GetReservedTop() {
  return Tree.GetRepeatedHeadersHeight() + Grid.Room.GetReservedTop();
}

std::int32_t CPrntDetailChildSectionBase::GetReservedBottom() {
  return Tree.GetRepeatedFootersHeight() + Grid.Room.GetReservedBottom();
}

std::int32_t CPrntDetailChildSectionBase::GetCoveredTop() const { return Grid.Frame.TopBorder(); }

bool CPrntDetailChildSectionBase::IsFreshOnUsedPage() const {
  return Run.IsPageFresh() && !Grid.Room.HasMostRoom();
}

bool CPrntDetailChildSectionBase::StandsWithTitle() const { return Grid.IsAtRowWithTitle(); }

std::int32_t CPrntDetailChildSectionBase::GetPlace() const { return Grid.GetBreakCount(); }

void CPrntDetailChildSectionBase::NewPage() {
  if (!Run.IsPageFresh()) Grid.NewPage();
}

void CPrntDetailChildSectionBase::SetHeight(std::int32_t height) {
  if (height == Height) return;
  Height = height;
  LayoutCells();
}

void CPrntDetailChildSectionBase::Measure() {
  CPrntSection::Measure();
  measuredHeight_ = HasGrowableContent() ? Height : DefinitionHeight;
  if (GetPieceIndex() < 0) FitToPlace();
}

std::int32_t CPrntDetailChildSectionBase::GetTopOfCells(std::int32_t x) const {
  std::int32_t top = GetBorderAbove();
  const std::int32_t height = DependsOnPosition() ? tierHeight_ : Height;
  for (std::int32_t tier = 1; tier < GetTierCount(); ++tier) {
    if (x >= Columns.Columns[Columns.Groups[tier].first].Left) top += height;
  }
  return IsFixed(x) ? top + drawnTier_ * height : top;
}

bool CPrntDetailChildSectionBase::IsFixed(std::int32_t x) const {
  return Columns.RepeatsFixed && GetTierCount() > 1 && x < Columns.Columns[Columns.FixedCount].Left;
}

std::int32_t CPrntDetailChildSectionBase::GetEndAboveRepeated(std::int32_t top, std::int32_t end) {
  const std::int32_t tier = (end - GetBorderAbove()) / std::max(Height, 1);
  const std::int32_t tierTop = GetBorderAbove() + tier * Height;
  if (tier < 1 || tier >= GetTierCount() || tierTop <= top) return end;
  const bool cuts = std::ranges::any_of(Cells, [&](const CPrntCellRoot* cell) {
    return IsFixed(cell->GetRect().left) && cell->GetLeastHeight() > end - tierTop;
  });
  return cuts ? tierTop : end;
}

// Where a text of a wrapped row meets the end of a page depends on the height of the tiers
// above it, and that height on the texts. So it is raised until it holds them all.
void CPrntDetailChildSectionBase::FitToContentAnew() {
  const bool isBegun = GetPieceIndex() >= 0;
  tierHeight_ = isBegun ? Height : Grid.Rows.IsPlacing(*this) ? GetHeightInPlace(0) : 0;
  FitToContent();
  if (GetTierCount() == 1 || !DependsOnPosition() || GetMeasureKey() < 0) return;
  const std::int32_t height = std::max(Height, tierHeight_) * GetTierCount();
  if (!isBegun && height <= GetHeightLimit()) return;
  while (Height > tierHeight_) {
    tierHeight_ = Height;
    for (CPrntCellRoot* const cell : Cells)
      IsMeasuring() ? cell->DropKeyState(GetMeasureKey()) : cell->DropTexts(GetMeasureKey());
    FitToContent();
  }
  SetHeight(tierHeight_);
}

void CPrntDetailChildSectionBase::FitToPlace() {
  if (Grid.Rows.IsPlacing(*this)) SetHeight(GetHeightInPlace(measuredHeight_));
}

// The last row of a range reaches down as far as the headers beside it.
std::int32_t CPrntDetailChildSectionBase::GetHeightInPlace(std::int32_t measured) {
  return std::max(measured, Grid.Ranges.GetHeightOfRow(Grid.Rows.Current()));
}

void CPrntDetailChildSectionBase::PlaceWhole() {
  Run.PlaceBand(GetHeight(), GetBandView());
  Run.Drawing ? DrawSection() : CountBand();
}

void CPrntDetailChildSectionBase::BeginFrame() {
  const std::int32_t border = PrintsGridBorder() ? Grid.Frame.Begin() : 0;
  if (GetPieceIndex() < 0) borderAbove_ = border;
}

void CPrntDetailChildSectionBase::CountBand() {
  BeginFrame();
  if (Grid.Rows.HoldsPage()) return;  // What only repeats gives no instance a further page.
  for (const auto& group : Grid.Groups) {
    if (CGroupPages* const pages = group->GetPages()) pages->CountPage();
  }
}

void CPrntDetailChildSectionBase::DrawCells() {
  BeginFrame();
  DrawTiers();
}

void CPrntDetailChildSectionBase::DrawTiers() {
  const ViewShift belowBorder(Run, {0, borderAbove_});
  for (std::int32_t tier = 0; tier < GetTierCount(); ++tier) {
    const ZRReuse::ScopedValue drawn(drawnTier_, tier);
    Columns.ForEachPart(tier, [&](const ColumnPart& part) {
      const ViewShift place(Run, {part.shift, tier * Height});
      if (Run.Cells) ExportBand(part, tier == 0 ? -borderAbove_ : 0);
      DrawColumns(part);
    });
    ExtendRowLine(tier);
  }
}

// The band includes the grid's top border, which would else be a row of its own. Headers beside the
// row have bands of their own, for the row's lines don't cross them.
void CPrntDetailChildSectionBase::ExportBand(const ColumnPart& part, std::int32_t top) {
  Grid.Ranges.ForEachFreeStretch(part, [&](const ColumnPart& free) {
    const auto [left, right] = GetExportSpan(free);
    Run.Cells->AddBandRecord(
        {*Definition, {left, top, right, Height}, &Columns.Grid, GetGridPens()});
  });
}

HorizontalSpan CPrntDetailChildSectionBase::GetExportSpan(const ColumnPart& part) const {
  const CPrntColumn& last = Columns.Columns[part.last];
  const std::int32_t line = Columns.ColLineWidth();
  const bool isLast = part.last + 1 == Columns.Columns.size() && part.endsAtBorder;
  return {Columns.Columns[part.first].Left - line, last.Left + last.Width - (isLast ? 0 : line)};
}

GridPens CPrntDetailChildSectionBase::GetGridPens() const {
  return PrintsGridBorder() ? GridPens::Of(Columns.Grid) : GridPens{};
}

// The line below a tier goes on as far as the tier below it reaches.
void CPrntDetailChildSectionBase::ExtendRowLine(std::int32_t tier) {
  const auto& grid = Columns.Grid;
  if (GetTierCount() == 1 || !grid.ShowRowLine || !Run.Prints(grid.GridLinePrintType)) return;
  const std::int32_t next = (tier + 1) % GetTierCount();
  const std::int32_t left = Columns.LeftBorder() + Columns.GetFixedColumnsWidth();
  Run.Device.DrawGridHLine((tier + 1) * Height - Columns.RowLineWidth(),
                           left + Columns.Groups[tier].width, left + Columns.Groups[next].width,
                           grid.RowLinePen->Values());
}

// Headers and footers stand in the first page column alone.
bool CPrntDetailChildSectionBase::NeedsLineAbove() const {
  const CPageColumns& pages = Columns.PageColumns;
  return pages.Current > 0 && pages.FillsAcross();
}

void CPrntDetailChildSectionBase::DrawGridLines(const Rect& cell, std::size_t lastColumn,
                                                const ColumnPart& part, bool endsCell) {
  const auto& grid = Columns.Grid;
  if (!Run.Prints(grid.GridLinePrintType)) return;
  const bool endsAtBorder = lastColumn >= part.last && part.endsAtBorder;
  const std::int32_t rowLine = Columns.RowLineWidth();
  if (grid.ShowColLine && !endsAtBorder && endsCell) {
    // If the row line looks the same, this one crosses it, so that the pieces become one line.
    const bool samePen = grid.ColLinePen->Values() == grid.RowLinePen->Values() &&
                         grid.ColLineColor() == grid.BorderColor();
    Run.Device.DrawGridVLine(cell.right, cell.top, cell.bottom + (samePen ? rowLine : 0),
                             grid.ColLinePen->Values());
  }
  if (grid.ShowRowLine) {
    std::int32_t right = cell.right + (endsAtBorder || !endsCell ? 0 : Columns.ColLineWidth());
    // The row line reaches the line between the page columns of an instance.
    if (endsAtBorder && Columns.PageColumns.PerGroup) {
      right = std::max(right, Columns.LeftBorder() + Columns.Groups.front().width);
    }
    // The border covers the end of the cell, and a line of another colour must not cross it.
    if (endsAtBorder && grid.RowLineColor() != grid.BorderColor()) {
      const std::int32_t border = ZRReuse::BorderRightWidth(grid.Border->Values());
      right = std::min(right, Run.Content.right - Run.Content.left - border - part.shift);
    }
    Run.Device.DrawGridHLine(cell.bottom, cell.left, right, grid.RowLinePen->Values());
    if (NeedsLineAbove() && Grid.Frame.HasRowsAboveBand()) {
      Run.Device.DrawGridHLine(cell.top - rowLine, cell.left, right, grid.RowLinePen->Values());
    }
  }
}

}  // namespace ZRPrint
