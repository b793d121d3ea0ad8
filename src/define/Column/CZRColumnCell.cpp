/*
 * Links both kinds of column cell to their section and column. The links are weak, so a cell that
 * has left the grid still answers: it then has no report and a white usual back colour.
 */
#include "define/Column/CZRColumnCell.h"

#include "define/Column/CZRColumn.h"
#include "define/Column/CZRColumnSection.h"

namespace ZRDefine {

CZRColumnCell::CZRColumnCell(ZRControlType textBox, CZRColumnSection& section, CZRColumn* column)
    : CCellBase(textBox, *section.Font), section_(&section), column_(column) {
  BackColor = section.BackColor;
}

std::uint64_t CZRColumnCell::_CursorHandle() {
  const auto* const box = TextBox();
  const auto own = box ? box->Cursor : zrdcDefault;
  // Only zrdcDefault defers to the section; another cursor of the box wins.
  return cursorHandle_.Get(own == zrdcDefault && section_ ? section_->Cursor : own);
}

void CZRColumnCell::LeaveGrid() {
  section_ = {};
  column_ = {};
}

CZRReport* CZRColumnCell::OwnerReport() { return section_ ? section_->Report() : nullptr; }

OLE_COLOR CZRColumnCell::UsualBackColor() const {
  return section_ ? section_->BackColor : ZRReuse::kWhite;
}

}  // namespace ZRDefine
