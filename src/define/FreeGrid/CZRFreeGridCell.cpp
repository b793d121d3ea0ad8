/*
 * A cell of a free grid adds spans and a data name to the shared cell class and borrows from its
 * grid what it doesn't set itself: line widths, the usual background colour and the cursor. The
 * link to the grid is weak and LeaveGrid clears it, so the methods that use the grid test it first
 * and fall back to null, white, no lines or the box's own cursor. Copying goes through the
 * settings struct, while the default test, saving and loading share one property table.
 */
#include "define/FreeGrid/CZRFreeGridCell.h"

#include "define/Control/CZRMemoBox.h"
#include "define/FreeGrid/CZRFreeGrid.h"
#include "platform/text/locale.h"
#include "shells/IZRFreeGridCell.h"

namespace ZRDefine {

using platform::Rect;

platform::ComPtr<CZRFreeGridCell> CZRFreeGridCell::Create(CZRFreeGrid& grid) {
  return platform::MakeObject<CZRFreeGridCell>(grid);
}

CZRFreeGridCell::CZRFreeGridCell(CZRFreeGrid& grid)
    : CCellBase(zrctMemoBox, *grid.Font), grid_(&grid) {
  BackColor = grid.BackColor;
}

void CZRFreeGridCell::AssignProperties(CZRObject& object) {
  CCellBase::AssignProperties(object);
  // The cast gives null for another kind of object, and then just the base part is copied. The
  // link to the grid is not among the settings, so a copied cell stays in its own grid.
  if (const auto* const other = dynamic_cast<CZRFreeGridCell*>(&object)) {
    FreeGridCellSettings::operator=(*other);
  }
}

bool CZRFreeGridCell::HasDataName(std::u16string_view name) const {
  // A view without data and a null DataName match nothing, so a search without a name doesn't find
  // the unnamed cells.
  return name.data() && !DataName.IsNull() && platform::SameName(DataName, name);
}

void CZRFreeGridCell::SetText(std::u16string_view text) { Box<CZRMemoBox>().Text = text; }

// --- the grid around it ----------------------------------------------------------------------

CZRFreeGrid* CZRFreeGridCell::FreeGrid() const { return grid_.get(); }
void CZRFreeGridCell::LeaveGrid() { grid_ = {}; }
const CZRControl* CZRFreeGridCell::HoldingControl() const { return grid_.get(); }
CZRReport* CZRFreeGridCell::OwnerReport() { return grid_ ? grid_->OwnerReport() : nullptr; }

OLE_COLOR CZRFreeGridCell::UsualBackColor() const {
  return grid_ ? grid_->BackColor : ZRReuse::kWhite;
}

void CZRFreeGridCell::MoveGroupToRecord() {
  if (auto* const owner = grid_ ? grid_->Parent() : nullptr) owner->MoveGroupToRecord();
}

std::uint64_t CZRFreeGridCell::_CursorHandle() {
  const auto* const box = TextBox();
  const auto own = box ? box->Cursor : zrdcDefault;
  // A cell without a text box counts as having the default cursor, and so it takes the grid's as
  // well.
  return cursorHandle_.Get(own == zrdcDefault && grid_ ? grid_->Cursor : own);
}

// --- rectangles ------------------------------------------------------------------------------

Rect CZRFreeGridCell::GetLineWidths() {
  if (!BorderCustom()) {
    return grid_ ? Rect{0, 0, grid_->ColLineWidth(), grid_->RowLineWidth()} : Rect{};
  }
  const auto& border = Border()->Values();
  return {ZRReuse::BorderLeftWidth(border), ZRReuse::BorderTopWidth(border),
          ZRReuse::BorderRightWidth(border), ZRReuse::BorderBottomWidth(border)};
}

Rect CZRFreeGridCell::GetContentRect(const Rect& outer) {
  // With grid lines of 1 pixel and no custom border, an outer rectangle 0, 0, 100, 20 gives the
  // content 0, 0, 99, 19. GetOuterRect adds the same widths back, so the two must keep using
  // GetLineWidths.
  const Rect lines = GetLineWidths();
  return {outer.left + lines.left, outer.top + lines.top, outer.right - lines.right,
          outer.bottom - lines.bottom};
}

Rect CZRFreeGridCell::GetOuterRect(const Rect& content) {
  const Rect lines = GetLineWidths();
  return {content.left - lines.left, content.top - lines.top, content.right + lines.right,
          content.bottom + lines.bottom};
}

// --- template --------------------------------------------------------------------------------

const PropertyTable<CZRFreeGridCell>& CZRFreeGridCell::Properties() {
  using Cell = CZRFreeGridCell;
  static const PropertyTable<Cell> table{
      Include(CCellBase::Properties()),     Include(MemoProperties()),
      Include(BorderProperties()),          Property(u"ColSpan", &Cell::ColSpan),
      Property(u"RowSpan", &Cell::RowSpan), StringProperty(u"DataName", &Cell::DataName),
  };
  return table;
}

bool CZRFreeGridCell::IsDefault() { return Properties().IsDefault(*this); }

void CZRFreeGridCell::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}

bool CZRFreeGridCell::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

}  // namespace ZRDefine
