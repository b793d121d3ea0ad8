#include "Print/PageTree/CellExport.h"

#include <algorithm>
#include <utility>

#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntSectionRoot.h"
#include "Reuse/Model/Backwards.h"
#include "define/Control/CZRShapeBox.h"
#include "define/Control/CZRTextBox.h"
#include "define/FreeGrid/FreeGridLayout.h"

namespace ZRPrint {
namespace {

// Answers how far the control needs the page. One that is docked between the sides of its section
// takes what there is, unless its content has a width of its own.
std::int32_t GetNeededRight(const CPrntControl& control) {
  const auto& definition = *control.Definition;
  const bool isDocked =
      definition.Dock == zrdsTop || definition.Dock == zrdsBottom || definition.Dock == zrdsFill;
  if (!isDocked || definition.ControlType == zrctSubReport) return control.Rectangle.right;
  auto* const grid = dynamic_cast<ZRDefine::CZRFreeGrid*>(control.Definition.get());
  if (!grid || ZRDefine::StretchesColumns(*grid)) return control.Rectangle.left;
  return control.Rectangle.left + control.DesignSize.width;
}

// Such a control makes no cell of its own, but leaves room around those that it holds.
bool HoldsPages(const ZRDefine::CZRControl& control) {
  return control.ControlType == zrctSubReport || control.ControlType == zrctFreeGrid;
}

// Tells whether another control of the cell shows something in that place. Cells may hold thousands
// of controls, most of them above or below the place, so the cheapest test comes first.
bool HasOtherIn(const CPrntControl& control, const Rect& place) {
  return std::ranges::any_of(control.Cell.Controls(), [&](const auto& other) {
    const Rect& rect = other->Rectangle;
    return rect.top < place.bottom && rect.bottom > place.top &&
           !rect.IntersectedWith(place).IsEmpty() && other.get() != &control &&
           other->Definition->ControlType != zrctLine && other->IsPrinted();
  });
}

const ZRDefine::CZRShapeBox* ShapeOf(const CPrntControl& control) {
  const bool isShape = control.Definition->ControlType == zrctShapeBox;
  return isShape ? static_cast<const ZRDefine::CZRShapeBox*>(control.Definition.get()) : nullptr;
}

// A shape with round corners leaves some of its place to what is below it.
bool FillsPlace(const CPrntControl& control) {
  const auto* const shape = ShapeOf(control);
  return FillOf(control) && (!shape || shape->ShapeType == zrsbtRectangle);
}

bool HoldsOthers(const CPrntControl& control) {
  const auto& border = control.Definition->Border->Values();
  const bool hasBorder = border.Styles && border.Pen->Width > 0;
  if (!hasBorder && !FillsPlace(control)) return false;
  constexpr std::int32_t kSharedLine = 2;  // Neighbours may share the line between them.
  return HasOtherIn(control, control.Rectangle.ShrunkBy(kSharedLine));
}

std::int32_t GetOpenSides(const CPrntControl& control) {
  const GridPens lines = control.Cell.GetGridPens();
  const bool hasLines = lines.Column.Width > 0 || lines.Row.Width > 0;
  if (!hasLines && !control.Cell.GetCustomBorder()) return 0;
  const Rect &place = control.Rectangle, &cell = control.Cell.GetRect();
  const CellLayout& layout = control.Run.Cells->Layout();
  std::int32_t open = 0;
  const auto look = [&](std::int32_t side, std::int32_t gap, std::int32_t reach,
                        const Rect& strip) {
    if (gap <= reach && (gap <= 0 || !HasOtherIn(control, strip))) open |= side;
  };
  look(zrbsDrawLeft, place.left - cell.left, layout.ColumnTolerance,
       {cell.left, place.top, place.left, place.bottom});
  look(zrbsDrawRight, cell.right - place.right, layout.ColumnTolerance,
       {place.right, place.top, cell.right, place.bottom});
  look(zrbsDrawTop, place.top - cell.top, layout.RowTolerance,
       {cell.left, cell.top, cell.right, place.top});
  look(zrbsDrawBottom, cell.bottom - place.bottom, layout.RowTolerance,
       {cell.left, place.bottom, cell.right, cell.bottom});
  return open;
}

// Through a transparent control shows the one below it, or else the cell.
OLE_COLOR GetShownBackColor(const CPrntControl& control) {
  const auto& definition = *control.Definition;
  if (definition.BackStyle != zrbkTransparent) return definition.BackColor;
  for (const CPrntControl* const fill : ZRReuse::Backwards(control.Cell.DrawnFills())) {
    if (fill->Rectangle.IntersectedWith(control.Rectangle) == control.Rectangle) {
      return *FillOf(*fill);
    }
  }
  return control.Cell.GetBackColor();
}

OLE_COLOR GetBackColor(const CPrntControl& control, bool holdsOthers) {
  const auto fill = FillOf(control);
  return holdsOthers && fill ? *fill : GetShownBackColor(control);
}

// A text that isn't wrapped may have made its box as narrow as itself. Where edges are merged, its
// cell could get too narrow for it, so that keeps the designed width. A box that fills a cell of
// the grid has the width of that.
Rect PlaceOf(const CPrntControl& control) {
  Rect place = control.Rectangle;
  const bool isNarrowed = control.CanShrink && place.Width() < control.DesignSize.width;
  if (!isNarrowed || FillsCell(control)) return place;
  const auto* const box = dynamic_cast<const ZRDefine::CZRTextBox*>(control.Definition.get());
  const bool isSeen = box && (FillOf(control) || box->Border->Values().Styles);
  if (box && !isSeen && box->TextFormat->Values().TextAlign & ZRReuse::kAlignLeft) {
    place.right = place.left + control.DesignSize.width;
  }
  return place;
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

bool HasControlBeyond(const CPrntCellRoot& cell, std::int32_t right) {
  // A text that is cut a little is whole in its cell, but a barcode would lose a bar.
  constexpr std::int32_t kRounding = 2;
  const std::int32_t tolerance = cell.Section.Run.Cells->Layout().ColumnTolerance;
  return std::ranges::any_of(cell.Controls(), [&](const auto& control) {
    const auto& definition = *control->Definition;
    const bool isText = dynamic_cast<const ZRDefine::CZRTextBox*>(&definition);
    return definition.ControlType != zrctLine &&
           GetNeededRight(*control) > right + (isText ? tolerance : kRounding);
  });
}

Rect GetPlaceBehindForms(const CPrntControl& control) {
  Rect place = control.Rectangle;
  if (HoldsPages(*control.Definition)) return place;
  std::int32_t end = place.left;
  for (const auto& other : control.Cell.Controls()) {
    const Rect& form = other->Rectangle;
    const bool endsWithin = form.left < place.left && form.right > end && form.right < place.right;
    if (!endsWithin || other->Definition->ControlType != zrctFreeGrid) continue;
    // What stands upon the last column reaches further over the form than rounding explains.
    const auto& grid = static_cast<const ZRDefine::CZRFreeGrid&>(*other->Definition);
    const std::int32_t covered = form.right - place.left;
    if (covered <= grid.ColumnCount / 2 + 1 && covered < place.Width() / 2) end = form.right;
  }
  place.left = end;
  return place;
}

std::optional<OLE_COLOR> FillOf(const CPrntControl& control) {
  const auto& definition = *control.Definition;
  const auto* const shape = ShapeOf(control);
  const bool isLine = shape && shape->ShapeType == zrsbtLine;
  const auto style = shape ? shape->FillStyle : definition.BackStyle;
  if (isLine || style == zrbkTransparent || !control.IsPrinted()) return {};
  return shape ? shape->FillColor : definition.BackColor;
}

bool FillsCell(const CPrntControl& control) {
  const CPrntCellRoot& cell = control.Cell;
  return cell.CellExtent == CPrntCellRoot::Extent::PartOfSection &&
         (!cell.FreeCell || cell.IsSingleFillControl());
}

ExportedControl DescribeControl(CPrntControl& control, std::int32_t& memo) {
  const CPrntCellRoot& cell = control.Cell;
  const CellLayout& layout = control.Run.Cells->Layout();
  const bool holdsOthers = layout.HasLines && HoldsOthers(control);
  ExportedControl exported{.Definition = *control.Definition,
                           .Place = PlaceOf(control),
                           .BackColor = layout.HasColors ? GetBackColor(control, holdsOthers) : 0,
                           .FillsCell = FillsCell(control),
                           .Cell = cell.GetRect(),
                           .Lines = cell.GetGridPens(),
                           .CellBorder = cell.GetCustomBorder(),
                           .OpenSides = layout.HasLines ? GetOpenSides(control) : 0,
                           .HoldsOthers = holdsOthers,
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

void MakeRoomForGrid(CPageRun& run, std::int32_t gridWidth) {
  PageSetupRecord& setup = run.Layout.Setup;
  setup.PageWidth += std::max(gridWidth - run.Layout.GetContentWidth(), 0);
  if (run.Cells->Layout().BreaksPages) return;
  run.PageSet.Endless = true;
  run.Layout.LogicalPages = 1;
  setup.PageHeight = kEndlessPageHeight;
}

}  // namespace ZRPrint
