/*
 * Puts the section's own settings around a tree of titles. Listing, copying, saving and loading of
 * the cells are passed to TitleCells, the top list of that tree, which in turn asks this section
 * for the grid and for the columns named in a template.
 */
#include "define/Column/CZRColumnTitle.h"

#include "define/Grid/CZRDetailGrid.h"
#include "enum_names.h"
#include "shells/IZRColumnTitle.h"

namespace ZRDefine {

const PropertyTable<CZRColumnTitle>& CZRColumnTitle::Properties() {
  using Section = CZRColumnTitle;
  static const PropertyTable<Section> table{
      Include(CZRColumnSection::Properties()),
      EnumProperty(u"RepeatStyle", &Section::RepeatStyle, ZRReuse::ZRRepeatStyleNames),
      Property(u"BeforeHeaders", &Section::BeforeHeaders),
      CustomItems(
          u"ColumnTitleCell", [](Section& section) { return !section.TitleCells->empty(); },
          [](CRPropertyEncoderBase& writer, Section& section) {
            section.TitleCells->SaveItems(writer);
          },
          [](CRPropertyDecoderBase& reader, Section& section) {
            return section.TitleCells->LoadItems(reader);
          }),
  };
  return table;
}

platform::ComPtr<CZRColumnTitle> CZRColumnTitle::Create(CZRDetailGrid& grid) {
  return platform::MakeObject<CZRColumnTitle>(grid);
}

// The null group marks the top of the tree. The list links back weakly, so section and list don't
// keep each other alive.
CZRColumnTitle::CZRColumnTitle(CZRDetailGrid& grid)
    : CZRColumnSection(zrstColumnTitle, grid),
      TitleCells(CZRColumnTitleCells::Create(*this, nullptr)) {}

std::vector<CZRColumnCell*> CZRColumnTitle::ListCells() const {
  const auto cells = TitleCells->ListCells();
  return {cells.begin(), cells.end()};
}

void CZRColumnTitle::AssignProperties(CZRObject& object) {
  CZRColumnSection::AssignProperties(object);
  const auto* const other = dynamic_cast<CZRColumnTitle*>(&object);
  if (!other) return;
  ColumnTitleSettings::operator=(*other);
  // Group titles are made anew, but a column's title is moved, so the grid must have its columns
  // by now.
  TitleCells->AddCopies(*other->TitleCells);
}

void CZRColumnTitle::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}

bool CZRColumnTitle::LoadProperties(CRPropertyDecoderBase& reader) {
  // Nested lists also read their columns through this section, so the record is reset once for the
  // whole tree.
  BeginLoading();
  return Properties().Load(reader, *this);
}

}  // namespace ZRDefine
