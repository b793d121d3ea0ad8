#include "Print/PageTree/CellExport.h"

#include <algorithm>

#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntSectionRoot.h"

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

// Such a control makes no cell of its own, but leaves room around those that it holds.
bool HoldsPages(const ZRDefine::CZRControl& control) {
  return control.ControlType == zrctSubReport || control.ControlType == zrctFreeGrid;
}

// With the lines at its left and below it, a cell ends just where the next one begins.
Rect WithLines(Rect cell, const GridPens& lines) {
  cell.left -= ZRReuse::PenWidthPixels(lines.Column);
  cell.bottom += ZRReuse::PenWidthPixels(lines.Row);
  return cell;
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
  if (exported.FillsCell) exported.Place = WithLines(exported.Place, exported.Lines);
  return exported;
}

void ExportFreeCell(const CPrntCellRoot& cell) {
  if (!cell.FreeCell || cell.GetCustomBorder()) return;
  if (cell.IsSingleFillControl() && !HoldsPages(*cell.Controls().front()->Definition)) return;
  const CPageRun& run = cell.Section.Run;
  const GridPens lines = cell.GetGridPens();
  const Rect visible = cell.GetRect().IntersectedWith(run.VisibleBand());
  if (visible.IsEmpty()) return;
  run.Cells->AddFreeCellRecord(WithLines(visible, lines), lines, cell.GetBackColor());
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
