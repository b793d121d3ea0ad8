/*
 * Holds what both sections of cells share. Changes to a whole section run over ListCells, which
 * each kind of section supplies. Loading has a fixed order: BeginLoading resets the colour and the
 * record of columns read, then ReadColumn finds the column for each item.
 */
#include "define/Column/CZRColumnSection.h"

#include "define/Column/CZRColumn.h"
#include "define/Grid/CZRDetailGrid.h"
#include "enum_names.h"
#include "platform/text/locale.h"

namespace ZRDefine {

const PropertyTable<CZRColumnSection>& CZRColumnSection::Properties() {
  static const PropertyTable<CZRColumnSection> table{
      Include(CZRSection::Properties()),
      EnumProperty(u"Cursor", &CZRColumnSection::Cursor, ZRReuse::ZRDisplayCursorNames),
  };
  return table;
}

CZRColumnSection::CZRColumnSection(ZRSectionType type, CZRDetailGrid& grid)
    : CZRSection(type, *grid.Report(), *grid.Font), grid_(&grid) {
  // In a constructor the virtual call reaches this class's version, which reads grid_; the
  // initialiser list has set it by then.
  BackColor = UsualBackColor();
  Height = UsualHeight();
}

OLE_COLOR CZRColumnSection::UsualBackColor() const {
  return grid_ ? grid_->BackColor : ZRReuse::kWhite;
}

void CZRColumnSection::SetCellsBackColor(OLE_COLOR color) {
  for (auto* const cell : ListCells()) cell->BackColor = color;
}
void CZRColumnSection::SetCellsForeColor(OLE_COLOR color) {
  for (auto* const cell : ListCells()) {
    for (const auto& control : *cell->Controls) control->ForeColor = color;
  }
}

void CZRColumnSection::ChangeUnit(ZRUnit from, ZRUnit to) {
  CZRSection::ChangeUnit(from, to);
  // Titles at any depth are in the list, so a cell converts only itself. If a group also converted
  // those below it, their lengths would change twice.
  for (auto* const cell : ListCells()) cell->ChangeUnit(from, to);
}

void CZRColumnSection::AssignProperties(CZRObject& object) {
  CZRSection::AssignProperties(object);
  if (const auto* const other = dynamic_cast<CZRColumnSection*>(&object)) Cursor = other->Cursor;
}

void CZRColumnSection::BeginLoading() {
  BackColor = UsualBackColor();
  // Without this, a second load would take the columns as used, and repeats of a name would all go
  // to the first one.
  readColumns_.clear();
}

CZRColumn* CZRColumnSection::ReadColumn(CRPropertyDecoderBase& reader) {
  reader.ReadNext();
  if (!grid_ || !reader.Is(ElementKind::Property, u"Column")) return nullptr;
  const auto name = reader.GetString();
  // With two columns named A, the first item gets the first and the second item the second. A
  // third finds neither new and falls back to the first.
  CZRColumn* found = nullptr;
  for (const auto& column : *grid_->Columns) {
    if (!platform::SameName(column->Name, name)) continue;
    const bool isNew = std::ranges::find(readColumns_, column.get()) == readColumns_.end();
    if (isNew || !found) found = column.get();
    if (isNew) break;
  }
  readColumns_.push_back(found);
  return found;
}

}  // namespace ZRDefine
