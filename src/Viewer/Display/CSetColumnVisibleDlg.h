// Lets the user choose the columns that the grid shows, from a tree of its titles. Fixed columns
// are not offered.
//
// The display may end while the dialog is open, so it keeps only the titles' definitions.
#pragma once

#include "Reuse/Window/Form.h"
#include "Viewer/Display/Grid/CDispColumns.h"

namespace ZRDisplay {

class CSetColumnVisibleDlg final : public ZRReuse::Form {
 public:
  explicit CSetColumnVisibleDlg(const CDispColumns& columns);

  void ApplyVisibility(CDispColumns& columns);

 private:
  void OnCommand(std::int32_t id) override;
  bool OnOK() override;

  void FillTree(const CDispColumnTitleCell::Cells& cells, std::int32_t level);
  std::vector<ZRReuse::FormNode>& Nodes();
  std::size_t EndOfSubtree(std::size_t node);
  bool HasCheckedColumn(std::size_t first, std::size_t end);
  void ToggleItem(std::size_t node);

  // There is one title for each node of the tree.
  std::vector<platform::ComPtr<ZRDefine::CZRColumnTitleCell>> titles_;
};

}  // namespace ZRDisplay
