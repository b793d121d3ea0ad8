// The fields of the generated recordset: what it keeps of the source's, and those of every key,
// subtotal and total.
#pragma once

#include <array>
#include <map>
#include <vector>

#include "define/CrossTab/CrossDesign.h"

namespace ZRDefine {

// These are the fields of one item in one key, subtotal or total. Those that no column shows are
// null.
struct ValueFields {
  std::array<CZRField*, kKeySummaryCount> summaries{};
  CZRField* horizontalPercent = nullptr;
  CZRField* verticalPercent = nullptr;
};

class CrossFields {
 public:
  struct ListField {
    platform::ComPtr<CZRField> source;
    CZRField* generated;
  };
  struct Key {
    std::vector<CZRField*> horizontal;  // They repeat the horizontal fields of the source.
    std::vector<ValueFields> items;
  };
  struct Subtotal {
    std::size_t firstKey, endKey;
    std::vector<ValueFields> items;
  };

  // The recordset is a copy of the source's definition. It loses the fields of the items.
  CrossFields(const CrossDesign& design, CZRRecordset& generated);

  CZRRecordset& Recordset;
  std::vector<ListField> ListFields;  // A row has their values from its first record.
  std::vector<Key> Keys;
  std::vector<Subtotal> Subtotals;
  std::vector<ValueFields> Totals;  // A calendar has none.

  void AddTotals();
  void AddKey(const CrossKey& key);
  void AddSubtotal(const CrossKey& key);  // It covers the keys since the last one.
  CZRField& AddField(const std::u16string& name, ZRFieldType type);

  CZRField* Find(std::u16string_view name) const;
  // Answers the name of the generated field that stands for a field of the source in this key's
  // sums. A field that is not made for each key keeps its name.
  std::u16string SummedName(const CZRField& source, const CrossKey& key, KeySummary summary = kSum,
                            Percents percents = {}) const;

  // Throws a CZRException when that many rows would not fit into a recordset.
  void RequireRoomFor(std::size_t rows) const;

 private:
  std::vector<ValueFields> AddValueFields(const CrossKey& key, AskedValues CrossItem::*asked);
  CZRField& AddValueField(const CrossItem& item, const CrossKey& key, KeySummary summary);
  CZRField& AddCopy(CZRField& source, const std::u16string& name);

  const CrossDesign& design_;
  std::map<std::u16string, CZRField*, platform::NameLess> byName_;
};

}  // namespace ZRDefine
