#include "Viewer/Display/Tree/CDispControl.h"

#include "Reuse/Draw/Selections.h"
#include "Viewer/Display/Grid/CDispColumns.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

using ZRReuse::BorderLeftWidth, ZRReuse::BorderRightWidth, ZRReuse::Cursor;

std::optional<Cursor> CursorOfHandle(std::uint64_t handle) {
  using ZRDefine::LoadDisplayCursor;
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
  if (!alignColumn_) alignColumn_ = alignColumnEx_;
  if (!alignColumnEx_) alignColumnEx_ = alignColumn_;
}

// A control with a border of its own puts it on the grid's lines.
bool CDispControl::AlignWithColumns() {
  if (!alignColumn_) return false;
  if (!alignColumn_->IsListed || !alignColumnEx_->IsListed) {
    constexpr std::int32_t kOutOfSight = -100000;
    Rectangle.left = Rectangle.right = kOutOfSight;
    return true;
  }
  const CDispColumns& columns = *Helper.Columns;
  const bool isInOrder = alignColumn_->X <= alignColumnEx_->X;
  const CDispColumn* const first = isInOrder ? alignColumn_ : alignColumnEx_;
  const CDispColumn* const last = isInOrder ? alignColumnEx_ : alignColumn_;
  const auto& own = Definition->Border->Values();
  const bool isInGroup = Cell.Definition->OwnerKind() == ZRDefine::ControlOwnerKind::GroupSection;
  const auto& outer = isInGroup ? own : columns.Grid.Border->Values();

  std::int32_t left = first->X, right = last->Right();
  if (BorderLeftWidth(own) > 0) {
    left -= first == columns.List.front() ? BorderLeftWidth(outer) : columns.ColLineWidth();
  }
  if (last != columns.List.back()) {
    if (BorderRightWidth(own) == 0) right -= columns.ColLineWidth();
  } else if (BorderRightWidth(own) > 0) {
    right += BorderRightWidth(outer);
  }
  Rectangle.left = Definition->AlignColumnSide == zracsRight ? right - Width : left;
  Rectangle.right = Definition->AlignColumnSide == zracsLeft ? left + Width : right;
  return true;
}

void CDispControl::DrawControl(const CellPaint& paint) {
  if (!Definition->Visible) return;
  if (alignColumn_ && !alignColumn_->IsShown && !alignColumnEx_->IsShown) return;
  FillBackground(paint.Device, paint.Selection ? paint.Selection->Back : Definition->BackColor);
  {
    const OLE_COLOR own = Definition->ForeColor;
    const ZRReuse::TextColorSelection color(
        paint.Device, paint.Selection && own == 0 ? paint.Selection->Fore : own);
    Draw(paint);
  }
  paint.Device.DrawBorder(Rectangle, Definition->Border->Values());
}

std::optional<Cursor> CDispControl::CursorAt(Point) {
  return CursorOfHandle(Definition->_CursorHandle());
}

}  // namespace ZRDisplay
