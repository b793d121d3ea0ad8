/*
 * Manages the section that shows a record. It makes no cells itself: copying and loading both look
 * up the matching column in this section's own grid and fill the cell which that column already
 * has, so the columns must exist first. Templates tie an item to its column by name.
 */
#include "define/Column/CZRColumnContent.h"

#include "define/Column/CZRColumn.h"
#include "define/Grid/CZRDetailGrid.h"
#include "shells/IZRColumnContent.h"

namespace ZRDefine {

const PropertyTable<CZRColumnContent>& CZRColumnContent::Properties() {
  using Section = CZRColumnContent;
  static const PropertyTable<Section> table{
      Include(CZRColumnSection::Properties()),
      Property(u"AdjustRowHeight", &Section::AdjustRowHeight),
      Property(u"RowsIncludeGroup", &Section::RowsIncludeGroup),
      Property(u"GrowToNextRow", &Section::GrowToNextRow),
      Property(u"AlternatingBackColor", &Section::AlternatingBackColor, &Section::UsualBackColor),
      Property(u"RowsPerPage", &Section::RowsPerPage),
      CustomItems(
          u"ColumnContentCell", [](Section& section) { return !section.ContentCells->empty(); },
          [](CRPropertyEncoderBase& writer, Section& section) { section.SaveCells(writer); },
          [](CRPropertyDecoderBase& reader, Section& section) {
            return section.LoadCells(reader);
          }),
  };
  return table;
}

platform::ComPtr<CZRColumnContent> CZRColumnContent::Create(CZRDetailGrid& grid) {
  return platform::MakeObject<CZRColumnContent>(grid);
}

CZRColumnContent::CZRColumnContent(CZRDetailGrid& grid)
    : CZRColumnSection(zrstColumnContent, grid) {
  // The base constructor has already taken the grid's colour, which here replaces the white
  // default.
  AlternatingBackColor = BackColor;
}

std::vector<CZRColumnCell*> CZRColumnContent::ListCells() const {
  std::vector<CZRColumnCell*> cells;
  for (const auto& cell : *ContentCells) cells.push_back(cell.get());
  return cells;
}

void CZRColumnContent::AssignProperties(CZRObject& object) {
  CZRColumnSection::AssignProperties(object);
  const auto* const other = dynamic_cast<CZRColumnContent*>(&object);
  if (!other) return;
  ColumnContentSettings::operator=(*other);
  if (!DetailGrid()) return;
  for (const auto& source : *other->ContentCells) {
    // Columns are matched by name. From a grid with A and B to one with only B, the cell of B is
    // filled and that of A is passed over.
    const auto* const column = DetailGrid()->Columns->Counterpart(source->Column());
    if (column) column->ContentCell()->Assign(source.get());
  }
}

// --- template --------------------------------------------------------------------------------

void CZRColumnContent::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}

bool CZRColumnContent::LoadProperties(CRPropertyDecoderBase& reader) {
  BeginLoading();
  // BeginLoading has just reset BackColor to the grid's colour, so a template without this
  // property doesn't leave the alternate rows in the colour of an earlier load.
  AlternatingBackColor = BackColor;
  return Properties().Load(reader, *this);
}

void CZRColumnContent::SaveCells(CRPropertyEncoderBase& writer) const {
  writer.BeginItems(u"ColumnContentCell");
  for (const auto& cell : *ContentCells) {
    writer.BeginItem();
    // The name has to come first, because ReadColumn refuses an item whose first property isn't
    // Column.
    writer.WriteString(u"Column", cell->Name());
    cell->SaveProperties(writer);
  }
  writer.EndItems();
}

bool CZRColumnContent::LoadCells(CRPropertyDecoderBase& reader) {
  while (reader.ReadNext() && reader.IsItem()) {
    const auto* const column = ReadColumn(reader);
    if (!column) return false;
    auto& cell = *column->ContentCell();
    // This comes before LoadProperties so that it can't overwrite a colour read from the item.
    cell.BackColor = BackColor;
    if (!cell.LoadProperties(reader)) return false;
  }
  return reader.IsEnd();
}

}  // namespace ZRDefine
