/*
 * Turns labels into item numbers through a hash map that the constructor fills from the dimension
 * and IndexOf extends as it adds items.
 */
#include "Reuse/Chart/CChartLabelIndex.h"

#include <algorithm>

#include "platform/text/accents.h"
#include "platform/text/locale.h"

namespace ZRReuse {

CChartLabelIndex::CChartLabelIndex(ChartDimension& items, Unknown unknown)
    : items_(items), unknown_(unknown) {
  // Where two labels have equal keys, the first one met keeps its index.
  for (const auto& [index, label] : items.Labels) indexes_.try_emplace(KeyOf(label), index);
}

const std::string& CChartLabelIndex::KeyOf(std::u16string_view label) {
  key_.clear();
  platform::AppendSortKey(key_, label.empty() ? u"" : label, true);
  return key_;
}

std::int32_t CChartLabelIndex::IndexOf(std::u16string_view label) {
  if (const auto found = indexes_.find(KeyOf(label)); found != indexes_.end()) return found->second;
  if (unknown_ == Unknown::IsAdded) {
    items_.Labels[items_.Count] = platform::JoinAccents(label);
    // key_ still holds the sort key made for the search above, so nothing may call KeyOf in
    // between.
    return indexes_[key_] = items_.Count++;
  }
  if (unknown_ == Unknown::IsRefused || !std::ranges::all_of(label, platform::IsDigit)) return -1;
  const std::int32_t index = platform::LeadingInteger(label);
  return index < items_.Count ? index : -1;
}

}  // namespace ZRReuse
