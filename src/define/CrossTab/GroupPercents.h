// Divides the sums of groups where they are shown as parts of others: under columns of horizontal
// percentages by the group's total, and under means by the count of the values.
#pragma once

#include <map>
#include <vector>

#include "define/Control/CZRSummaryBox.h"
#include "define/Group/CZRGroup.h"

namespace ZRDefine {

class GroupPercents {
 public:
  // The boxes stand in one generated group. The grid owns them and may end first.
  struct Boxes {
    platform::WeakPtr<CZRGroup> group;
    std::vector<platform::WeakPtr<CZRSummaryBox>> totals = {}, shares = {};
  };

  // Finds the boxes whose sums are divided by that of the field, and adds their entry at the first
  // need.
  Boxes& Of(CZRGroup& group, const std::u16string& totalField) {
    return items_.try_emplace({&group, totalField}, Boxes{&group}).first->second;
  }
  // Calls take(boxes, totalField) for each entry.
  template <class Take>
  void ForEach(Take take) {
    for (auto& [key, boxes] : items_) take(boxes, key.second);
  }
  // Turns the sums of the group's instance that is just ending into shares.
  void Apply(const CZRGroup& group) const;

 private:
  std::map<std::pair<const CZRGroup*, std::u16string>, Boxes> items_;
};

}  // namespace ZRDefine
