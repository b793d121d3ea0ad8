// Items are what the cross, subtotal and total columns show. An item is a field of the source, a
// memo or barcode whose own text or number is the value, or a summary of the cross columns. Each
// key gets a generated field for each item.
#pragma once

#include <bitset>
#include <set>
#include <vector>

#include "define/CrossTab/CellSummary.h"
#include "define/CrossTab/CrossLayout.h"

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

// Says what the definition makes of the source's fields.
struct FieldRoles {
  using Fields = std::vector<platform::ComPtr<CZRField>>;
  Fields horizontal, vertical;  // Their values make the keys and the rows.
  Fields disabled;              // They are neither summed nor repeated.
};

// A summary as it was designed in a title or outside the columns.
struct SummaryBeside {
  SummaryItem item;
  bool isInTitle;
};

class CrossItems : public std::vector<CrossItem> {
 public:
  // Binds the designed controls to the source's fields.
  CrossItems(CZRDetailGrid& grid, const CrossLayout& layout, const FieldRoles& roles,
             const std::vector<SummaryBeside>& beside);

  const CrossItem* OfField(const CZRField* field) const;
  const CrossItem* OfControl(const CZRControl& control) const;
  const CrossItem* OfSummary(const SummaryCall& call) const;
  // Answers the item whose total in each row a summary covers that has no item of its own.
  const CrossItem* SummedBy(const SummaryCall& call) const;
  const CrossItem* Of(const SummaryCall& call) const;  // Answers the first or else the second.
  // Tells whether the cells of the column show the summary.
  bool IsShownIn(const DesignedColumn& column, const SummaryCall& call) const {
    return shown_.contains({&column, call.Text()});
  }

  // A summary beside the cells covers the records that the table counts. The totals of the rows
  // suffice for the sum of a field, and the rows themselves for fields that they have one value of.
  bool CoversRecords(const SummaryCall& call, bool isInTitle) const;
  bool HasOneValuePerRow(const SummaryCall& call) const;
  bool HasOneValuePerRow(const CZRField& field) const;
  // In a group a summary under the column covers the numbers that the column shows, and records if
  // it reads anything else. These fields are needed for that.
  bool CoversRecords(const SummaryCall& call, const DesignedColumn& column) const;
  const std::vector<CZRField*>& FieldsReadByGroups() const { return readByGroups_; }

 private:
  void ListShownSummaries(const CrossLayout& layout);
  void ListShownFields(const CrossLayout& layout);
  void RegisterControl(CZRControl& control, const DesignedColumn& column, bool isInCell);
  void RegisterText(CZRControl& control, const CExpressionText& text, const DesignedColumn& column);
  void AddField(const FieldReference& reference, const DesignedColumn& column);
  void AddControl(CZRControl& control, const DesignedColumn& column, bool isNumeric);
  void AddSummary(const SummaryCall& call, const DesignedColumn& column);
  bool NeedsRecords(const SummaryCall& call) const;
  bool IsItemOfItsOwn(const SummaryCall& call, const DesignedColumn& column) const;
  CZRField* FieldOf(const FieldReference& reference) const;
  CZRField* FirstField() const;  // It stands in for the argument of a summary that has none.
  bool IsSumOfField(const SummaryCall& call) const;
  // Answers the name, or a numbered one when it is empty or taken.
  std::u16string FreeName(std::u16string name, std::u16string_view prefix) const;

  const platform::ComPtr<CZRRecordset> source_;
  const FieldRoles& roles_;
  std::set<std::pair<const DesignedColumn*, std::u16string>> shown_;
  std::set<std::u16string> repeated_;  // The cells of cross columns show these summaries.
  std::set<const CZRField*> listed_;   // List columns show these fields.
  std::set<const CZRField*> inCells_;  // Cross columns show the sums of these.
  std::vector<CZRField*> readByGroups_;
};

}  // namespace ZRDefine
