// Turns the sums that groups show under columns of horizontal percentages into shares of the
// group's total.
#pragma once

#include <vector>

#include "define/Control/CZRSummaryBox.h"
#include "define/Group/CZRGroup.h"

namespace ZRDefine {

class GroupPercents {
 public:
  // The boxes of one item in one generated group. The grid owns them and may end first.
  struct Boxes {
    platform::WeakPtr<CZRGroup> group;
    std::u16string itemName;
    std::vector<platform::WeakPtr<CZRSummaryBox>> totals = {}, shares = {};
  };

  std::vector<Boxes> Items;

  Boxes& Of(CZRGroup& group, const std::u16string& itemName);  // They are added at the first need.
  void Apply(const CZRGroup& group) const;                     // to the instance that is ending
};

}  // namespace ZRDefine
