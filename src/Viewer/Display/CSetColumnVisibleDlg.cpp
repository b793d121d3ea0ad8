/*
 * Offers the columns as a tree of check boxes and writes the choice back to the title cells. The
 * constructor flattens the titles into a list, each parent just before its children, and titles_
 * runs parallel to it, so one index means the same title in both. ToggleItem keeps groups and
 * columns in step, and OnOK refuses a choice without columns. The caller applies the result with
 * ApplyVisibility after the dialog has closed.
 */
#include "Viewer/Display/CSetColumnVisibleDlg.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Window/FormItems.h"
#include "Viewer/Display/Tree/CDispTextBox.h"
#include "user_texts.h"

namespace ZRDisplay {

namespace {

enum ItemId : std::int32_t { kAll = 3, kNone, kInvert, kExpand, kCollapse, kTree = 213 };

}  // namespace

CSetColumnVisibleDlg::CSetColumnVisibleDlg(const CDispColumns& columns) {
  using namespace ZRReuse::forms;
  Title = ZRReuse::GetLangString(TextId::ChooseColumnsTitle);
  Content =
      Row({CheckTree(kTree, {}),
           Column({Button(kAll, TextId::SelectAll), Button(kNone, TextId::ClearAll),
                   Button(kInvert, TextId::InvertSelection), Space(),
                   Button(kExpand, TextId::ExpandAll), Button(kCollapse, TextId::CollapseAll)})});
  // Nodes looks up the tree item in Content, so Content must be set before this.
  FillTree(columns.Titles, 0);
}

std::vector<ZRReuse::FormNode>& CSetColumnVisibleDlg::Nodes() { return (*this)[kTree].Nodes; }

void CSetColumnVisibleDlg::FillTree(const CDispColumnTitleCell::Cells& cells, std::int32_t level) {
  for (const auto& cell : cells) {
    // A fixed column gets no node, so ApplyVisibility never changes it.
    if (level == 0 && cell->Column && cell->Column->IsFixed) continue;
    const CDispTextBox* const box = cell->SingleTextBox();
    std::u16string text(box ? box->Box.DisplayText().view() : u"");
    if (text.empty()) text = cell->Title.Name();
    Nodes().push_back({std::move(text), level, cell->Visible});
    // The title is kept rather than the cell, so that the choice can be applied to other cells
    // with the same titles.
    titles_.emplace_back(&cell->Title);
    FillTree(cell->SubTitles, level + 1);
  }
}

std::size_t CSetColumnVisibleDlg::EndOfSubtree(std::size_t node) {
  // For the levels 0, 1, 1, 0 the subtree of node 0 ends at 3 and that of node 1 at 2.
  std::size_t end = node + 1;
  while (end < Nodes().size() && Nodes()[end].Level > Nodes()[node].Level) ++end;
  return end;
}

// A column below a group title that is not checked does not count.
bool CSetColumnVisibleDlg::HasCheckedColumn(std::size_t first, std::size_t end) {
  for (std::size_t node = first; node < end;) {
    const std::size_t next = EndOfSubtree(node);
    // A node whose subtree ends right after it has no children and so is a column.
    if (Nodes()[node].IsChecked && (next == node + 1 || HasCheckedColumn(node + 1, next)))
      return true;
    node = next;
  }
  return false;
}

// The nodes below the toggled one take its state. Each group title above it is checked while one of
// its columns is.
void CSetColumnVisibleDlg::ToggleItem(std::size_t node) {
  auto& nodes = Nodes();
  const std::size_t end = EndOfSubtree(node);
  for (std::size_t below = node; below < end; ++below)
    nodes[below].IsChecked = nodes[node].IsChecked;
  std::int32_t level = nodes[node].Level;
  // Going up, only a level lower than the last one found is an ancestor. From the last node of
  // levels 0, 1, 2, 2 this skips node 2 and updates node 1, then node 0, which needs node 1's new
  // state.
  for (std::size_t above = node; above-- > 0;) {
    if (nodes[above].Level >= level) continue;
    level = nodes[above].Level;
    nodes[above].IsChecked = HasCheckedColumn(above + 1, EndOfSubtree(above));
  }
}

void CSetColumnVisibleDlg::OnCommand(std::int32_t id) {
  if (id == kTree) return ToggleItem((*this)[kTree].Value.value());
  for (ZRReuse::FormNode& node : Nodes()) {
    if (id == kExpand || id == kCollapse) {
      node.Expand = id == kExpand;
    } else {
      node.IsChecked = id == kInvert ? !node.IsChecked : id == kAll;
    }
  }
}

bool CSetColumnVisibleDlg::OnOK() {
  // A checked column below an unchecked group doesn't suffice here.
  WantsBeep = !HasCheckedColumn(0, Nodes().size());
  return !WantsBeep;
}

void CSetColumnVisibleDlg::ApplyVisibility(CDispColumns& columns) {
  for (std::size_t node = 0; node < titles_.size(); ++node) {
    auto* const cell = CDispColumnTitleCell::Find(
        columns.Titles, [&](const auto& one) { return titles_[node] == &one.Title; });
    // A title whose cell has gone is skipped. The caller must then update the column view.
    if (cell) cell->Visible = Nodes()[node].IsChecked;
  }
}

}  // namespace ZRDisplay
