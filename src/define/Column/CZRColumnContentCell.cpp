/*
 * Connects the cell of a record to its column. The name is stored in the column alone and the data
 * field in the cell's field box, so the cell keeps neither itself.
 */
#include "define/Column/CZRColumnContentCell.h"

#include "define/Column/CZRColumn.h"
#include "define/Column/CZRColumnContent.h"
#include "define/Control/CZRFieldBox.h"
#include "shells/IZRColumnContentCell.h"
#include "shells/IZRColumnContentCells.h"

namespace ZRDefine {

platform::ComPtr<CZRColumnContentCells> CZRColumnContentCells::Create() {
  return platform::MakeObject<CZRColumnContentCells>();
}

platform::ComPtr<CZRColumnContentCell> CZRColumnContentCell::Create(CZRColumnContent& section,
                                                                    CZRColumn& column) {
  return platform::MakeObject<CZRColumnContentCell>(section, column);
}

CZRColumnContentCell::CZRColumnContentCell(CZRColumnContent& section, CZRColumn& column)
    : CZRColumnCell(zrctFieldBox, section, &column) {}

CZRColumnContent* CZRColumnContentCell::Parent() const {
  // The constructor accepts only a CZRColumnContent, so the cast fits; a cell that has left yields
  // null.
  return static_cast<CZRColumnContent*>(Section());
}

void CZRColumnContentCell::LeaveGrid() {
  // Erase may drop the last other reference while the base call still has to run. That call comes
  // second because it clears the link that Parent() reads.
  const platform::ComPtr kept(this);
  if (auto* const section = Parent()) section->ContentCells->Erase(this);
  CZRColumnCell::LeaveGrid();
}

std::u16string_view CZRColumnContentCell::Name() const {
  // The view points into the column's own text, so it lasts no longer than that name.
  return Column() ? Column()->Name.view() : std::u16string_view();
}
void CZRColumnContentCell::SetName(std::u16string_view name) {
  if (auto* const column = Column()) column->Name = name;
}

platform::Text& CZRColumnContentCell::DataField() const { return Box<CZRFieldBox>().DataField; }

const PropertyTable<CZRColumnContentCell>& CZRColumnContentCell::Properties() {
  using Cell = CZRColumnContentCell;
  // DataField belongs to the box, so the table below reaches it through a lookup, which gives null
  // when the cell's box is of another kind.
  static const PropertyTable<CZRFieldBox> box{
      StringProperty(u"DataField", &CZRFieldBox::DataField)};
  static const PropertyTable<Cell> table{
      Include(CCellBase::Properties()),
      Include(box, [](Cell& cell) { return dynamic_cast<CZRFieldBox*>(cell.TextBox()); }),
      Include(BorderProperties()),
  };
  return table;
}

void CZRColumnContentCell::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}
bool CZRColumnContentCell::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

}  // namespace ZRDefine
