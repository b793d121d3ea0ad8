/*
 * Lets one class serve as the title of a column and as a group title. The constructor decides
 * which: a cell made without a column gets a list of sub-titles and keeps its own name and
 * visibility, while a column's title passes both on to the column. A cell reaches the group above
 * through the list that holds it. CZRColumnTitleCells::TakeCell sets this link and LeaveHolder
 * clears it.
 */
#include "define/Column/CZRColumnTitleCell.h"

#include "Reuse/Numbers/LengthUnit.h"
#include "define/Column/CZRColumn.h"
#include "define/Column/CZRColumnTitle.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Grid/CZRDetailGrid.h"
#include "shells/IZRColumnTitleCell.h"

namespace ZRDefine {

platform::ComPtr<CZRColumnTitleCell> CZRColumnTitleCell::Create(CZRColumnTitle& section,
                                                                CZRColumn* column) {
  return platform::MakeObject<CZRColumnTitleCell>(section, column);
}

CZRColumnTitleCell::CZRColumnTitleCell(CZRColumnTitle& section, CZRColumn* column)
    : CZRColumnCell(zrctMemoBox, section, column) {
  if (!column) subTitles_ = CZRColumnTitleCells::Create(section, this);
}

// --- place in the layout ---------------------------------------------------------------------

CZRColumnTitle* CZRColumnTitleCell::Parent() const {
  return static_cast<CZRColumnTitle*>(Section());
}
CZRColumnTitleCell* CZRColumnTitleCell::SupCell() const {
  return holder_ ? holder_->Group() : nullptr;
}

void CZRColumnTitleCell::LeaveHolder() {
  // The link is emptied before Erase, which may release the last reference to this cell; callers
  // that go on using the cell hold their own.
  if (auto* const holder = std::exchange(holder_, {}).get()) holder->Erase(this);
}

// Titles of columns still below a group lose their column as well, so RemoveGroup moves them out
// before it calls this.
void CZRColumnTitleCell::LeaveGrid() {
  const platform::ComPtr kept(this);
  LeaveHolder();
  CZRColumnCell::LeaveGrid();
  if (!subTitles_) return;
  // Without its section the list refuses new groups and loads. Each LeaveGrid below takes its cell
  // out of the list, so the first item is the next one until none is left.
  subTitles_->section_ = {};
  while (auto* const cell = subTitles_->ItemAt(1)) cell->LeaveGrid();
}

void CZRColumnTitleCell::EncloseColumn(const VARIANT& index) {
  auto* const grid = Parent() ? Parent()->DetailGrid() : nullptr;
  auto* const column = grid ? grid->Columns->Item(index) : nullptr;
  // On the title of a column this does nothing, while AddSubGroupTitle throws.
  if (column && subTitles_) subTitles_->TakeCell(*column->TitleCell());
}

CZRColumnTitleCell* CZRColumnTitleCell::AddSubGroupTitle(std::u16string_view name,
                                                         std::u16string_view title) {
  if (!subTitles_) throw platform::HResultError{E_FAIL};
  return subTitles_->AddGroup(name, title);
}

// --- properties ------------------------------------------------------------------------------

std::u16string_view CZRColumnTitleCell::Name() const {
  const auto* const column = Column();
  return column ? column->Name : name_;
}
void CZRColumnTitleCell::SetName(std::u16string_view name) {
  // The choice yields one of two fields by reference, so naming a column's title renames the
  // column, and its content cell with it.
  auto* const column = Column();
  (column ? column->Name : name_) = name;
}

VARIANT_BOOL CZRColumnTitleCell::Visible() const {
  const auto* const column = Column();
  return column ? column->Visible : visible_;
}
void CZRColumnTitleCell::SetVisible(VARIANT_BOOL value) {
  auto* const column = Column();
  (column ? column->Visible : visible_) = value;
}

platform::Text CZRColumnTitleCell::Text() { return ShownText(); }
void CZRColumnTitleCell::SetText(std::u16string_view text) {
  if (!FreeCell()) Box<CZRMemoBox>().Text = text;
}

void CZRColumnTitleCell::ChangeUnit(ZRUnit from, ZRUnit to) {
  CZRColumnCell::ChangeUnit(from, to);
  Height = ZRReuse::ConvertLengthUnit(Height, from, to);
}

void CZRColumnTitleCell::AssignWithoutSubTitles(CZRColumnTitleCell& other) {
  // The qualified call avoids the override below, which calls this method and would never end.
  CZRColumnCell::AssignProperties(other);
  Height = other.Height;
  // For a column's title these two belong to the column, so they pass only between groups.
  if (!subTitles_ || !other.subTitles_) return;
  name_ = other.name_;
  visible_ = other.visible_;
}

void CZRColumnTitleCell::AssignProperties(CZRObject& object) {
  auto* const other = dynamic_cast<CZRColumnTitleCell*>(&object);
  if (!other) return CZRColumnCell::AssignProperties(object);
  AssignWithoutSubTitles(*other);
  if (subTitles_ && other->subTitles_) subTitles_->AddCopies(*other->subTitles_);
}

// --- template --------------------------------------------------------------------------------

const PropertyTable<CZRColumnTitleCell>& CZRColumnTitleCell::Properties() {
  using Cell = CZRColumnTitleCell;
  // Name and Visible are the cell's own fields, so a column's name and visibility aren't taken
  // from its title's item. Sub-titles recurse through SaveItems and LoadItems; inside the title of
  // a column they make the load callback answer false.
  static const PropertyTable<Cell> table{
      StringProperty(u"Name", &Cell::name_),
      Property(u"Visible", &Cell::visible_, 1),
      When(&Cell::GroupTitle, Property(u"Height", &Cell::Height, 0)),
      CustomItems(
          u"ColumnTitleCell",
          [](Cell& cell) { return cell.subTitles_ && !cell.subTitles_->empty(); },
          [](CRPropertyEncoderBase& writer, Cell& cell) { cell.subTitles_->SaveItems(writer); },
          [](CRPropertyDecoderBase& reader, Cell& cell) {
            return cell.subTitles_ && cell.subTitles_->LoadItems(reader);
          }),
      Include(CCellBase::Properties()),
      Include(MemoProperties()),
      Include(BorderProperties()),
  };
  return table;
}

void CZRColumnTitleCell::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}
bool CZRColumnTitleCell::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

}  // namespace ZRDefine
