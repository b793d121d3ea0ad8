#include "Print/Nested/CPrntFreeGrid.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "Print/Nested/FreeGridBody.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Model/Backwards.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "user_texts.h"

namespace ZRPrint {

CPrntFreeGrid::CPrntFreeGrid(CPrntCellRoot& cell, ZRDefine::CZRFreeGrid& grid)
    : CPrntCompositControl(cell, grid), grid_(grid) {
  CanShrink = true;
  SetDesignSize({GetOuterWidth(ZRDefine::GetColumnEdges(grid)), GetDesignHeight()});
}

// The border takes the place of the line behind the last column.
std::int32_t CPrntFreeGrid::GetOuterWidth(const std::vector<std::int32_t>& columnEdges) const {
  return grid_.OuterWidth(columnEdges.back() - grid_.ColLineWidth());
}

// Each row has whole pixels. Those of a long form may add up to more than was designed, and
// templates for printed paper rely on that. In a file of cells the last rows would lose their place
// to what was designed below them, so there some rows make up for the others.
std::vector<std::int32_t> CPrntFreeGrid::GetRowHeights(ZRDefine::Rows rows) const {
  constexpr double kToleratedError = 4;
  std::vector<std::int32_t> heights = ZRDefine::GetRowHeights(grid_, rows);
  if (!Run.Cells) return heights;
  double error = 0;
  for (std::int32_t i = 0; i < std::ssize(heights); ++i) {
    if (heights[i] <= 1) continue;
    error += heights[i] - grid_.RowAt(i + 1)->Height * Run.Report.PixelsPerUnit();
    if (std::abs(error) <= kToleratedError) continue;
    const std::int32_t change = error > 0 ? -1 : 1;
    heights[i] += change;
    error += change;
  }
  return heights;
}

std::int32_t CPrntFreeGrid::GetDesignHeight() const {
  const auto heights = GetRowHeights(ZRDefine::Rows::All);
  const double height = std::reduce(heights.begin(), heights.end()) - grid_.RowLinePen->Width;
  return grid_.OuterHeight(
      ZRReuse::TruncateToInteger(std::clamp<double>(height, 0, ZRDefine::kLargestFreeGrid)));
}

// The last rows or columns give back a pixel each, so that the others still meet the lines of
// printed paper, or the columns of a list.
static void GiveBack(std::int32_t excess, std::vector<std::int32_t>& lengths) {
  constexpr std::int32_t kLastLine = 2;  // The next section may show it.
  const bool isDesigned = excess > std::ssize(lengths);
  if (excess <= kLastLine || isDesigned) return;
  for (std::int32_t& length : ZRReuse::Backwards(lengths)) {
    if (excess == 0) return;
    if (length > 1) --length, --excess;
  }
}

void CPrntFreeGrid::FitIntoCell(FreeGridShape& shape) const {
  const Rect& cell = Cell.GetRect();
  if (!Cell.CanGrow) {
    auto& heights = shape.RowHeights;
    const std::int32_t inner = std::reduce(heights.begin(), heights.end()) - grid_.RowLineWidth();
    GiveBack(Rectangle.top + grid_.OuterHeight(inner) - cell.bottom, heights);
  }
  std::vector<std::int32_t> widths(shape.Edges.size());
  std::adjacent_difference(shape.Edges.begin(), shape.Edges.end(), widths.begin());
  GiveBack(Rectangle.left + GetOuterWidth(shape.Edges) - cell.right, widths);
  std::partial_sum(widths.begin(), widths.end(), shape.Edges.begin());
}

CPrntFreeGrid::Content CPrntFreeGrid::GenerateNested() {
  FreeGridShape shape;
  shape.RowHeights = GetRowHeights(ZRDefine::Rows::Visible);
  shape.Cells = ZRDefine::JoinCells(grid_);
  shape.Edges = shape.DesignEdges = ZRDefine::GetColumnEdges(grid_);
  if (shape.Edges.back() == 0 || shape.Cells.empty()) return {};
  if (!Run.Cells) FitIntoCell(shape);
  if (ZRDefine::StretchesColumns(grid_) || IsNarrowed()) {
    const std::int32_t inner = grid_.InnerWidth(GetPlacedWidth());
    if (inner < 1) throw ZRReuse::CZRException(TextId::PageTooSmall);
    shape.Edges = ZRDefine::GetColumnEdges(grid_, inner + grid_.ColLineWidth());
  }
  std::int32_t titleHeight = 0;
  const auto generate = [&](CPageRun& run) {
    FreeGridBody body(run, grid_, shape);
    run.Generate(body);
    titleHeight = body.GetTitleHeight();
  };
  Content content =
      RunNested(Run.Report, GetOuterWidth(shape.Edges), Numbering::OfParent, generate);
  content.titleHeight = titleHeight;
  return content;
}

// The rows are rounded to pixels one by one, and so may be higher together than they were designed.
std::int32_t CPrntFreeGrid::GetGrowthOverPages() {
  const std::int32_t growth = CPrntCompositControl::GetGrowthOverPages();
  return growth > 0 ? growth + grid_.RowCount : 0;
}

// The border closes the last row of each page, unless docking has made the control higher.
std::int32_t CPrntFreeGrid::GetFrameBottom(const Piece& piece, bool isLast) const {
  const bool hasDockedHeight =
      grid_.Dock == zrdsFill || grid_.Dock == zrdsLeft || grid_.Dock == zrdsRight;
  return isLast && hasDockedHeight ? Rectangle.bottom : Rectangle.top + piece.bottom;
}

}  // namespace ZRPrint
