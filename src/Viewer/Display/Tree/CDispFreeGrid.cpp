/*
 * Lays out and paints a grid of joined cells that stands as one control in its cell. GetGrowSize
 * fits the columns to the control's width and settles the row heights for the current record;
 * OnPlaced turns these edges and heights into a place for each cell, which drawing and hit testing
 * then read. So after a change of record the grid must be measured and then placed before it is
 * drawn.
 */
#include "Viewer/Display/Tree/CDispFreeGrid.h"

#include <algorithm>
#include <numeric>

#include "Reuse/Model/Backwards.h"

namespace ZRDisplay {

using ZRDefine::JoinedCell;

namespace {

// An empty range gives 0, which a cell of one row relies on when it asks for the rows below its
// first.
std::int32_t SumOf(const std::vector<std::int32_t>& heights, std::int32_t first, std::int32_t end) {
  return std::reduce(heights.begin() + first, heights.begin() + end);
}

}  // namespace

CDispFreeGrid::CDispFreeGrid(CDispCellRoot& cell, ZRDefine::CZRFreeGrid& grid)
    : CDispControl(cell, grid),
      grid_(grid),
      designEdges_(GetColumnEdges(grid)),
      designHeights_(GetRowHeights(grid)),
      stretches_(StretchesColumns(grid)),
      edges_(designEdges_),
      heights_(designHeights_) {
  for (JoinedCell& joined : JoinCells(grid)) {
    cells_.push_back(std::make_unique<CDispFreeGridCell>(Helper, std::move(joined)));
  }
  CanGrow = CanShrink = true;
  SetDesignSize(OuterSize(edges_, heights_));
}

// The control's border takes the place of the last line of each direction.
Size CDispFreeGrid::OuterSize(const Lengths& edges, const Lengths& heights) const {
  const std::int32_t height = std::reduce(heights.begin(), heights.end());
  return {grid_.OuterWidth(std::max(edges.back() - grid_.ColLineWidth(), 0)),
          grid_.OuterHeight(std::max(height - grid_.RowLineWidth(), 0))};
}

void CDispFreeGrid::FitColumns() {
  // The line after the last column falls under the border, as in OuterSize, so its width is added:
  // 300 pixels inside and a line of 1 make 301.
  const std::int32_t total = grid_.InnerWidth(Rectangle.Width()) + grid_.ColLineWidth();
  if (!stretches_ || total == edges_.back()) return;
  // The cells are those of the time when the display was built, whatever the host has added since.
  Lengths edges = GetColumnEdges(grid_, total);
  // With another number of edges the cells' Column and EndColumn would no longer match them, so
  // the old edges stay.
  if (edges.size() == edges_.size()) edges_ = std::move(edges);
}

std::int32_t CDispFreeGrid::WidthChangeOf(const JoinedCell& cell) const {
  return edges_[cell.EndColumn] - edges_[cell.Column] -
         (designEdges_[cell.EndColumn] - designEdges_[cell.Column]);
}

// The rows are settled from the last one up: a cell over several rows grows only the first of them,
// by what those below it do not provide.
Size CDispFreeGrid::GetGrowSize() {
  FitColumns();
  heights_ = designHeights_;
  std::int32_t proposedRow = -1;
  for (const auto& cell : ZRReuse::Backwards(cells_)) {
    const JoinedCell& at = cell->Joined;
    // A row skipped here keeps its design height, so one of height 0 stays closed whatever its
    // cells hold.
    if (!cell->HasGrowableContent || designHeights_[at.Row] == 0) continue;
    const Rect place{edges_[at.Column], 0, edges_[at.EndColumn],
                     SumOf(designHeights_, at.Row, at.EndRow)};
    const std::int32_t growth =
        cell->MeasureGrowth(at.Definition->GetContentRect(place), WidthChangeOf(at));
    // A cell over two rows of 20 that lacks 15 pixels needs 40 + 15 - 20 = 35 from the first; had
    // the second already grown to 30, 25 would do.
    const std::int32_t needed = place.Height() + growth - SumOf(heights_, at.Row + 1, at.EndRow);
    const std::int32_t least = growth < 0 ? 0 : designHeights_[at.Row];
    // The first cell met in a row drops the design height from the comparison, so the row can
    // shrink; a later one must not undercut an earlier. This needs the cells of a row to stand
    // together in cells_.
    const bool isFirstOfRow = std::exchange(proposedRow, at.Row) != at.Row;
    heights_[at.Row] = std::max({needed, least, isFirstOfRow ? 0 : heights_[at.Row]});
  }
  return {Width, OuterSize(edges_, heights_).height};
}

void CDispFreeGrid::OnPlaced() {
  FitColumns();
  const Size size = OuterSize(edges_, heights_);
  Rectangle = Rect{0, 0, size.width, size.height}.MovedBy(Rectangle.left, Rectangle.top);
  const Rect content = grid_.GetContentRect(Rectangle);
  const bool isShown = grid_.Visible && !Cell.GetRect().IsEmpty();
  Lengths tops(heights_.size() + 1);
  // Heights of 20 and 35 give tops of 0, 20 and 55. The extra entry lets EndRow serve as an index
  // for the last row too.
  std::partial_sum(heights_.begin(), heights_.end(), tops.begin() + 1);

  for (const auto& cell : cells_) {
    const JoinedCell& at = cell->Joined;
    cell->Place =
        Rect{edges_[at.Column], tops[at.Row], edges_[at.EndColumn], tops[at.EndRow]}.MovedBy(
            content.left, content.top);
    // A border of the cell's own stays within the grid.
    if (at.Definition->BorderCustom()) cell->Place = cell->Place.IntersectedWith(content);
    // In a hidden grid the cells get an empty rectangle, on which a subreport inside them hides
    // its own display.
    cell->PlaceControls(isShown ? at.Definition->GetContentRect(cell->Place) : Rect{},
                        WidthChangeOf(at),
                        tops[at.EndRow] - tops[at.Row] - SumOf(designHeights_, at.Row, at.EndRow));
  }
}

CDispCellRoot* CDispFreeGrid::InnerCellAt(Point point) const {
  const auto found =
      std::ranges::find_if(cells_, [=](const auto& cell) { return cell->Place.Contains(point); });
  return found == cells_.end() ? nullptr : found->get();
}

void CDispFreeGrid::Draw(const CellPaint& paint) {
  for (const auto& cell : cells_) {
    if (!cell->Place.IsEmpty()) DrawCell(*cell, paint);
  }
  CDispControl::Draw(paint);
}

void CDispFreeGrid::DrawCell(CDispFreeGridCell& cell, const CellPaint& paint) const {
  cell.DrawContent(paint);
  ZRDefine::CZRFreeGridCell& definition = *cell.Joined.Definition;
  if (definition.BorderCustom()) {
    return paint.Device.DrawBorder(cell.Place, definition.Border()->Values());
  }
  const Rect inner = cell.GetRect();
  const Rect place = cell.Place.IntersectedWith(grid_.GetContentRect(Rectangle));
  if (inner.right < place.right) {
    paint.Device.DrawPenVLine(inner.right, place.top, inner.bottom, grid_.ColLinePen->Values());
  }
  if (inner.bottom < place.bottom) {
    paint.Device.DrawPenHLine(inner.bottom, place.left, place.right, grid_.RowLinePen->Values());
  }
}

}  // namespace ZRDisplay
