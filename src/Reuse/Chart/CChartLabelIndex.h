// Finds the series or groups of a chart by their labels while data are read. Labels are equal when
// the locale sorts them alike, minding case. Nobody else may change them meanwhile.
#pragma once

#include <string>
#include <unordered_map>

#include "Reuse/Chart/CChartData.h"

namespace ZRReuse {

class CChartLabelIndex {
 public:
  // This says what happens to a label that no item has.
  enum class Unknown {
    IsAdded,     // It becomes a new last item.
    IsRefused,   // The answer is -1.
    MayBeIndex,  // Digits are read as an index, and the empty label as 0.
  };

  CChartLabelIndex(ChartDimension& items, Unknown unknown);

  std::int32_t IndexOf(std::u16string_view label);

 private:
  const std::string& KeyOf(std::u16string_view label);

  ChartDimension& items_;
  const Unknown unknown_;
  std::unordered_map<std::string, std::int32_t> indexes_;  // The key is a label's sort key.
  std::string key_;
};

}  // namespace ZRReuse
