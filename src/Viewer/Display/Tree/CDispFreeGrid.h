// A free grid on screen. Its rows grow and shrink with the current record, so one in the detail
// grid is measured anew for each row that it stands on.
#pragma once

#include "Viewer/Display/Tree/CDispCellRoot.h"
#include "define/FreeGrid/FreeGridLayout.h"

namespace ZRDisplay {

class CDispFreeGridCell final : public CDispCellRoot {
 public:
  CDispFreeGridCell(CDisplayHelper& helper, ZRDefine::JoinedCell joined)
      : CDispCellRoot(helper, *joined.Definition), Joined(std::move(joined)) {}

  const ZRDefine::JoinedCell Joined;
  // The place includes the grid's lines.
  Rect Place;

 protected:
  std::uint64_t OwnCursorHandle() override { return Joined.Definition->_CursorHandle(); }
};

class CDispFreeGrid final : public CDispControl {
 public:
  CDispFreeGrid(CDispCellRoot& cell, ZRDefine::CZRFreeGrid& grid);

  void OnPlaced() override;
  CDispCellRoot* InnerCellAt(Point point) const override;

 protected:
  Size GetGrowSize() override;
  void Draw(const CellPaint& paint) override;

 private:
  using Lengths = std::vector<std::int32_t>;

  Size OuterSize(const Lengths& edges, const Lengths& heights) const;
  void FitColumns();
  std::int32_t WidthChangeOf(const ZRDefine::JoinedCell& cell) const;
  void DrawCell(CDispFreeGridCell& cell, const CellPaint& paint) const;

  ZRDefine::CZRFreeGrid& grid_;
  const Lengths designEdges_, designHeights_;
  const bool stretches_;
  // These are the columns' edges, from 0, and the rows' heights for the current record.
  Lengths edges_, heights_;
  // The cells stand row after row.
  std::vector<std::unique_ptr<CDispFreeGridCell>> cells_;
};

}  // namespace ZRDisplay
