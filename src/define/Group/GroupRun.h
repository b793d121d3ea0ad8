// The state of a group while its grid's data is prepared. It forms one instance after the other and
// keeps a record of each, with the results of the summaries in the group's header and footer.
//
// Once the report has begun to load other data, the controls have parsed their expressions anew,
// and the run forms no further instances.
#pragma once

#include <span>
#include <utility>

#include "define/Control/CZRControl.h"
#include "define/Parameter/CZRParameter.h"
#include "define/Recordset/CZRRecordset.h"
#include "define/Summary/SummaryCollector.h"
#include "define/Summary/SummaryList.h"

namespace ZRDefine {

class CZRGroup;

class GroupRun final : SummaryCollector {
 public:
  // The groups around this one must have their runs already.
  GroupRun(CZRGroup& group, CZRReport& report);

  const platform::ComPtr<CZRRecordset> Instances;  // GroupInstances.h describes these records.

  // Begin opens an instance at the grid's current record, and End closes it at its last one. Both
  // raise an event, whose handlers may move the grid's recordset.
  void Begin();
  void End();
  void AddRecord();
  void Forget();  // It drops the open instance, which has got no record.
  // Puts the instances into the order of their listed positions, into which the grid's records have
  // been put already. Running totals are added up again in the new order.
  void Reorder(std::span<const std::int32_t> order);
  // Tells whether the open instance has no record yet.
  bool IsEmpty() const { return recordCount_ == 0; }

  // These answer the field that holds what a control asks for, or null if none has asked before the
  // records passed.
  CZRField* FindSummary(const SummaryItem& item) const;
  CZRField* FindParameter(const CZRParameter& parameter) const;

 private:
  struct RunningTotal {
    std::size_t summary;         // It is the position in summaries_.
    std::vector<double> shares;  // Each instance has added so much, in the order of the data.
  };

  SummaryValue AddSummary(const SummaryItem& item) override;
  CZRField* AddParameter(CZRParameter& parameter) override;
  CZRField* AddField(ZRFieldType type);
  void Collect(const CZRControls& controls);
  // Tells whether the grid's current record is the first one of the outer group's instance.
  bool BeginsOuterInstance() const;
  void StoreResults();
  void KeepShares();
  void AddUpRunningTotals(std::span<const std::int32_t> order);
  CZRReport* Report() const;  // It answers null once the report has loaded other data.

  CZRGroup& group_;
  const platform::WeakPtr<CZRReport> report_;
  const platform::ComPtr<CZRRecordset> records_;  // These are the grid's.
  const std::int32_t generation_;

  CZRField* const firstRecord_;
  CZRField* const lastRecord_;
  SummaryList summaries_;
  std::vector<std::pair<CZRField*, platform::ComPtr<CZRParameter>>> parameters_;
  bool hasRestartingTotals_ = false;  // They start at 0 with each instance of the outer group.
  std::vector<RunningTotal> runningTotals_;
  // Each instance lies within this instance of the outer group. Only running totals need to know.
  std::vector<std::int32_t> outerInstances_;
  std::int32_t recordCount_ = 0;
};

}  // namespace ZRDefine
