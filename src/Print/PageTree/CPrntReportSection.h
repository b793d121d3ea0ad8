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
  void DrawCells() override { Cell.DrawCell(); }
  // The place of the cell in the band, as high as the section.
  virtual HorizontalSpan GetCellSpan() const { return {0, Run.Layout.GetContentWidth()}; }

  CPrntCellRoot Cell;
};

}  // namespace ZRPrint
