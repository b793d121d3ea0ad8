// The instances of a detail grid's groups as its records form them: a tree with a level for each
// group, whose leaves are the records. Ordering a group by a value sorts siblings; the row list
// is one walk through the tree.
//
// While the records pass, instances begin at the next record and are never ended: the next one of
// their level, or of one around it, does that.
#pragma once

#include <cstdint>
#include <vector>

#include "define/Grid/RowList.h"

namespace ZRDefine {

enum class GroupHeaderPlace { None, AboveRows, BesideRows };

struct GroupLevel {
  std::int32_t group;  // in the grid, from 0
  GroupHeaderPlace header = GroupHeaderPlace::None;
  bool hasFooter = false;
  bool includesFooter = false;  // among the rows beside the header
};

class GroupInstanceTree {
 public:
  explicit GroupInstanceTree(std::vector<GroupLevel> levels);  // the outermost first

  void Begin(std::size_t level);
  void Forget(std::size_t level);  // its latest instance, which has no record
  void AddRecord() { ++recordCount_; }
  std::int32_t RecordCount() const { return recordCount_; }
  // By which the latest instance is ordered.
  void SetValue(std::size_t level, double value);

  // Among the siblings in each outer instance, the largest first. Equal ones keep their order;
  // ascending, the whole is reversed.
  void Sort(std::size_t level, bool ascending);

  struct Result {
    DetailRowList rows;
    OccupyColumnRanges ranges;
  };
  Result ListRows(bool hasContentRows) const;
  // Which record, and which instance of a level, comes where, by their old positions.
  std::vector<std::int32_t> RecordOrder() const;
  std::vector<std::int32_t> InstanceOrder(std::size_t level) const;

 private:
  struct Instance {
    std::int32_t first;  // of the next level's instances, or of the records
    double value = 0;
  };
  struct Level : GroupLevel {
    std::vector<Instance> instances;
    std::vector<std::int32_t> order;  // once it is sorted
  };

  std::int32_t Count(std::size_t level) const;  // of instances, or of records below the last one
  std::int32_t End(std::size_t level, std::int32_t instance) const;
  template <class Visitor>
  void Walk(Visitor& visitor, std::size_t level, std::int32_t first, std::int32_t end) const;

  std::vector<Level> levels_;
  std::int32_t recordCount_ = 0;
};

}  // namespace ZRDefine
