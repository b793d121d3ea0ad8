// Items are what the cross, subtotal and total columns show. An item is a field of the source, or a
// memo or barcode whose own text or number is the value. Each key gets a generated field for each
// item.
#pragma once

#include <bitset>
#include <vector>

#include "define/CrossTab/CrossLayout.h"
#include "define/CrossTab/FieldReferences.h"

namespace ZRDefine {

class CZRMemoBox;

// Says which generated fields an item needs in one kind of column.
struct AskedValues {
  std::bitset<kKeySummaryCount> summaries;
  Percents percents;
};

struct CrossItem {
  std::u16string name;
  // An item has either a field or a control.
  platform::ComPtr<CZRField> field;
  platform::ComPtr<CZRControl> control;
  bool isNumeric;  // Numbers are added up; of other values the first is kept.
  AskedValues ofKey = {1 << kSum, {}}, ofSubtotal = {1 << kSum, {}}, ofTotal = {};

  // Both read the source's current record.
  double Number() const;
  void PutValueInto(CZRField& target) const;
};

class CrossItems : public std::vector<CrossItem> {
 public:
  // Binds the designed controls to the source's fields. The excluded fields make no items.
  CrossItems(CZRDetailGrid& grid, const CrossLayout& layout,
             std::vector<ZRReuse::RecordField*> excluded);

  const CrossItem* OfField(const CZRField* field) const;
  const CrossItem* OfControl(const CZRControl& control) const;
  CZRField* FirstField() const;  // It stands in for the argument of a summary that has none.

 private:
  void RegisterControl(CZRControl& control, const DesignedColumn& column, bool asksAverage);
  void RegisterMemo(CZRMemoBox& memo, const DesignedColumn& column, bool asksAverage);
  void AddField(const FieldReference& reference, const DesignedColumn& column, bool asksAverage);
  void AddControl(CZRControl& control, const DesignedColumn& column, bool isNumeric);

  const platform::ComPtr<CZRRecordset> source_;
  const std::vector<ZRReuse::RecordField*> excluded_;
};

}  // namespace ZRDefine
