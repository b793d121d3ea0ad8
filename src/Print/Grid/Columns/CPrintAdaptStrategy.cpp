/*
 * Places the grid's columns in one line and divides them into groups that print together. Create
 * picks the strategy by the method that CPrntColumns has settled, and BuildColumnGroups writes its
 * results back into that shared object. Positions follow from widths, so a strategy that changes
 * widths must do so before AssignColumnPositions. CPrntColumns may build twice, so each build
 * replaces the groups.
 */
#include "Print/Grid/Columns/CPrintAdaptStrategy.h"

#include <algorithm>
#include <utility>

#include "Print/Grid/Columns/CPrintToNewPageStrategy.h"

namespace ZRPrint {

void CPrintAdaptStrategy::AssignColumnPositions() {
  std::int32_t x = Columns.LeftBorder();
  for (CPrntColumn& column : Columns.Columns) {
    column.Left = x;
    x += column.Width;
  }
}

void CPrintAdaptStrategy::SetSingleGroup() {
  Columns.Groups = {{Columns.GetTotalColumnsWidth(), 0, Columns.Columns.size() - 1}};
}

// Reaching the limit exactly already opens a new group: widths of 40, 50 and 30 with a limit of
// 100 give groups of 90 and 30. The first column opens a group before the limit is asked, so the
// group number starts at 0.
std::vector<ColumnGroup> CPrintAdaptStrategy::Split(
    std::size_t firstColumn, const std::function<std::int32_t(std::size_t)>& limit) const {
  std::vector<ColumnGroup> groups;
  for (std::size_t i = firstColumn; i < Columns.Columns.size(); ++i) {
    const std::int32_t width = Columns.Columns[i].Width;
    if (groups.empty() || groups.back().width + width >= limit(groups.size() - 1)) {
      groups.push_back({0, i, i});
    }
    groups.back().width += width;
    groups.back().last = i;
  }
  return groups;
}

namespace {

class CPrintNormalStrategy final : public CPrintAdaptStrategy {
 public:
  using CPrintAdaptStrategy::CPrintAdaptStrategy;
  void BuildColumnGroups() override {
    if (!Columns.PageColumns.PerGroup) {
      const std::int32_t free = Columns.GetAvailableWidth() - Columns.GetTotalColumnsWidth();
      Columns.XShift = Columns.Grid.CenterView ? free / 2 : 0;
    }
    AssignColumnPositions();
    SetSingleGroup();
  }
};

// Cuts the columns off at the edge of the page.
class CPrintDiscardStrategy final : public CPrintAdaptStrategy {
 public:
  using CPrintAdaptStrategy::CPrintAdaptStrategy;
  void BuildColumnGroups() override {
    AssignColumnPositions();
    SetSingleGroup();
    ColumnGroup& group = Columns.Groups.front();
    const std::int32_t available = Columns.GetAvailableWidth();
    if (group.width < available) return;
    const auto reachesEdge = [&](const CPrntColumn& column) {
      return column.Left + column.Width - Columns.LeftBorder() >= available;
    };
    // The total is at least the available width here, so a column is found. It stays in the group
    // even if it fits only in part: with 100 available and three columns of 40, the third would
    // end at 120 and is still the last of the group.
    const auto cut = std::ranges::find_if(Columns.Columns, reachesEdge);
    group = {available, 0, std::size_t(cut - Columns.Columns.begin())};
  }
};

// Fixed columns are left out of the groups, so each group must leave room for them.
class CPrintWrapStrategy final : public CPrintAdaptStrategy {
 public:
  using CPrintAdaptStrategy::CPrintAdaptStrategy;
  void BuildColumnGroups() override {
    AssignColumnPositions();
    const std::int32_t room = Columns.GetAvailableWidth() - Columns.GetFixedColumnsWidth();
    Columns.Groups = Split(Columns.FixedCount, [=](std::size_t) { return room; });
    Columns.RepeatsFixed = Columns.FixedCount > 0;
  }
};

class CPrintResizeToFitStrategy final : public CPrintAdaptStrategy {
 public:
  using CPrintAdaptStrategy::CPrintAdaptStrategy;
  void BuildColumnGroups() override {
    const std::int32_t available = Columns.GetAvailableWidth();
    std::int64_t free = 0, fixed = 0;
    for (const CPrntColumn& column : Columns.Columns) {
      (column.Definition->FixedWidth ? fixed : free) += column.Width;
    }
    // Fixed widths may fill the page alone, and then nothing is resized. The test of free also
    // keeps Resize from dividing by zero.
    if (free > 0 && available > fixed) Resize(free, available - fixed);
    AssignColumnPositions();
    Columns.Groups = {{available, 0, Columns.Columns.size() - 1}};
  }

 private:
  // Each column ends where its share ends, so that the widths add up.
  void Resize(std::int64_t from, std::int64_t to) {
    // Three columns of 30 stretched to 100 end at 33, 66 and 100, so they become 33, 33 and 34.
    // The product of sum and target may pass 32 bits.
    std::int64_t sum = 0, end = 0;
    for (CPrntColumn& column : Columns.Columns) {
      if (column.Definition->FixedWidth) continue;
      sum += column.Width;
      const std::int64_t start = std::exchange(end, sum * to / from);
      column.Width = static_cast<std::int32_t>(end - start);
    }
    if (!Columns.PageColumns.ShareBorders) Columns.Columns.back().Width -= Columns.ColLineWidth();
  }
};

}  // namespace

std::unique_ptr<CPrintAdaptStrategy> CPrintAdaptStrategy::Create(CPrntColumns& columns) {
  switch (columns.Method) {
    case zrcpamDiscard: return std::make_unique<CPrintDiscardStrategy>(columns);
    case zrcpamWrap:
    case zrcpamWrapExcludeGroup: return std::make_unique<CPrintWrapStrategy>(columns);
    case zrcpamResizeToFit: return std::make_unique<CPrintResizeToFitStrategy>(columns);
    case zrcpamToNewPage: return std::make_unique<CPrintToNewPageStrategy>(columns);
    case zrcpamToNewPageRFC: return std::make_unique<CPrintToNewPageRFCStrategy>(columns);
    // Methods without a case here keep the widths as they are.
    default: return std::make_unique<CPrintNormalStrategy>(columns);
  }
}

}  // namespace ZRPrint
