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

std::optional<ZRDefine::AlignedColumns> CDispControl::GetAlignedColumns() const {
  using ZRDefine::AlignedColumns;
  if (!alignColumn_) return std::nullopt;
  if (!alignColumn_->IsListed || !alignColumnEx_->IsListed) {
    constexpr std::int32_t kOutOfSight = -100000;
    return AlignedColumns{kOutOfSight, kOutOfSight};
  }
  const CDispColumns& columns = *Helper.Columns;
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
  const bool isScrolledOut = alignColumn_ && !alignColumn_->IsShown && !alignColumnEx_->IsShown;
  return Definition->Visible && !isScrolledOut;
}

void CDispControl::DrawControl(const CellPaint& paint) {
  if (!IsShown()) return;
  FillBackground(paint.Device, paint.Selection ? paint.Selection->Back : Definition->BackColor);
  {
    const OLE_COLOR own = Definition->ForeColor;
    const ZRReuse::ScopedValue selected(paint.Device.Selected, paint.Selection);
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
