// Turns the sums that groups show under columns of horizontal percentages into shares of the
// group's total.
#pragma once

#include <vector>

#include "define/Control/CZRSummaryBox.h"
#include "define/Group/CZRGroup.h"

namespace ZRDefine {

class GroupPercents {
 public:
  // These boxes show one item in one generated group. The grid owns them and may end first.
  struct Boxes {
    platform::WeakPtr<CZRGroup> group;
    std::u16string itemName;
    std::vector<platform::WeakPtr<CZRSummaryBox>> totals = {}, shares = {};
  };

  std::vector<Boxes> Items;

  // Finds the boxes of the item in the group, and adds their entry at the first need.
  Boxes& Of(CZRGroup& group, const std::u16string& itemName);
  // Turns the sums of the group's instance that is just ending into shares.
  void Apply(const CZRGroup& group) const;
};

}  // namespace ZRDefine
