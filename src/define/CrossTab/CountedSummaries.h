// Says which records of a cross tab the summaries beside its cells cover. The source's records are
// gone by the time when the summaries are computed, so they read copies.
//
// In a title they cover the columns below it, in a group's header or footer those that the control
// is aligned with, and elsewhere all columns.
#pragma once

#include <map>
#include <string>

#include "define/CrossTab/CrossDesign.h"
#include "define/CrossTab/RecordsetNames.h"
#include "define/Summary/CSummaryAccumulator.h"
#include "platform/text/compare.h"

namespace ZRDefine {

class CountedRecords;

class CountedSummaries {
 public:
  // A generated column was made of this one, for these keys.
  struct Column {
    const DesignedColumn* designed = nullptr;
    std::size_t firstKey = 0, endKey = SIZE_MAX;
  };

  CountedSummaries(std::shared_ptr<const CrossDesign> design, const CountedRecords& records);

  void AddColumn(const std::u16string& name, Column column) { columns_[name] = column; }
  // The control's summary was written for the rows, though it may read like one of the records.
  void LeaveToRows(CZRControl& control) { ofRows_[&control] = &control; }
  // Answers whether the copies have all fields of the summary.
  bool CanCover(const SummaryItem& summary);
  // Answers the summary as it is meant with that owner, and in that control. A bookmark has none.
  SummaryItem InPlace(const SummaryItem& summary, const ControlOwner& owner,
                      const CZRControl* control);

 private:
  Column ColumnsBelow(const CZRColumnTitleCell& title) const;
  Column ColumnOf(const CZRControl& control) const;

  const std::shared_ptr<const CrossDesign> design_;  // Who asks does so through the designed grid.
  const CountedRecords& records_;
  RecordsetNames source_, copies_;
  std::map<std::u16string, Column, platform::NameLess> columns_;
  std::map<const CZRControl*, platform::WeakPtr<CZRControl>> ofRows_;
};

}  // namespace ZRDefine
