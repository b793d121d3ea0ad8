/*
 * Works out the widths in two passes. The first lists the text boxes that bear on one column
 * alone, with the kind and group of the rows they belong to. The second takes the grid through its
 * whole row list, measures the boxes that belong to each row and keeps the largest result for each
 * column. A box shows the values of the row the grid stands at, so MoveToRow must come before
 * measuring.
 */
#include "define/Grid/ColumnTextWidths.h"

#include <algorithm>

#include "define/Grid/CZRDetailGrid.h"

namespace ZRDefine {

namespace {

// A candidate is measured in every row that has its kind and its group.
struct Candidate {
  DetailRowKind kind;
  std::int32_t group;
  std::size_t column;
  platform::ComPtr<CZRTextBox> box;
};

// Answers the name of the column with which both sides of the control are aligned, if there is one.
std::u16string_view OnlyColumnOf(const CZRControl& control) {
  const std::u16string_view first = control.AlignColumn, last = control.AlignColumnEx;
  if (control.AlignColumnSide != zracsBoth) return {};
  if (first.empty()) return last;
  // With AlignColumn A, an AlignColumnEx that is empty or also A gives A. With A and B the box
  // spans columns, so its width can't be charged to one of them and the answer is empty.
  return last.empty() || last == first ? first : std::u16string_view();
}

std::vector<Candidate> ListCandidates(const CZRDetailGrid& grid,
                                      std::span<CZRColumn* const> columns) {
  std::vector<Candidate> candidates;
  for (std::size_t i = 0; i < columns.size(); ++i) {
    const auto* const cell = columns[i]->ContentCell();
    auto* const box = cell ? dynamic_cast<CZRTextBox*>(cell->FillingControl()) : nullptr;
    // Content rows carry -1 as their group, so the candidate needs it too to match them.
    if (box) candidates.push_back({DetailRowKind::Content, -1, i, box});
  }

  const auto addAligned = [&](const CZRGroupSection& section, DetailRowKind kind) {
    if (!section.Visible || section.Height <= 0) return;
    for (const auto& control : *section.Controls) {
      auto* const box = dynamic_cast<CZRTextBox*>(control.get());
      const auto name = OnlyColumnOf(*control);
      if (!box || !box->Visible || name.empty()) continue;
      const auto column = std::ranges::find(columns, name, [](auto* c) { return c->Name.view(); });
      if (column == columns.end()) continue;
      // Position counts from 1 but the rows count groups from 0, so the group at position 1
      // matches rows of group 0.
      candidates.push_back({kind, section.Group()->Position() - 1,
                            static_cast<std::size_t>(column - columns.begin()), box});
    }
  };
  for (const auto& group : *grid.Groups) {
    addAligned(*group->Header, DetailRowKind::GroupHeader);
    addAligned(*group->Footer, DetailRowKind::GroupFooter);
  }
  return candidates;
}

}  // namespace

std::vector<std::int32_t> CalcColumnTextWidths(CZRDetailGrid& grid,
                                               std::span<CZRColumn* const> columns) {
  const auto candidates = ListCandidates(grid, columns);
  // A column without candidates keeps this 0, and so do all columns when the row list is empty.
  std::vector<std::int32_t> widths(columns.size());
  const auto rowBefore = grid.CurrentRow;
  for (std::size_t i = 0; i < grid.RowList.size(); ++i) {
    const auto row = grid.RowList[i];
    grid.CurrentRow = static_cast<std::int32_t>(i);  // A box may show the row's number.
    grid.MoveToRow(row);
    for (const auto& [kind, group, column, box] : candidates) {
      if (kind != row.kind || group != row.group) continue;
      widths[column] = std::max(widths[column], box->CalcTextWidth());
    }
  }
  grid.CurrentRow = rowBefore;
  return widths;
}

}  // namespace ZRDefine
