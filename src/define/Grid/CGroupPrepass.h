// The one pass over a detail grid's records: finds where groups begin, sums up, raises the events
// about records and groups, and leaves the row list.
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
  // From a handler of ProcessRecord: the group and those inside it begin anew at this record.
  void ForceGroupBreak(const CZRGroup& group);

 private:
  // A group whose instances the records form; for page groups page generation does it.
  struct State {
    platform::ComPtr<CZRGroup> group;
    std::vector<ZRReuse::RecordField*> fields;  // begin a new instance when they change
    CZRField* sortField;                        // by which instances are ordered; null for none
  };

  void PrepareControls();
  std::vector<GroupLevel> PrepareGroups();
  void CollectReportSummaries();
  CZRField* AddSummary(const SummaryItem& item) override;
  CZRField* AddParameter(CZRParameter&) override { return nullptr; }
  void ShowFoundRecords();

  std::size_t FirstChangedLevel();
  void KeepGroupValues();
  void BeginInstances(std::size_t level);  // after ending those that there are
  void EndInstances(std::size_t level);
  void ProcessRecord();
  void ReturnTo(std::int32_t record);
  void SortInstances();

  CZRDetailGrid& grid_;
  CZRReport& report_;
  CZRRecordset& records_;
  std::vector<State> states_;  // the outermost first
  std::vector<GroupLevel> levels_;
  GroupInstanceTree tree_;
  ControlList controls_;  // whose summaries are those of all records
  SummaryList summaries_;
  std::int32_t record_ = 0;
  bool raising_ = false;  // ProcessRecord
};

}  // namespace ZRDefine
