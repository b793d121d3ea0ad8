/*
 * Maps summary functions to a key's summaries and builds the names of generated fields, both from
 * one table of endings.
 */
#include "define/CrossTab/CrossKey.h"

#include <algorithm>

namespace ZRDefine {

namespace {

struct NamedSummary {
  ZRSummaryFun function;
  std::u16string_view suffix;
};

// The entries must stand in the order of KeySummary, because an index here is used as the enum
// value and the other way round.
constexpr NamedSummary kSummaries[kKeySummaryCount] = {
    {zrsfSum, u""},         {zrsfAvg, u"_hta"}, {zrsfAvgA, u"_htaa"}, {zrsfCount, u"_htc"},
    {zrsfCountA, u"_htca"}, {zrsfMin, u"_htn"}, {zrsfMax, u"_htx"},
};

}  // namespace

KeySummary KeySummaryOf(ZRSummaryFun function) {
  const auto found = std::ranges::find(kSummaries, function, &NamedSummary::function);
  return found == std::end(kSummaries) ? kSum : static_cast<KeySummary>(found - kSummaries);
}

std::u16string MakeGeneratedFieldName(std::u16string_view itemName, const CrossKey& key,
                                      KeySummary summary, Percents percents) {
  // An item "Qty" with suffix "_3" and a horizontal share gives "Qty_3_hp"; without a suffix it
  // gives "Qty_htp". If both shares are set, the horizontal one wins.
  auto name = std::u16string(itemName) + key.suffix;
  if (summary != kSum) return name.append(kSummaries[summary].suffix);
  const bool isTotal = key.suffix.empty();
  if (percents.horizontal) return name + (isTotal ? u"_htp" : u"_hp");
  if (percents.vertical) return name + (isTotal ? u"_vtp" : u"_vp");
  return name;
}

}  // namespace ZRDefine
