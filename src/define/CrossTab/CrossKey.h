// The words of a cross tab, and the names of the fields that it generates.
//
// The source is the designed grid's recordset. A key is one step across: a value of the horizontal
// fields, or a period. An item (CrossItems.h) is something that has a value for each key and row.
// The designed cross columns are copied once for each key, the subtotal columns once for each run
// of keys under one title, and the list and total columns once.
#pragma once

#include <string>
#include <string_view>

#include "zregn6.h"

namespace ZRDefine {

// The designed columns stand in this order.
enum class ColumnKind { List, Cross, Subtotal, Total };

// Says which of the designed columns are being copied, and for what.
struct CrossKey {
  ColumnKind kind;
  std::u16string suffix = {};         // It ends the names of the copies: "_3", "_S1", or nothing.
  std::u16string periodCaption = {};  // Only periods that no date format can name have one.
};

// A value may be shown as its share of the row, which is horizontal, or of the column.
struct Percents {
  bool horizontal = false;
  bool vertical = false;
};

// Totals and subtotals can summarize the keys of a row in these ways. Their fields have this order.
enum KeySummary { kSum, kAvg, kAvgA, kCount, kCountA, kMin, kMax, kKeySummaryCount };
KeySummary KeySummaryOf(ZRSummaryFun function);  // All other functions mean the sum.

// Stored templates and scripts know these names. Only sums have shares.
std::u16string MakeGeneratedFieldName(std::u16string_view itemName, const CrossKey& key,
                                      KeySummary summary = kSum, Percents percents = {});

}  // namespace ZRDefine
