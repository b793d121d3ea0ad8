// The instances of a detail grid's groups form a tree, with a level for each group and the records
// as its leaves. Ordering a group by a value sorts siblings, and the row list is one walk through
// the tree.
//
// An instance begins at the next record that is added. Nobody ends it: it reaches up to the next
// instance of its level.
#pragma once

#include <cstdint>
#include <vector>

#include "define/Grid/RowList.h"

namespace ZRDefine {

enum class GroupHeaderPlace { None, AboveRows, BesideRows };

struct GroupLevel {
  std::int32_t group;  // It is the group's position in the grid, from 0.
  GroupHeaderPlace header = GroupHeaderPlace::None;
  bool hasFooter = false;
  bool includesFooter = false;  // A header beside the rows also spans the footer.
};

class GroupInstanceTree {
 public:
  explicit GroupInstanceTree(std::vector<GroupLevel> levels);  // The outermost level comes first.

  void Begin(std::size_t level);
  void Forget(std::size_t level);  // It drops the level's latest instance, which must be empty.
  void AddRecord() { ++recordCount_; }
  std::int32_t RecordCount() const { return recordCount_; }
  // Sets the value by which Sort orders the level's latest instance.
  void SetValue(std::size_t level, double value);

  // Orders the level's instances within each outer one. The largest value comes first and equal
  // ones keep their order. Ascending reverses all of that.
  void Sort(std::size_t level, bool ascending);

  struct Result {
    DetailRowList rows;
    OccupyColumnRanges ranges;
  };
  Result ListRows(bool hasContentRows) const;
  // These list the old positions of the records, and of a level's instances, in the sorted order.
  std::vector<std::int32_t> RecordOrder() const;
  std::vector<std::int32_t> InstanceOrder(std::size_t level) const;

 private:
  struct Instance {
    // Its children begin here among the next level's instances, or the records.
    std::int32_t first;
    double value = 0;
  };
  struct Level : GroupLevel {
    std::vector<Instance> instances;
    std::vector<std::int32_t> order;  // It is empty until the level is sorted.
  };

  // Counts the instances of a level. The level below the last one counts the records.
  std::int32_t Count(std::size_t level) const;
  // Answers the position behind the last child of an instance.
  std::int32_t End(std::size_t level, std::int32_t instance) const;
  template <class Visitor>
  void Walk(Visitor& visitor, std::size_t level, std::int32_t first, std::int32_t end) const;

  std::vector<Level> levels_;
  std::int32_t recordCount_ = 0;
};

}  // namespace ZRDefine
