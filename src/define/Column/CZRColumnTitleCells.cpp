/*
 * Maintains the tree of titles. New groups, moved columns, copies and loaded items enter a list
 * through TakeCell, which first takes the cell out of its old list, so a title stands in one
 * place. Only group titles are created here; the title of a column comes from the column and is
 * just moved. The link to the section is weak: without it AddGroup throws, LoadItems fails and
 * AddCopies does nothing.
 */
#include "define/Column/CZRColumnTitleCells.h"

#include "define/Column/CZRColumn.h"
#include "define/Column/CZRColumnTitle.h"
#include "define/Grid/CZRDetailGrid.h"
#include "shells/IZRColumnTitleCells.h"

namespace ZRDefine {

platform::ComPtr<CZRColumnTitleCells> CZRColumnTitleCells::Create(CZRColumnTitle& section,
                                                                  CZRColumnTitleCell* group) {
  return platform::MakeObject<CZRColumnTitleCells>(section, group);
}

CZRColumnTitleCells::CZRColumnTitleCells(CZRColumnTitle& section, CZRColumnTitleCell* group)
    : section_(&section), group_(group) {}

CZRColumnTitleCell* CZRColumnTitleCells::AddGroup(std::u16string_view name,
                                                  std::u16string_view title) {
  if (!section_) throw platform::HResultError{E_UNEXPECTED};
  const auto cell = CZRColumnTitleCell::Create(*section_, nullptr);
  cell->SetName(name);
  cell->SetText(title);
  TakeCell(*cell);
  // The list now holds a reference, so the plain pointer stays valid after the local one goes.
  return cell.get();
}

void CZRColumnTitleCells::RemoveGroup(const VARIANT& index) {
  auto* const group = Item(index);
  if (!group || !group->GroupTitle()) throw platform::HResultError{E_FAIL};
  // ListCells returns a separate vector, so moving cells doesn't disturb the loop. Below a group
  // with A, a subgroup holding B, and C, the titles A, B and C move here in that order; the
  // subgroup leaves with the group.
  for (auto* const cell : group->SubTitles()->ListCells()) {
    if (!cell->GroupTitle()) TakeCell(*cell);
  }
  group->LeaveGrid();
}

CZRColumnTitleCell* CZRColumnTitleCells::FindGroup(std::u16string_view name) const {
  auto* const cell = ItemByName(name);
  if (cell && cell->GroupTitle()) return cell;
  for (const auto& group : *this) {
    auto* const found = group->GroupTitle() ? group->SubTitles()->FindGroup(name) : nullptr;
    if (found) return found;
  }
  return nullptr;
}

void CZRColumnTitleCells::TakeCell(CZRColumnTitleCell& cell, std::int32_t position) {
  // Taking in a group that stands above this list would close the branch into a ring, so the call
  // is dropped without an error.
  for (const auto* group = Group(); group; group = group->SupCell()) {
    if (group == &cell) return;
  }
  const platform::ComPtr kept(&cell);
  // Leaving comes first, so positions count without the cell: in A, B, C, moving A to 1 leaves B,
  // C, inserts at 2 and gives B, A, C.
  cell.LeaveHolder();
  cell.holder_ = this;
  Insert(position < 0 || position > Count() ? Count() + 1 : position + 1, kept);
}

std::vector<CZRColumnTitleCell*> CZRColumnTitleCells::ListCells() const {
  std::vector<CZRColumnTitleCell*> cells;
  ListCells(cells);
  return cells;
}

void CZRColumnTitleCells::ListCells(std::vector<CZRColumnTitleCell*>& cells) const {
  for (const auto& cell : *this) {
    cells.push_back(cell.get());
    if (cell->GroupTitle()) cell->SubTitles()->ListCells(cells);
  }
}

// --- copying and templates -------------------------------------------------------------------

void CZRColumnTitleCells::AddCopies(const CZRColumnTitleCells& others) {
  const auto* const grid = section_ ? section_->DetailGrid() : nullptr;
  if (!grid) return;
  // The others may belong to this very tree. Then their list changes as titles of columns move
  // here.
  const std::vector<platform::ComPtr<CZRColumnTitleCell>> sources(others.begin(), others.end());
  for (const auto& source : sources) {
    platform::ComPtr<CZRColumnTitleCell> cell;
    if (source->GroupTitle()) {
      cell = CZRColumnTitleCell::Create(*section_, nullptr);
    } else if (const auto* const column = grid->Columns->Counterpart(source->Column())) {
      cell = column->TitleCell();
    }
    if (!cell) continue;
    // For a group this copies the branch below it too, through AddCopies on its own list.
    cell->Assign(source.get());
    TakeCell(*cell);
  }
}

// An item begins by saying whose title it is.
void CZRColumnTitleCells::SaveItems(CRPropertyEncoderBase& writer) const {
  writer.BeginItems(u"ColumnTitleCell");
  for (const auto& cell : *this) {
    writer.BeginItem();
    // LoadItems expects this order and gives up on any other.
    writer.WriteBool(u"GroupTitle", cell->GroupTitle());
    if (!cell->GroupTitle()) writer.WriteString(u"Column", cell->Name());
    cell->SaveProperties(writer);
  }
  writer.EndItems();
}

bool CZRColumnTitleCells::LoadItems(CRPropertyDecoderBase& reader) {
  if (!section_) return false;
  while (reader.ReadNext() && reader.IsItem()) {
    reader.ReadNext();
    if (!reader.Is(ElementKind::Property, u"GroupTitle")) return false;
    CZRColumnTitleCell* cell = nullptr;
    if (reader.GetBool().value_or(0)) {
      // LoadProperties fills in the name later and loads the titles below.
      cell = AddGroup(u"", u"");
    } else {
      const auto* const column = section_->ReadColumn(reader);
      if (!column) return false;
      cell = column->TitleCell();
      // Items set the order: with titles A, B, C, items for C and then A give B, C, A, as titles
      // without an item stay in front.
      TakeCell(*cell);
    }
    cell->BackColor = section_->BackColor;
    // Cells loaded before a failure keep what they read.
    if (!cell->LoadProperties(reader)) return false;
  }
  return reader.IsEnd();
}

}  // namespace ZRDefine
