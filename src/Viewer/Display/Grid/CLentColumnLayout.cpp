/*
 * Records each title's list, visibility and column width, lets the shown columns post their layout
 * to the report, and puts the recorded state back on destruction.
 */
#include "Viewer/Display/Grid/CLentColumnLayout.h"

#include "Viewer/Display/Grid/CDispColumns.h"

namespace ZRDisplay {

CLentColumnLayout::CLentColumnLayout(CDispColumns& shown) {
  auto& top = *shown.Grid.ColumnTitle->TitleCells;
  for (auto* const cell : top.ListCells()) {
    auto* const group = cell->SupCell();
    const auto* const column = cell->Column();
    // A title without a group above it belongs to the top list.
    own_.push_back({platform::ComPtr(cell), platform::ComPtr(group ? group->SubTitles() : &top),
                    cell->Visible(), column ? column->Width : 0});
  }
  // The record must be complete before this call.
  shown.PostColumnLayout();
}

CLentColumnLayout::~CLentColumnLayout() {
  for (const Title& title : own_) {
    if (!title.Cell->Parent()) continue;  // A handler has removed this title meanwhile.
    title.Cell->SetVisible(title.IsVisible);
    title.List->TakeCell(*title.Cell);
    if (auto* const column = title.Cell->Column()) column->Width = title.Width;
  }
}

}  // namespace ZRDisplay
