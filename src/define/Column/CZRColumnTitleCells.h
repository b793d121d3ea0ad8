// The layout of titles: a tree whose leaves are the titles of the columns and whose nodes are
// group titles. Its order is the one in which the columns are shown.
#pragma once

#include "Reuse/Model/Collection.h"
#include "define/Column/CZRColumnTitleCell.h"

namespace ZRDefine {

// One list of that tree: its top, or the titles directly below one group title.
class CZRColumnTitleCells : public ZRReuse::Collection<CZRColumnTitleCell> {
 public:
  using Interface = IZRColumnTitleCells;
  static platform::ComPtr<CZRColumnTitleCells> Create(CZRColumnTitle& section,
                                                      CZRColumnTitleCell* group);
  CZRColumnTitleCells(CZRColumnTitle& section, CZRColumnTitleCell* group);

  CZRColumnTitleCell* Group() const { return group_.get(); }  // It is null at the top.

  CZRColumnTitleCell* AddGroup(std::u16string_view name, std::u16string_view title);
  // The titles of columns that stood below the group move to the end of this list.
  void RemoveGroup(const VARIANT& index);
  CZRColumnTitleCell* FindGroup(std::u16string_view name) const;  // It searches at any depth.

  // Moves a cell here from where it stands. Positions count from 0 and without the cell; one that
  // doesn't exist means the end. A group can't move into itself.
  void TakeCell(CZRColumnTitleCell& cell, std::int32_t position = -1);

  // Lists the titles at any depth, each group title before those below it.
  std::vector<CZRColumnTitleCell*> ListCells() const;

  void AddCopies(const CZRColumnTitleCells& others);
  void SaveItems(CRPropertyEncoderBase& writer) const;
  bool LoadItems(CRPropertyDecoderBase& reader);

 private:
  friend CZRColumnTitleCell;
  void ListCells(std::vector<CZRColumnTitleCell*>& cells) const;

  platform::WeakPtr<CZRColumnTitle> section_;
  platform::WeakPtr<CZRColumnTitleCell> group_;
};

}  // namespace ZRDefine
