// The row list says what the records of a detail grid become on paper: content rows, group headers
// and group footers, in their order. A header that stands beside its records has no row, but a
// range of the rows that it spans.
//
// Both refer to records by their position in the grid's recordset or in that of a group, so they
// have a meaning only while these hold their data.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace ZRDefine {

enum class DetailRowKind : std::int32_t { Content = 1, GroupHeader, GroupFooter };

struct DetailRowEntry {
  DetailRowKind kind;
  std::int32_t group;   // Groups count from 0, and a content row has -1.
  std::int32_t record;  // It is a position in the grid's recordset, or among the group's instances.
};

struct OccupyColumnRange {
  std::int32_t group;
  std::int32_t record;            // It is the position of the group's instance.
  std::size_t firstRow, lastRow;  // The range includes both.
};

using DetailRowList = std::vector<DetailRowEntry>;
// Ranges are ordered by their first row, and that of an outer group comes before an inner one.
using OccupyColumnRanges = std::vector<OccupyColumnRange>;

}  // namespace ZRDefine
