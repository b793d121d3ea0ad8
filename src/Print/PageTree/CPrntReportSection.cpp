#include "Print/PageTree/CPrntReportSection.h"

namespace ZRPrint {

CPrntReportSection::CPrntReportSection(CPrntReport& tree, ZRDefine::CZRSection& definition)
    : CPrntSection(tree, definition), Cell(*this, definition, CPrntCellRoot::Extent::WholeSection) {
  Cell.CanGrow = definition.CanGrow;
  Cell.CanShrink = definition.CanShrink;
  Cell.CreateControls();
  Cells = {&Cell};
  ScanCacheFlags();
}

void CPrntReportSection::LayoutCells() {
  const auto [left, right] = GetCellSpan();
  Cell.LayoutControls({left, 0, right, Height}, Run.Layout.WidthDifference,
                      Height - DefinitionHeight);
}

void CPrntReportSection::FitToContent() {
  const auto [left, right] = GetCellSpan();
  const Rect rect{left, 0, right, DefinitionHeight};
  Height = DefinitionHeight + Cell.FitToContent(rect, Run.Layout.WidthDifference);
  LayoutCells();
}

}  // namespace ZRPrint
