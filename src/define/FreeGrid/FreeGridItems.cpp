/*
 * Columns and rows of a free grid share one template, which holds the weak link to the grid and
 * does the copying, saving and loading. It reaches the property table of the concrete kind through
 * a static cast to Kind. A new item asks the grid's report for its unit, because its usual size is
 * laid down in centimetres but stored in that unit.
 */
#include "define/FreeGrid/FreeGridItems.h"

#include "Reuse/Numbers/LengthUnit.h"
#include "define/FreeGrid/CZRFreeGrid.h"
#include "define/Report/CZRReport.h"
#include "enum_names.h"
#include "shells/IZRFreeGridColumn.h"
#include "shells/IZRFreeGridRow.h"

namespace ZRDefine {

template <class Kind, class Settings>
FreeGridItem<Kind, Settings>::FreeGridItem(CZRFreeGrid& grid) : grid_(&grid) {}

template <class Kind, class Settings>
CZRFreeGrid* FreeGridItem<Kind, Settings>::FreeGrid() const {
  return grid_.get();
}

template <class Kind, class Settings>
double FreeGridItem<Kind, Settings>::CmToReportUnit(double centimetres) const {
  const auto* const report = grid_ ? grid_->OwnerReport() : nullptr;
  // Without a grid or a report the length stays in centimetres, so 3 remains 3.
  return ZRReuse::CmToUnit(centimetres, report ? report->Unit : zrmuCm);
}

template <class Kind, class Settings>
bool FreeGridItem<Kind, Settings>::IsDefault() {
  // The cast is valid because Kind itself derives from this instance of the template.
  return Kind::Properties().IsDefault(static_cast<Kind&>(*this));
}

template <class Kind, class Settings>
void FreeGridItem<Kind, Settings>::SaveProperties(CRPropertyEncoderBase& writer) {
  Kind::Properties().Save(writer, static_cast<Kind&>(*this));
}

template <class Kind, class Settings>
bool FreeGridItem<Kind, Settings>::LoadProperties(CRPropertyDecoderBase& reader) {
  return Kind::Properties().Load(reader, static_cast<Kind&>(*this));
}

template <class Kind, class Settings>
void FreeGridItem<Kind, Settings>::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<Kind*>(&object);
  // A row can't be assigned to a column or the other way round; the call then changes nothing. Tag
  // is copied by itself because it isn't part of the settings, and the link to the grid is left as
  // it is.
  if (!other) return;
  Tag = other->Tag;
  Settings::operator=(*other);
}

// The template's members are defined in this source file, so other sources can link to them only
// through these instantiations. A further kind of item needs its own line here.
template class FreeGridItem<CZRFreeGridColumn, FreeGridColumnSettings>;
template class FreeGridItem<CZRFreeGridRow, FreeGridRowSettings>;

// --- columns ---------------------------------------------------------------------------------

platform::ComPtr<CZRFreeGridColumn> CZRFreeGridColumn::Create(CZRFreeGrid& grid) {
  return platform::MakeObject<CZRFreeGridColumn>(grid);
}

CZRFreeGridColumn::CZRFreeGridColumn(CZRFreeGrid& grid) : FreeGridItem(grid) {
  // The settings start with a width of 0, since the usual one is known only after the base has
  // stored the grid.
  Width = UsualWidth();
}

const PropertyTable<CZRFreeGridColumn>& CZRFreeGridColumn::Properties() {
  using Column = CZRFreeGridColumn;
  // Width has a function as its default instead of a constant, because the number that stands for
  // 3 cm depends on the report's unit. The constructor uses the same function, so both agree.
  static const PropertyTable<Column> table{
      EnumProperty(u"Lock", &Column::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &Column::Tag),
      Property(u"Width", &Column::Width, &Column::UsualWidth),
      Property(u"Visible", &Column::Visible),
      Property(u"Locked", &Column::Locked),
      Property(u"FixedWidth", &Column::FixedWidth),
      StringProperty(u"AlignColumn", &Column::AlignColumn),
      StringProperty(u"AlignColumnEx", &Column::AlignColumnEx),
      EnumProperty(u"AlignColumnSide", &Column::AlignColumnSide, ZRReuse::ZRAlignColumnStyleNames),
  };
  return table;
}

// --- rows ------------------------------------------------------------------------------------

platform::ComPtr<CZRFreeGridRow> CZRFreeGridRow::Create(CZRFreeGrid& grid) {
  return platform::MakeObject<CZRFreeGridRow>(grid);
}

CZRFreeGridRow::CZRFreeGridRow(CZRFreeGrid& grid) : FreeGridItem(grid) { Height = UsualHeight(); }

const PropertyTable<CZRFreeGridRow>& CZRFreeGridRow::Properties() {
  using Row = CZRFreeGridRow;
  static const PropertyTable<Row> table{
      EnumProperty(u"Lock", &Row::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &Row::Tag),
      Property(u"Height", &Row::Height, &Row::UsualHeight),
      Property(u"Visible", &Row::Visible),
      Property(u"Locked", &Row::Locked),
      Property(u"KeepTogether", &Row::KeepTogether),
  };
  return table;
}

}  // namespace ZRDefine
