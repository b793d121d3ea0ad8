// Finds the series or groups of a chart by their labels while data are read. Labels are equal when
// the locale sorts them alike, minding case. Nobody else may change them meanwhile.
#pragma once

#include <string>
#include <unordered_map>

#include "Reuse/Chart/CChartData.h"

namespace ZRReuse {

class CChartLabelIndex {
 public:
  enum class Unknown {
    IsAdded,     // as a new last item
    IsRefused,   // so that the answer is -1
    MayBeIndex,  // when it consists of digits, or is empty, which is 0
  };

  CChartLabelIndex(ChartDimension& items, Unknown unknown);

  std::int32_t IndexOf(std::u16string_view label);

 private:
  const std::string& KeyOf(std::u16string_view label);

  ChartDimension& items_;
  const Unknown unknown_;
  std::unordered_map<std::string, std::int32_t> indexes_;  // by sort key
  std::string key_;
};

}  // namespace ZRReuse
