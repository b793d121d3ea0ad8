#include "Print/Nested/CPrntFreeGrid.h"

#include "Print/Nested/FreeGridBody.h"
#include "Reuse/Messages/CZRException.h"
#include "user_texts.h"

namespace ZRPrint {

CPrntFreeGrid::CPrntFreeGrid(CPrntCellRoot& cell, ZRDefine::CZRFreeGrid& grid)
    : CPrntCompositControl(cell, grid), grid_(grid) {
  CanShrink = true;
  SetDesignSize({GetOuterWidth(ZRDefine::GetColumnEdges(grid)), grid.CalcHeight()});
}

// The border takes the place of the line behind the last column.
std::int32_t CPrntFreeGrid::GetOuterWidth(const std::vector<std::int32_t>& columnEdges) const {
  return grid_.OuterWidth(columnEdges.back() - grid_.ColLineWidth());
}

CPrntFreeGrid::Content CPrntFreeGrid::GenerateNested() {
  FreeGridShape shape;
  shape.RowHeights = ZRDefine::GetRowHeights(grid_);
  shape.Cells = ZRDefine::JoinCells(grid_);
  shape.Edges = shape.DesignEdges = ZRDefine::GetColumnEdges(grid_);
  if (shape.Edges.back() == 0 || shape.Cells.empty()) return {};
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
