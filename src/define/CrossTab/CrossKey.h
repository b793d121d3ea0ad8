// The words of a cross tab, and the names of the fields that it generates.
//
// A key is one horizontal item: a value of the horizontal fields, or a period. The designed cross
// columns are copied once for each key, the subtotal columns once for each run of keys under one
// title, the list and total columns once.
#pragma once

#include <string>
#include <string_view>

#include "zregn6.h"

namespace ZRDefine {

enum class ColumnKind { List, Cross, Subtotal, Total };  // in the order of the designed columns

// Says which of the designed columns are being copied, and for what.
struct CrossKey {
  ColumnKind kind;
  std::u16string suffix = {};         // It ends the names of the copies: "_3", "_S1", or nothing.
  std::u16string periodCaption = {};  // Only periods that no date format can name have one.
};

struct Percents {
  bool horizontal = false;  // A value is shown as its share of the row,
  bool vertical = false;    // or of the column.
};

// What totals and subtotals can make of the keys of a row, in the order of their fields.
enum KeySummary { kSum, kAvg, kAvgA, kCount, kCountA, kMin, kMax, kKeySummaryCount };
KeySummary KeySummaryOf(ZRSummaryFun function);  // All other functions mean the sum.

struct GeneratedFieldName {
  std::u16string shown;  // Content cells show this field.
  // Groups add this one up. Shares of rows can't be added, so it names the values behind them.
  std::u16string summed;
};
GeneratedFieldName MakeGeneratedFieldName(std::u16string_view itemName, const CrossKey& key,
                                          KeySummary summary = kSum, Percents percents = {});

}  // namespace ZRDefine
