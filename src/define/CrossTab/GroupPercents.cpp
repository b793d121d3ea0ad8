/*
 * Turns finished group sums into shares of the group's first total, and the totals themselves into
 * 1.
 */
#include "define/CrossTab/GroupPercents.h"

namespace ZRDefine {

void GroupPercents::Apply(const CZRGroup& group) const {
  const auto sumOf = [](const auto& box) { return box ? box->GroupField() : nullptr; };
  // The empty name sorts before all others, so the walk starts at the group's first entry.
  for (auto entry = items_.lower_bound({&group, {}});
       entry != items_.end() && entry->first.first == &group; ++entry) {
    const Boxes& boxes = entry->second;
    // The weak pointer differs once the group has ended, even if another stands at its address.
    if (boxes.group.get() != &group || boxes.totals.empty() || !sumOf(boxes.totals[0])) continue;
    const double total = sumOf(boxes.totals[0])->AsFloat();
    for (const auto& box : boxes.shares) {
      if (auto* const sum = sumOf(box)) sum->PutFloat(total == 0 ? 0 : sum->AsFloat() / total);
    }
    for (const auto& box : boxes.totals) {
      if (auto* const sum = sumOf(box)) sum->PutFloat(1);
    }
  }
}

}  // namespace ZRDefine
