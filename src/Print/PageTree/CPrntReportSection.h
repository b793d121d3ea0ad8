// A section that belongs to the report itself: it is one cell over the width of the page's content.
#pragma once

#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntSection.h"

namespace ZRPrint {

class CPrntReportSection : public CPrntSection {
 public:
  CPrntReportSection(CPrntReport& tree, ZRDefine::CZRSection& definition);

  void LayoutCells() override;
  bool NeedsClip() const override { return Cell.NeedsClip(); }

 protected:
  void FitToContent() override;
  void DrawCells() override;
  // The cell has this place in the band. It is as high as the section.
  struct CellPlace {
    HorizontalSpan span;
    std::int32_t widthChange;  // The cell is so much wider than it was designed.
  };
  virtual CellPlace GetCellPlace() const {
    return {{0, Run.Layout.GetContentWidth()}, Run.Layout.WidthDifference};
  }

  CPrntCellRoot Cell;
};

}  // namespace ZRPrint
