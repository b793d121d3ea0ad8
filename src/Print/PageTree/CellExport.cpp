#include "Print/PageTree/CellExport.h"

#include <algorithm>

#include "Print/PageTree/CPrntCellRoot.h"

namespace ZRPrint {
namespace {

// Tells whether a control would be lost on a page whose content is no wider than this.
bool HasControlBeyond(const CPageRun& run, std::int32_t width) {
  const auto& report = run.Report;
  const auto isBeyond = [&](const auto& control) {
    const bool staysInPlace = control->Dock == zrdsNone && !(control->Center & zrcsHorizontal) &&
                              control->AlignColumn.empty() && control->AlignColumnEx.empty();
    return staysInPlace && control->ControlType != zrctLine &&
           report.UnitToPixels(control->Left) >= width - run.Cells->Layout().ColumnTolerance;
  };
  const auto hasOne = [&](const auto& section) {
    return section && std::ranges::any_of(*section->Controls, isBeyond);
  };
  const ReportParts parts = GetExportPartMask(run);
  return (parts.PageSections && (hasOne(report.PageHeader) || hasOne(report.PageFooter))) ||
         (parts.ReportSections && (std::ranges::any_of(*report.ReportHeaders, hasOne) ||
                                   std::ranges::any_of(*report.ReportFooters, hasOne)));
}

}  // namespace

ReportParts GetExportPartMask(const CPageRun& run) {
  if (!run.Cells) return {};
  const CellLayout& layout = run.Cells->Layout();
  if (layout.OnlyDetailGrid && run.Report.RunningDetailGrid()) return {false, false};
  return {.PageSections = layout.HasPageSections};
}

ExportedControl DescribeControl(CPrntControl& control, std::int32_t& memo) {
  const CPrntCellRoot& cell = control.Cell;
  auto& definition = *control.Definition;
  const bool isCell = cell.CellExtent == CPrntCellRoot::Extent::PartOfSection;
  ExportedControl exported{.Definition = definition,
                           .Place = control.Rectangle,
                           .BackColor = definition.BackStyle == zrbkTransparent
                                            ? cell.GetBackColor()
                                            : definition.BackColor,
                           .FillsCell = isCell && (!cell.FreeCell || cell.IsSingleFillControl()),
                           .Cell = cell.GetRect(),
                           .Lines = cell.GetGridPens(),
                           .CellBorder = cell.GetCustomBorder(),
                           .Memo = memo};
  // With the lines at its left and below it, a cell ends just where the next one begins.
  if (exported.FillsCell) {
    exported.Place.left -= ZRReuse::PenWidthPixels(exported.Lines.Column);
    exported.Place.bottom += ZRReuse::PenWidthPixels(exported.Lines.Row);
  }
  return exported;
}

void FitPageToGrid(CPageRun& run, std::int32_t gridWidth) {
  PageSetupRecord& setup = run.Layout.Setup;
  // Room beside the grid would be an empty column, so it stays only when something stands there.
  if (gridWidth > run.Layout.GetContentWidth() || !HasControlBeyond(run, gridWidth)) {
    setup.PageWidth = setup.LeftMargin + gridWidth + setup.RightMargin;
  }
  if (run.Cells->Layout().BreaksPages) return;
  run.PageSet.Endless = true;
  run.Layout.LogicalPages = 1;
  setup.PageHeight = kEndlessPageHeight;
}

}  // namespace ZRPrint
