/*
 * Gives a report section one cell that fills it, and lets the section's height follow what the
 * cell needs.
 */
#include "Print/PageTree/CPrntReportSection.h"

namespace ZRPrint {

CPrntReportSection::CPrntReportSection(CPrntReport& tree, ZRDefine::CZRSection& definition)
    : CPrntSection(tree, definition), Cell(*this, definition, CPrntCellRoot::Extent::WholeSection) {
  Cell.CanGrow = definition.CanGrow;
  Cell.CanShrink = definition.CanShrink;
  Cell.CreateControls();
  Cells = {&Cell};
  ScanCacheFlags();
  LoadHeight();
}

void CPrntReportSection::LayoutCells() {
  const auto [span, widthChange] = GetCellPlace();
  // The last argument is the change from the design height: 30 for a Height of 130 and a design of
  // 100.
  Cell.LayoutControls({span.left, 0, span.right, Height}, widthChange, Height - DefinitionHeight);
}

void CPrntReportSection::FitToContent() {
  const auto [span, widthChange] = GetCellPlace();
  const Rect rect{span.left, 0, span.right, DefinitionHeight};
  // Starts from the design height, so that a section generated again doesn't add to its earlier
  // growth.
  Height = DefinitionHeight + Cell.FitToContent(rect, widthChange);
  LayoutCells();
}

void CPrntReportSection::DrawCells() {
  if (Run.Cells) Run.Cells->AddBandRecord({*Definition, Cell.GetRect()});
  Cell.DrawCell();
}

}  // namespace ZRPrint
