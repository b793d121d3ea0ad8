#include "define/CrossTab/CrossKey.h"

#include <algorithm>

namespace ZRDefine {

namespace {

struct NamedSummary {
  ZRSummaryFun function;
  std::u16string_view suffix;
};

constexpr NamedSummary kSummaries[kKeySummaryCount] = {
    {zrsfSum, u""},         {zrsfAvg, u"_hta"}, {zrsfAvgA, u"_htaa"}, {zrsfCount, u"_htc"},
    {zrsfCountA, u"_htca"}, {zrsfMin, u"_htn"}, {zrsfMax, u"_htx"},
};

}  // namespace

KeySummary KeySummaryOf(ZRSummaryFun function) {
  const auto found = std::ranges::find(kSummaries, function, &NamedSummary::function);
  return found == std::end(kSummaries) ? kSum : static_cast<KeySummary>(found - kSummaries);
}

GeneratedFieldName MakeGeneratedFieldName(std::u16string_view itemName, const CrossKey& key,
                                          KeySummary summary, Percents percents) {
  auto name = std::u16string(itemName) + key.suffix;
  if (key.kind != ColumnKind::Cross && summary != kSum) {  // Only sums have shares.
    name += kSummaries[summary].suffix;
    return {name, name};
  }
  const bool isTotal = key.suffix.empty();
  if (percents.horizontal) return {name + (isTotal ? u"_htp" : u"_hp"), name};
  if (percents.vertical) name += isTotal ? u"_vtp" : u"_vp";
  return {name, name};
}

}  // namespace ZRDefine
