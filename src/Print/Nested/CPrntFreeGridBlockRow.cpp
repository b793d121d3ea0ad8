/*
 * Lays out and draws one block of free grid rows as a section of the nested run. The constructor
 * turns the row heights of the body's shape into designTops_ and creates the cells that have both
 * width and height. FitToContent then derives tops_ from the design and the needs of the cells,
 * and LayoutCells places the controls by it. DrawCells draws the contents first and the lines
 * after them. The block refers to the body throughout, so the body must outlive it.
 */
#include "Print/Nested/CPrntFreeGridBlockRow.h"

#include <algorithm>
#include <optional>

#include "Print/Nested/FreeGridBody.h"
#include "Print/PageTree/CellExport.h"

namespace ZRPrint {

CPrntFreeGridCell::CPrntFreeGridCell(CPrntSectionRoot& block, const ZRDefine::JoinedCell& joined)
    : CPrntCellRoot(block, *joined.Definition, Extent::PartOfSection), Joined(joined) {
  FreeCell = joined.Definition->FreeCell();
  CanGrow = joined.Definition->CanGrow();
  CanShrink = joined.Definition->CanShrink();
  CreateControls();
}

// Null means that the grid's own lines apply, which both GetCellRect and DrawLines go by.
const CBorderData* CPrntFreeGridCell::GetCustomBorder() const {
  return Joined.Definition->BorderCustom() ? &Joined.Definition->Border()->Values() : nullptr;
}

CPrntFreeGridBlockRow::CPrntFreeGridBlockRow(FreeGridBody& body,
                                             std::span<const ZRDefine::JoinedCell> cells,
                                             std::int32_t endRow, bool isTitle)
    : CPrntSectionRoot(*body.Run.Tree),
      body_(body),
      firstRow_(cells.front().Row),
      isTitle_(isTitle),
      designTops_{0} {
  KeepTogether = !isTitle && body.Grid.RowAt(firstRow_ + 1)->KeepTogether;
  // Each entry adds one row: heights of 20, 0 and 30 give tops of 0, 20, 20 and 50, so a hidden
  // row shows as two equal tops.
  for (std::int32_t row = firstRow_; row < endRow; ++row) {
    designTops_.push_back(designTops_.back() + body.Shape.RowHeights[row]);
  }
  tops_ = designTops_;
  for (const auto& joined : cells) {
    // A joined cell is left out only if all its rows or all its columns have no extent; one
    // visible row and column are enough.
    const bool isShown =
        designTops_[joined.EndRow - firstRow_] > designTops_[joined.Row - firstRow_] &&
        body.Shape.Edges[joined.EndColumn] > body.Shape.Edges[joined.Column];
    if (!isShown) continue;
    // The block owns the cell through cells_, while Cells holds a plain pointer to it.
    Cells.push_back(cells_.emplace_back(std::make_unique<CPrntFreeGridCell>(*this, joined)).get());
  }
  ScanCacheFlags();
  LoadHeight();
  // Writes Height into the last tops, so the height has to be loaded before.
  LayoutCells();
}

const Font* CPrntFreeGridBlockRow::GetFont() const { return body_.Grid.Font->UsingFont(); }
GridPens CPrntFreeGridBlockRow::GetGridPens() const { return GridPens::Of(body_.Grid); }
std::int32_t CPrntFreeGridBlockRow::GetReservedTop() { return body_.GetTitleHeight(); }

// The last row of a page needs no room for its line.
std::int32_t CPrntFreeGridBlockRow::GetHeightLimit() {
  const std::int32_t room = Run.PageBlankHeight();
  // Room of 100 with a line of 1 allows 101; zero or less is passed on unchanged.
  return room > 0 ? room + body_.Grid.RowLineWidth() : room;
}

// --- layout ----------------------------------------------------------------------------------

std::int32_t CPrntFreeGridBlockRow::GetSpan(const std::vector<std::int32_t>& tops,
                                            const CPrntFreeGridCell& cell) const {
  return tops[cell.Joined.EndRow - firstRow_] - tops[cell.Joined.Row - firstRow_];
}

// Answers the inside of the cell. A border of its own ends before that of the grid.
Rect CPrntFreeGridBlockRow::GetCellRect(const CPrntFreeGridCell& cell, std::int32_t height) const {
  const auto& joined = cell.Joined;
  const auto& edges = body_.Shape.Edges;
  // The top comes from tops_ even when the height is the designed one, so FitToContent must have
  // set this row's top before it asks.
  const std::int32_t top = tops_[joined.Row - firstRow_];
  Rect rect{edges[joined.Column], top, edges[joined.EndColumn], top + height};
  if (cell.GetCustomBorder()) {
    if (joined.EndRow == std::ssize(body_.Shape.RowHeights)) {
      rect.bottom -= body_.Grid.RowLineWidth();
    }
    if (rect.right == edges.back()) rect.right -= body_.Grid.ColLineWidth();
  }
  return joined.Definition->GetContentRect(rect);
}

std::int32_t CPrntFreeGridBlockRow::GetWidthChange(const CPrntFreeGridCell& cell) const {
  const auto widthIn = [&](const auto& edges) {
    return edges[cell.Joined.EndColumn] - edges[cell.Joined.Column];
  };
  return widthIn(body_.Shape.Edges) - widthIn(body_.Shape.DesignEdges);
}

// When the block is given another height than its rows need, the last one makes up for it.
void CPrntFreeGridBlockRow::LayoutCells() {
  const std::int32_t bottom = tops_.back();
  // Hidden rows at the end share the last top and move with it: tops of 0, 20, 50, 50 and a Height
  // of 60 become 0, 20, 60, 60. The first top stays.
  for (auto top = tops_.rbegin(); top + 1 != tops_.rend() && *top == bottom; ++top) *top = Height;
  for (const auto& cell : cells_) {
    const std::int32_t height = GetSpan(tops_, *cell);
    cell->LayoutControls(GetCellRect(*cell, height), GetWidthChange(*cell),
                         height - GetSpan(designTops_, *cell));
  }
}

// A row grows by as much as the cell that needs most, and shrinks only with all of them. A joined
// cell counts for the first visible row that it covers.
void CPrntFreeGridBlockRow::FitToContent() {
  auto next = cells_.begin();
  std::optional<std::int32_t> growth;
  for (std::size_t row = 0; row + 1 < tops_.size(); ++row) {
    // A single pass over the cells is enough because they are sorted by their first row.
    for (; next != cells_.end() && (*next)->Joined.Row - firstRow_ == std::int64_t(row); ++next) {
      CPrntFreeGridCell& cell = **next;
      const Rect rect = GetCellRect(cell, GetSpan(designTops_, cell));
      // A cell without growable content answers 0, which keeps its row from shrinking.
      const std::int32_t own =
          cell.HasGrowableContent ? cell.FitToContent(rect, GetWidthChange(cell)) : 0;
      // Starting from the first cell's own value lets negative growth survive: -8 and -3 give -3,
      // while -8 and 0 give 0.
      growth = std::max(growth.value_or(own), own);
    }
    std::int32_t height = designTops_[row + 1] - designTops_[row];
    // A hidden row keeps the growth for the next visible one: with heights of 0 and 25 and a
    // growth of 10 from the first, the second becomes 35. Taking the value out stops it from
    // counting twice.
    if (height > 0) height = std::max(height + std::exchange(growth, {}).value_or(0), 0);
    tops_[row + 1] = tops_[row] + height;
  }
  Height = tops_.back();
  LayoutCells();
}

// --- drawing ---------------------------------------------------------------------------------

void CPrntFreeGridBlockRow::DrawCells() {
  for (const auto& cell : cells_) {
    if (Run.Cells) ExportFreeCell(*cell);
    cell->DrawCell();
  }
  // A second pass, so that no cell drawn later can cover the lines of an earlier one.
  for (const auto& cell : cells_) DrawLines(*cell);
}

// The border of the control closes the last column.
void CPrntFreeGridBlockRow::DrawLines(const CPrntFreeGridCell& cell) {
  const Rect& rect = cell.GetRect();
  if (rect.bottom < rect.top) return;  // Its rows have shrunk to nothing.
  if (const auto* const border = cell.GetCustomBorder()) {
    return Run.Device.DrawBorder(cell.Joined.Definition->GetOuterRect(rect), *border);
  }
  const auto& grid = body_.Grid;
  const auto& edges = body_.Shape.Edges;
  const bool hasColLine = grid.ShowColLine && edges[cell.Joined.EndColumn] < edges.back();
  if (hasColLine)
    Run.Device.DrawGridVLine(rect.right, rect.top, rect.bottom, grid.ColLinePen->Values());
  if (grid.ShowRowLine) {
    // Reaches across the column line to close the corner: a right edge of 100 and a line width of
    // 1 give 101.
    const std::int32_t right = rect.right + (hasColLine ? grid.ColLineWidth() : 0);
    Run.Device.DrawGridHLine(rect.bottom, rect.left, right, grid.RowLinePen->Values());
  }
}

}  // namespace ZRPrint
