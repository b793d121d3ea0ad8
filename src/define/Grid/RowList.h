// What the records of a detail grid become on paper: a list of rows in their order, and for
// groups whose header stands beside its records, the rows that it spans.
//
// Both refer to records by their position in the grid's recordset and in those of its groups,
// so they have a meaning only while these hold their data.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace ZRDefine {

enum class DetailRowKind : std::int32_t { Content = 1, GroupHeader, GroupFooter };

struct DetailRowEntry {
  DetailRowKind kind;
  std::int32_t group;   // from 0; -1 for a content row
  std::int32_t record;  // of the grid's recordset, or the instance among those of the group
};

struct OccupyColumnRange {
  std::int32_t group;
  std::int32_t record;            // the instance
  std::size_t firstRow, lastRow;  // included
};

using DetailRowList = std::vector<DetailRowEntry>;
// By first row, an outer group before an inner one.
using OccupyColumnRanges = std::vector<OccupyColumnRange>;

}  // namespace ZRDefine
