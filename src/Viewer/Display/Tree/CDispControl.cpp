/*
 * Draws a control in its cell, ties it to the grid columns that it is aligned with, and answers
 * for its cursor. The constructor finds these columns once by name, and the other methods then
 * read their present position and state. Drawing fills the ground, sets the selection and the text
 * colour for the Draw of the derived class, and ends with the border.
 */
#include "Viewer/Display/Tree/CDispControl.h"

#include "Reuse/Draw/Selections.h"
#include "Viewer/Display/Grid/CDispColumns.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/CZRShapeBox.h"

namespace ZRDisplay {

using ZRReuse::BorderLeftWidth, ZRReuse::BorderRightWidth, ZRReuse::Cursor;

std::optional<Cursor> CursorOfHandle(std::uint64_t handle) {
  using ZRDefine::LoadDisplayCursor;
  // The case labels must be constants, so LoadDisplayCursor has to be computable at compile time.
  switch (handle) {
    case LoadDisplayCursor(zrdcArrow): return Cursor::Arrow;
    case LoadDisplayCursor(zrdcMagnify): return Cursor::Magnify;
    case LoadDisplayCursor(zrdcFinger): return Cursor::Finger;
    case LoadDisplayCursor(zrdcAffirm): return Cursor::Affirm;
    case LoadDisplayCursor(zrdcNegative): return Cursor::Negative;
    default: return std::nullopt;
  }
}

CDispControl::CDispControl(CDispCellRoot& cell, ZRDefine::CZRControl& control)
    : PlacedControl(control, *cell.Helper.Report), Cell(cell), Helper(cell.Helper) {
  if (!Helper.Columns) return;
  alignColumn_ = Helper.Columns->FindColumnByName(control.AlignColumn);
  alignColumnEx_ = Helper.Columns->FindColumnByName(control.AlignColumnEx);
  // If only one name finds a column, that column serves as both ends. So either both pointers are
  // set or neither is, and testing alignColumn_ is enough elsewhere.
  if (!alignColumn_) alignColumn_ = alignColumnEx_;
  if (!alignColumnEx_) alignColumnEx_ = alignColumn_;
}

std::optional<ZRDefine::AlignedColumns> CDispControl::GetAlignedColumns() const {
  using ZRDefine::AlignedColumns;
  if (!alignColumn_) return std::nullopt;
  // No value would mean that the control isn't aligned. One that has lost a column from the list
  // is moved far to the left instead.
  if (!alignColumn_->IsListed || !alignColumnEx_->IsListed) {
    constexpr std::int32_t kOutOfSight = -100000;
    return AlignedColumns{kOutOfSight, kOutOfSight};
  }
  const CDispColumns& columns = *Helper.Columns;
  // The two columns may stand in either order on screen, so their positions decide which comes
  // first.
  const bool isInOrder = alignColumn_->X <= alignColumnEx_->X;
  const CDispColumn* const first = isInOrder ? alignColumn_ : alignColumnEx_;
  const CDispColumn* const last = isInOrder ? alignColumnEx_ : alignColumn_;
  const bool isInGroup = Cell.Definition->OwnerKind() == ZRDefine::ControlOwnerKind::GroupSection;
  const auto& frame = (isInGroup ? Definition->Border : columns.Grid.Border)->Values();

  AlignedColumns aligned{first->X, last->Right(), columns.ColLineWidth()};
  if (first == columns.List.front()) aligned.LeftFrame = BorderLeftWidth(frame);
  if (last == columns.List.back()) aligned.RightFrame = BorderRightWidth(frame);
  return aligned;
}

bool CDispControl::IsShown() const {
  // The control stays as long as one of its two columns is in view.
  const bool isScrolledOut = alignColumn_ && !alignColumn_->IsShown && !alignColumnEx_->IsShown;
  return Definition->Visible && !isScrolledOut;
}

// A figure is filled with colours of its own in a selected cell too. Through a picture without a
// ground the selection may show.
static bool IsFigure(const ZRDefine::CZRControl& control) {
  if (const auto* const shape = dynamic_cast<const ZRDefine::CZRShapeBox*>(&control)) {
    return shape->FillStyle == zrbkNormal && shape->ShapeType != zrsbtLine;
  }
  const auto* const picture = dynamic_cast<const ZRDefine::CZRPictureBox*>(&control);
  return picture && picture->BackStyle == zrbkNormal && picture->TransparentMode == zrptmNone;
}

// Goes through the controls in drawing order up to this one, and remembers the last shown one that
// covers it fully and is filled or a figure. A plain filled control over a figure thus takes its
// place, and the answer is no.
bool CDispControl::StandsOnFigure() const {
  const CDispControl* ground = nullptr;
  for (const auto& control : Cell.Controls()) {
    const bool isFilled = control->Definition->BackStyle == zrbkNormal;
    if (control.get() == this) return !isFilled && ground && IsFigure(*ground->Definition);
    if (!control->IsShown() || control->Rectangle.IntersectedWith(Rectangle) != Rectangle) continue;
    if (isFilled || IsFigure(*control->Definition)) ground = control.get();
  }
  return false;
}

void CDispControl::DrawControl(const CellPaint& paint) {
  if (!IsShown()) return;
  FillBackground(paint.Device, paint.Selection ? paint.Selection->Back : Definition->BackColor);
  {
    const bool keepsColors = paint.Selection && StandsOnFigure();
    const auto selection = keepsColors ? std::nullopt : paint.Selection;
    OLE_COLOR color = Definition->ForeColor;
    // Only the colour 0 gives way to that of the selection. Any other text colour stays in a
    // selected cell too.
    if (paint.Selection && color == 0) {
      // On a figure, 0 would leave the colour of a free grid around it, which may be selected.
      color = selection ? selection->Fore : ZRViewer::COLOR_WINDOWTEXT;
    }
    const ZRReuse::ScopedValue selected(paint.Device.Selected, selection);
    const ZRReuse::TextColorSelection text(paint.Device, color);
    Draw(paint);
  }
  paint.Device.DrawBorder(Rectangle, Definition->Border->Values());
}

std::optional<Cursor> CDispControl::CursorAt(Point) {
  return CursorOfHandle(Definition->_CursorHandle());
}

}  // namespace ZRDisplay
