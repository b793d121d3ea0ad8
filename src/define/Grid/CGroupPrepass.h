// The pre-pass is the one walk over a detail grid's records before any page is made. It finds where
// groups begin, adds up the summaries, raises the events about records and groups, and leaves the
// row list.
//
// A level is a group whose instances follow from the records, counted from the outermost. Page
// groups have no level, because page generation forms their instances.
#pragma once

#include <vector>

#include "define/Grid/CZRDetailGrid.h"
#include "define/Grid/GroupInstanceTree.h"
#include "define/Summary/SummaryCollector.h"
#include "define/Summary/SummaryList.h"

namespace ZRDefine {

class CGroupPrepass final : SummaryCollector {
 public:
  CGroupPrepass(CZRDetailGrid& grid, CZRReport& report);

  void Run();
  // Begins the group, and those inside it, anew at the current record. This works only from a
  // handler of ProcessRecord.
  void ForceGroupBreak(const CZRGroup& group);

 private:
  struct State {
    platform::ComPtr<CZRGroup> group;
    std::vector<ZRReuse::RecordField*> fields;  // A new instance begins when one of them changes.
    CZRField* sortField;  // The instances are ordered by it, unless it is null.
  };

  void PrepareControls();
  std::vector<GroupLevel> PrepareGroups();
  // Collects all summaries outside the groups.
  void CollectReportSummaries();
  SummaryValue AddSummary(const SummaryItem& item) override;
  CZRField* AddParameter(CZRParameter&) override { return nullptr; }

  // Answers the outermost level that breaks at the current record, or the count of levels.
  std::size_t FirstChangedLevel();
  void KeepGroupValues();
  // Ends the open instances of this level and those inside it, and begins new ones.
  void BeginInstances(std::size_t level);
  void EndInstances(std::size_t level);
  void ProcessRecord();
  void ReturnTo(std::int32_t record);
  void SortInstances();

  CZRDetailGrid& grid_;
  CZRReport& report_;
  CZRRecordset& records_;
  std::vector<State> states_;  // There is one for each level.
  std::vector<GroupLevel> levels_;
  GroupInstanceTree tree_;
  SummaryList summaries_;
  bool isCollectingRows_ = false;  // Running totals are different in each row.
  std::int32_t record_ = 0;
  bool raisingProcessRecord_ = false;
};

}  // namespace ZRDefine
