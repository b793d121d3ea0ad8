// A chart on screen. Each paint records where its items are, for each row that it stands on.
#pragma once

#include "Viewer/Display/Tree/CDispControl.h"
#include "define/Chart/CZRChart.h"

namespace ZRDisplay {

class CDispChart final : public CDispControl {
 public:
  CDispChart(CDispCellRoot& cell, ZRDefine::CZRChart& chart)
      : CDispControl(cell, chart), chart_(chart) {}
  ~CDispChart() override { chart_.ReleaseCollectedData(); }

  std::optional<ZRReuse::Cursor> CursorAt(Point point) override;
  Tooltip TooltipAt(Point point) override;

 protected:
  void Draw(const CellPaint& paint) override;

 private:
  ZRDefine::CZRChart& chart_;
};

}  // namespace ZRDisplay
