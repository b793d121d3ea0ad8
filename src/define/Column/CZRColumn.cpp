/*
 * Keeps a grid's columns together with the cells that belong to them. A new column makes its
 * content and title cell and enters both in the grid's rows, and LeaveGrid undoes this before the
 * collection lets the column go. Columns of different grids are matched by name.
 */
#include "define/Column/CZRColumn.h"

#include "define/Grid/CZRDetailGrid.h"
#include "enum_names.h"
#include "platform/text/locale.h"
#include "shells/IZRColumn.h"
#include "shells/IZRColumns.h"

namespace ZRDefine {

platform::ComPtr<CZRColumn> CZRColumn::Create(CZRDetailGrid& grid) {
  return platform::MakeObject<CZRColumn>(grid);
}

CZRColumn::CZRColumn(CZRDetailGrid& grid)
    : grid_(&grid),
      contentCell_(CZRColumnContentCell::Create(*grid.ColumnContent, *this)),
      titleCell_(CZRColumnTitleCell::Create(*grid.ColumnTitle, this)) {
  // UsualWidth asks the grid for 3 cm in report units, so grid_ must be set by now.
  Width = UsualWidth();
  grid.ColumnContent->ContentCells->Append(contentCell_);
  grid.ColumnTitle->TitleCells->TakeCell(*titleCell_);
}

void CZRColumn::LeaveGrid() {
  // Each cell is detached from the column before it leaves, and the temporary keeps it alive
  // meanwhile. A second call would meet null cells.
  std::exchange(contentCell_, nullptr)->LeaveGrid();
  std::exchange(titleCell_, nullptr)->LeaveGrid();
  grid_ = {};
}

double CZRColumn::UsualWidth() const {
  const auto* const grid = Parent();
  // Without a grid there is no unit to convert to, so the present width counts as usual.
  return grid ? grid->CmToReportUnit(3) : Width;
}

const PropertyTable<CZRColumn>& CZRColumn::Properties() {
  static const PropertyTable<CZRColumn> table{
      StringProperty(u"Name", &CZRColumn::Name),
      EnumProperty(u"Lock", &CZRColumn::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &CZRColumn::Tag),
      Property(u"Width", &CZRColumn::Width, &CZRColumn::UsualWidth),
      Property(u"FixedWidth", &CZRColumn::FixedWidth),
      Property(u"Visible", &CZRColumn::Visible),
  };
  return table;
}

void CZRColumn::SaveProperties(CRPropertyEncoderBase& writer) { Properties().Save(writer, *this); }
bool CZRColumn::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

void CZRColumn::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CZRColumn*>(&object);
  // An object of another kind changes nothing.
  if (!other) return;
  Tag = other->Tag;
  ColumnSettings::operator=(*other);
}

// --- the columns of a grid -------------------------------------------------------------------

platform::ComPtr<CZRColumns> CZRColumns::Create(CZRDetailGrid& grid) {
  return platform::MakeObject<CZRColumns>(grid);
}

CZRColumns::CZRColumns(CZRDetailGrid& grid) : grid_(&grid) {}

CZRColumn* CZRColumns::Add() {
  auto* const grid = grid_.get();
  if (!grid) throw platform::HResultError{E_UNEXPECTED};
  Append(CZRColumn::Create(*grid));
  // Positions start at 1, so this is the column just added.
  return ItemAt(Count());
}

void CZRColumns::Remove(const VARIANT& index) {
  // Holds the column through LeaveGrid and Erase.
  const platform::ComPtr column(Item(index));
  if (!column) return;
  column->LeaveGrid();
  Erase(column.get());
}

void CZRColumns::RemoveAll() {
  for (const auto& column : *this) column->LeaveGrid();
  Collection::RemoveAll();
}

CZRColumn* CZRColumns::Counterpart(const CZRColumn* other) const {
  if (!other) return nullptr;
  const auto isNamesake = [&](const CZRColumn& column) {
    return platform::SameName(column.Name, other->Name);
  };
  // Names may repeat, so the rank among namesakes counts: the second "A" of A, B, A has 1 before
  // it and matches the second "A" here, or nothing if there is just one.
  int before = 0;
  if (const auto* const grid = other->Parent()) {
    for (const auto& column : *grid->Columns) {
      if (column == other) break;
      before += isNamesake(*column);
    }
  }
  for (const auto& column : *this) {
    if (isNamesake(*column) && before-- == 0) return column.get();
  }
  return nullptr;
}

}  // namespace ZRDefine
