// The fields of the generated recordset: what it keeps of the source's, and those of every key,
// subtotal and total.
//
// Fields that the source had keep their names. A generated one whose name is taken gets another, so
// whoever wants a field asks for it here and never makes up its name.
#pragma once

#include <array>
#include <set>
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

// Says how a group sums up what a column shows.
struct GroupSum {
  CZRField* field = nullptr;  // It is null where the column shows no numbers.
  ZRSummaryFun function = zrsfSum;
  CZRField* count = nullptr;  // A mean has this field, by whose sum that of the other is divided.
  // This summary covers the group's records, for those of the rows don't add up to it.
  const CellSummary* ofRecords = nullptr;
};

// A value has these fields in one column. All are null when no field was made for it.
struct CrossValue {
  CZRField* shown = nullptr;  // Cells show this one.
  CZRField* number =
      nullptr;  // Expressions compute with this one, which is not a share of the row.
  GroupSum ofGroup = {};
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

  // The recordset is a copy of the source's definition. It loses the fields of the items, except
  // those of which a row has one value.
  CrossFields(const CrossDesign& design, CZRRecordset& generated);

  CZRRecordset& Recordset;
  std::vector<ListField> ListFields;  // A row has their values from its first record.
  std::vector<Key> Keys;
  std::vector<Subtotal> Subtotals;
  std::vector<ValueFields> Totals;

  void AddTotals();
  void AddKey(const CrossKey& key);
  void AddSubtotal(const CrossKey& key);  // It covers the keys since the last one.
  CZRField& AddField(std::u16string name, ZRFieldType type);
  // Answers the field, or one that holds the same value in every row but shows it in that format.
  CZRField& ShownAs(CZRField& field, std::u16string_view format);
  void FillCopies() const;  // The row has its values, and those fields take theirs over.

  // These answer for the key or subtotal that was added last, or for the totals.
  CrossValue ValueOf(const CrossItem& item, ColumnKind kind, KeySummary summary = kSum,
                     Percents percents = {}) const;
  CrossValue ValueOf(const SummaryCall& call, const DesignedColumn& column) const;
  // Answers the first key and the one behind the last.
  std::pair<std::size_t, std::size_t> LatestKeys(ColumnKind kind) const;
  // Answers the field that stands for one of the source's outside of summaries, or null.
  CZRField* FieldFor(const CZRField& source, ColumnKind kind) const;
  // Answers the field that stands for it in the whole row, as a total column shows it, or null.
  CZRField* FieldOfRow(const CZRField& source) const;

  // Throws a CZRException when that many rows would not fit into a recordset.
  void RequireRoomFor(std::size_t rows) const;

 private:
  std::vector<ValueFields> AddValueFields(const CrossKey& key, AskedValues CrossItem::*asked);
  CZRField& AddValueField(const CrossItem& item, const CrossKey& key, KeySummary summary);
  CZRField& AddCopy(CZRField& source, const std::u16string& name);
  const std::vector<ValueFields>* LatestFields(ColumnKind kind) const;

  struct FormattedCopy {
    CZRField *field, *copy;
  };

  const CrossDesign& design_;
  std::vector<FormattedCopy> copies_;
  std::set<std::u16string, platform::NameLess> names_;  // No generated field may take these.
};

}  // namespace ZRDefine
