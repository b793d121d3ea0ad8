/*
 * Creates the fitting class for a control and does what all kinds share: it keeps measured sizes,
 * finds the place at the end of a page, and outputs the control. OutputControl leads to
 * OutputOnPage, or to Export if the run records cells, and Export returns to OutputOnPage for
 * controls whose texts become cells. Both take their place from GetShiftOnPresentPage, which asks
 * the section's Divider how far a unit must move down so that no page end cuts it.
 */
#include "Print/PageTree/CPrntControl.h"

#include <optional>
#include <utility>

#include "Print/Nested/CPrntFreeGrid.h"
#include "Print/Nested/CPrntSubReport.h"
#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntChart.h"
#include "Print/PageTree/CPrntLine.h"
#include "Print/PageTree/CPrntMemoBox.h"
#include "Print/PageTree/CPrntReport.h"
#include "Print/PageTree/CPrntRichTextBox.h"
#include "Print/PageTree/CellExport.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Model/ScopedValue.h"

namespace ZRPrint {

using ZRDefine::CZRControl;

std::unique_ptr<CPrntControl> CPrntControl::Create(CPrntCellRoot& cell, CZRControl& control) {
  // The first match wins, so a class must be tested before any class that it derives from.
  if (auto* const box = dynamic_cast<ZRDefine::CZRMemoBox*>(&control)) {
    return std::make_unique<CPrntMemoBox>(cell, *box);
  }
  if (auto* const box = dynamic_cast<ZRDefine::CZRTextBox*>(&control)) {
    return std::make_unique<CPrntTextBox>(cell, *box);
  }
  if (control.ControlType == zrctChart) return std::make_unique<CPrntChart>(cell, control);
  if (auto* const box = dynamic_cast<ZRDefine::CZRRichTextBox*>(&control)) {
    return std::make_unique<CPrntRichTextBox>(cell, *box);
  }
  if (auto* const grid = dynamic_cast<ZRDefine::CZRFreeGrid*>(&control)) {
    return std::make_unique<CPrntFreeGrid>(cell, *grid);
  }
  if (auto* const subReport = dynamic_cast<ZRDefine::CZRSubReport*>(&control)) {
    return std::make_unique<CPrntSubReport>(cell, *subReport);
  }
  if (control.ControlType == zrctLine) return std::make_unique<CPrntLine>(cell, control);
  // All other types are drawn by their definition alone.
  return std::make_unique<CPrntControl>(cell, control);
}

CPrntControl::CPrntControl(CPrntCellRoot& cell, CZRControl& control)
    : PlacedControl(control, cell.Section.Run.Report), Cell(cell), Run(cell.Section.Run) {
  const auto* const columns = cell.Section.Tree.Columns.get();
  if (columns && !(control.AlignColumn.empty() && control.AlignColumnEx.empty())) {
    Alignment.emplace(*columns, control);
  }
}

std::optional<ZRDefine::AlignedColumns> CPrntControl::GetAlignedColumns() const {
  if (!Alignment) return std::nullopt;
  return Alignment->Place(Cell.Section, Width);
}

// --- growth ----------------------------------------------------------------------------------

void CPrntControl::GrowControl() {
  if (!CanGrow && !CanShrink) return;
  const std::int32_t key = Cell.Section.GetMeasureKey();
  // A height of 0 is a known size, as a control may shrink to nothing. Only the initial -1 means
  // that the key has not been measured.
  if (key != 0 && sizes_[key].IsKnown()) return SetSize(sizes_[key].size);
  PlacedControl::GrowControl();
  // Key 0 stores nothing, so such a section measures its controls each time.
  if (key != 0) sizes_[key] = {{Width, Height}};
}

// --- the end of a page -----------------------------------------------------------------------

CPrntControl::AtPageEnd CPrntControl::GetAtPageEnd() const {
  const ZRControlType type = Definition->ControlType;
  if (!IsPrinted() || type == zrctShapeBox || type == zrctLine) return AtPageEnd::IsCut;
  // The order of the tests matters: content that spans pages flows even if the control is also a
  // frame around others.
  if (SpansPages()) return AtPageEnd::Flows;
  return Cell.IsFrame(*this) ? AtPageEnd::IsCut : AtPageEnd::IsUnit;
}

bool CPrntControl::HasOwnContent() {
  const ZRControlType type = Definition->ControlType;
  return type != zrctLine && type != zrctShapeBox;
}

bool CPrntControl::IsAloneInRow() const {
  return Cell.CellExtent == CPrntCellRoot::Extent::PartOfSection && Cell.Controls().size() == 1;
}

// A box that fills most of its cell stays where it is, though the lines in it may move.
Unit CPrntControl::GetUnit() {
  const std::int32_t above = Cell.Section.GetTopOfCells(Rectangle.left);
  const Rect place = GetUnitRect(), &cell = Cell.GetRect();
  // The Divider counts from another origin than the band, so the height above is added: with 500
  // above, a box from 20 to 50 becomes a unit from 520 to 550.
  Unit unit{above + place.top, above + place.bottom, {}};
  // In a cell of 100, a box of 50 names its cell, but one of 51 does so only if its unit is not
  // the whole box.
  if (IsAloneInRow() && (place != Rectangle || !IsHigherThanHalfCell()))
    unit.cell = {above + cell.top, above + cell.bottom};
  return unit;
}

std::int32_t CPrntControl::GetShiftAtPageEnd() {
  // A negative piece index means that the section is not placed in pieces, so no page end falls
  // into it.
  const bool mayMove = Cell.Section.GetPieceIndex() >= 0 && IsAloneInRow();
  if (!mayMove || GetAtPageEnd() == AtPageEnd::Flows) return 0;
  return Cell.Section.Divider.GetShift(GetUnit());
}

// No value means that this page leaves the control out, while 0 means that it is shown where it
// was laid out.
std::optional<std::int32_t> CPrntControl::GetShiftOnPresentPage() {
  if (!IsOnPresentPage(Rectangle)) return std::nullopt;
  const bool isWhole = Cell.Section.GetPieceIndex() < 0 || !IsAloneInRow();
  if (isWhole || GetAtPageEnd() == AtPageEnd::Flows) return 0;
  const std::int32_t shift = GetShiftAtPageEnd();
  // Suppose a page shows the band from 0 to 100, and a unit from 90 to 110 is shifted by 10. It
  // then begins at 100, so this page leaves it out. The next page, from 100 to 200, still meets
  // the rectangle, finds the same shift and shows the unit.
  if (!IsOnPresentPage(GetUnitRect().MovedBy(0, shift))) return std::nullopt;
  return shift;
}

std::optional<CPrntControl::Shown> CPrntControl::GetShown() {
  // A frame has nothing of its own to show, as its content belongs to the controls inside.
  if (Cell.IsFrame(*this)) return std::nullopt;
  const std::int32_t shift = GetShiftAtPageEnd();
  return Shown{Rectangle.top + shift, Rectangle.bottom + shift};
}

std::int32_t CPrntControl::GetPageEnd(std::int32_t y) const {
  const std::int32_t top = Cell.Section.GetTopOfCells(Rectangle.left) + Rectangle.top;
  // The Divider's answer is turned back into the control's own count: if the control begins at 300
  // and the page ends at 800, the result is 500.
  return Cell.Section.Divider.GetPageEnd(top + y) - top;
}

CPrntControl::PagePiece CPrntControl::GetPieceAfter(const PagePiece& piece) const {
  // The end is sought from the old bottom, not from the new top. After a piece that ends at 500,
  // with a covered top of 40, the next one begins at 540 and reaches to the end of the page that
  // shows 500.
  return {piece.bottom + Cell.Section.GetCoveredTop(), GetPageEnd(piece.bottom)};
}

Rect CPrntControl::GetPieceRect(const PagePiece& piece) const {
  return {Rectangle.left, Rectangle.top + piece.top, Rectangle.right, Rectangle.top + piece.bottom};
}

void CPrntControl::DropKeyState(std::int32_t key) {
  // A control that does not span pages keeps its size, and the call does nothing for it.
  auto* const known = SpansPages() ? sizes_.Find(key) : nullptr;
  if (known) *known = {};
}

// --- drawing ---------------------------------------------------------------------------------

bool CPrntControl::IsPrinted() const {
  return Definition->Visible && Run.Prints(Definition->PrintType);
}

bool CPrntControl::IsOnPresentPage(const Rect& rect) const {
  // An empty rectangle meets no page, so the answer for it is false.
  return !rect.IntersectedWith(Run.VisibleBand()).IsEmpty();
}

Rect CPrntControl::CutToPresentPage(Rect border) const {
  if (Cell.Section.GetPieceIndex() < 0) return border;
  border.top = std::max(border.top, Run.VisibleBand().top);
  border.bottom = std::min(border.bottom, Run.VisibleBand().bottom);
  return border;
}

void CPrntControl::OutputControl() {
  if (IsPrinted()) Run.Cells ? Export() : OutputOnPage();
}

void CPrntControl::Export() {
  const ExportKind kind = GetExportKind();
  if (kind == ExportKind::Nothing || !IsOnPresentPage(Rectangle)) return;
  const auto shift = GetShiftOnPresentPage();
  const bool movesAsWhole = !IsHigherThanHalfCell();
  // A box higher than half its cell goes on without a shift, because its box stays on this page
  // even if its text stands on another.
  if (!shift && movesAsWhole) return;
  const bool hasText = shift && HasTextOnPresentPage();
  // The shift is read only for a box that moves as a whole, and the return above ensures that it
  // has a value then.
  const ViewShift moved(Run, {0, movesAsWhole ? *shift : 0});
  const ZRReuse::ScopedValue place(Rectangle, GetPlaceBehindForms(*this));
  // The box is here but its text is not, so the file gets a cell without text.
  if (kind == ExportKind::Content && !hasText) return ExportEmptyCell(Rectangle);
  const std::uint32_t events = Run.Report.FiredEvents();
  // Event handlers may have changed the control since the last export. If their count differs, the
  // memo is reset, and exchange stores the new count for the next time.
  if (std::exchange(eventsAtExport_, events) != events) exportMemo_ = -1;
  const ExportedControl exported = DescribeControl(*this, exportMemo_);
  if (kind == ExportKind::Content) {
    // The recorder points to a local object here. The scoped value is destroyed first, so the
    // pointer does not outlive it.
    const ZRReuse::ScopedValue current(Run.Cells->CurrentControl, &exported);
    return OutputOnPage();
  }
  // A picture does not pass through OutputOnPage, which selects the text color otherwise.
  const ZRReuse::TextColorSelection color(Run.Device, Definition->ForeColor);
  Run.Cells->AddPictureRecord(exported, [this](CDrawDevice& device) { DrawForExport(device); });
}

void CPrntControl::ExportEmptyCell(const Rect& place) {
  // DescribeControl reads the control's rectangle, so this has to be the blank place for a while.
  const ZRReuse::ScopedValue moved(Rectangle, place);
  const ExportedControl exported = DescribeControl(*this, exportMemo_);
  const ZRReuse::ScopedValue current(Run.Cells->CurrentControl, &exported);
  // Texts become cells in the file, so even an empty one has to be drawn to get a cell.
  Run.Device.DrawTextInRect(u"", place, {});
}

bool CPrntControl::IsHigherThanHalfCell() const {
  // The division drops the remainder, so in a cell of 101 a box of 51 is already higher than half.
  return Rectangle.Height() > Cell.GetRect().Height() / 2;
}

void CPrntControl::OutputOnPage() {
  const auto shift = GetShiftOnPresentPage();
  if (!shift) return;
  const ViewShift moved(Run, {0, Run.Cells ? 0 : *shift});  // Export has followed it already.

  // The background comes first and the border last, so that the content cannot cover the border.
  FillBackground(Run.Device, Definition->BackColor);
  {
    const ZRReuse::TextColorSelection color(Run.Device, Definition->ForeColor);
    Draw();
  }
  // A shifted box moves with its whole border. One that stays may reach over the end of the page,
  // and its border is cut there.
  const Rect border = *shift == 0 ? CutToPresentPage(Rectangle) : Rectangle;
  if (!border.IsEmpty()) Run.Device.DrawBorder(border, Definition->Border->Values());
}

void CPrntControl::Draw() { Definition->Draw(Run.Device, Rectangle); }

}  // namespace ZRPrint
