#include "define/CrossTab/GroupPercents.h"

namespace ZRDefine {

GroupPercents::Boxes& GroupPercents::Of(CZRGroup& group, const std::u16string& itemName) {
  for (auto& boxes : Items) {
    if (boxes.group.get() == &group && boxes.itemName == itemName) return boxes;
  }
  return Items.emplace_back(Boxes{&group, itemName});
}

void GroupPercents::Apply(const CZRGroup& group) const {
  const auto sumOf = [](const auto& box) { return box ? box->GroupField() : nullptr; };
  for (const auto& boxes : Items) {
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
