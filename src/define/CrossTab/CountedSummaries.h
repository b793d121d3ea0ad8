// Says which records of a cross tab the summaries beside its cells cover. The source's records are
// gone by the time when the summaries are computed, so they read copies.
//
// In a title they cover the columns below it, in a group's header or footer those that the control
// is aligned with, and elsewhere all columns.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "define/CrossTab/CrossDesign.h"
#include "define/CrossTab/RecordsetNames.h"
#include "define/Summary/CSummaryAccumulator.h"
#include "platform/text/compare.h"

namespace ZRDefine {

class CountedRecords;

// Answers what a summary beside the cells covers, unless the rows suffice for it.
std::optional<Coverage> CoverageOfCopies(const CrossDesign& design, const SummaryCall& call,
                                         const SummaryPlace& place);

class CountedSummaries {
 public:
  CountedSummaries(std::shared_ptr<const CrossDesign> design, const CountedRecords& records);

  // Summaries under the generated column of this name have that place.
  void AddColumn(const std::u16string& name, const SummaryPlace& place) { columns_[name] = place; }
  // The control's summary was written for the rows, though it may read like one of the records.
  void LeaveToRows(CZRControl& control) { ofRows_[&control] = &control; }
  // Answers the summary as it is meant with that owner, and in that control. A bookmark has none.
  SummaryItem InPlace(const SummaryItem& summary, const ControlOwner& owner,
                      const CZRControl* control);

 private:
  SummaryPlace PlaceOf(const ControlOwner& owner, const CZRControl* control) const;
  SummaryPlace PlaceAbove(const CZRColumnTitleCell& title) const;

  const std::shared_ptr<const CrossDesign> design_;  // Who asks does so through the designed grid.
  const CountedRecords& records_;
  RecordsetNames source_, copies_;
  std::map<std::u16string, SummaryPlace, platform::NameLess> columns_;
  std::map<const CZRControl*, platform::WeakPtr<CZRControl>> ofRows_;
};

}  // namespace ZRDefine
