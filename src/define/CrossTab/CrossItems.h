// Items are what the cross, subtotal and total columns show. An item is a field of the source, a
// memo or barcode whose own text or number is the value, or a summary of the cross columns. Each
// key gets a generated field for each item.
#pragma once

#include <bitset>
#include <vector>

#include "define/CrossTab/CrossCoverage.h"

namespace ZRDefine {

class CZRMemoBox;

// Says which generated fields an item needs in one kind of column.
struct AskedValues {
  std::bitset<kKeySummaryCount> summaries;
  Percents percents;
};

struct CrossItem {
  std::u16string name;
  // An item has one of these.
  platform::ComPtr<CZRField> field;
  platform::ComPtr<CZRControl> control;
  std::shared_ptr<const CellSummary> summary;
  bool isNumeric;  // Numbers are added up; of other values the first is kept.
  std::vector<platform::ComPtr<CZRField>> reads = {};  // A number is made of these.
  AskedValues ofKey = {1 << kSum, {}}, ofSubtotal = {1 << kSum, {}}, ofTotal = {};
  bool isSummedBeside = false;  // A summary beside the cells reads the totals of the rows.

  // These read the source's current record. A number computed of several fields has a value when
  // one of them has.
  bool HasValue() const;
  double Number() const;
  void PutValueInto(CZRField& target) const;
  bool IsGathered() const { return summary && !isNumeric; }
};

// A summary as it was designed beside the cells. It isn't known yet which keys it covers.
struct PlacedSummary {
  SummaryItem item;
  SummaryPlace place;
};

class CrossItems : public std::vector<CrossItem> {
 public:
  // Binds the designed controls to the source's fields.
  CrossItems(CZRDetailGrid& grid, const CrossLayout& layout, const FieldRoles& roles,
             const CrossCoverage& coverage, const std::vector<PlacedSummary>& beside);

  const CrossItem* OfField(const CZRField* field) const;
  const CrossItem* OfControl(const CZRControl& control) const;
  const CrossItem* OfSummary(const SummaryCall& call) const;
  // Answers the item whose total in each row a summary covers that has no item of its own.
  const CrossItem* SummedBy(const SummaryCall& call) const;
  const CrossItem* Of(const SummaryCall& call) const;  // Answers the first or else the second.

 private:
  void RegisterControl(CZRControl& control, const DesignedColumn& column, bool isInCell);
  void RegisterText(CZRControl& control, const CExpressionText& text, const DesignedColumn& column);
  void AddField(const FieldReference& reference, const DesignedColumn& column);
  void AddControl(CZRControl& control, const DesignedColumn& column, bool isNumeric);
  void AddSummary(const SummaryCall& call, const DesignedColumn& column);
  CZRField* FieldOf(const FieldReference& reference) const;
  CZRField* FirstField() const;  // It stands in for the argument of a summary that has none.
  // Answers the name, or a numbered one when it is empty or taken.
  std::u16string FreeName(std::u16string name, std::u16string_view prefix) const;

  const platform::ComPtr<CZRRecordset> source_;
  const FieldRoles& roles_;
  const CrossCoverage& coverage_;
};

}  // namespace ZRDefine
