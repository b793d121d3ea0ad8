// A group while its grid's data is prepared: it forms one instance after the other and keeps a
// record of each, with the results of the summaries in the group's header and footer.
//
// Handlers may remove controls from the report while the records pass, so those that asked for
// summaries are kept here. Once the report has begun to load other data, their expressions are no
// longer the same: the group then forms no further instances.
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
  // The groups around it have theirs already.
  GroupRun(CZRGroup& group, CZRReport& report);

  const platform::ComPtr<CZRRecordset> Instances;  // see GroupInstances.h

  // Their handlers may move the grid's recordset.
  void Begin();  // an instance, at the current record
  void End();    // after the instance's last record, which is the current one
  void AddRecord();
  void Forget();  // an instance that has begun and got no record
  // The instances, by their positions; the grid's records follow each other as they do.
  // Running totals are added up again in the new order.
  void Reorder(std::span<const std::int32_t> order);
  bool IsEmpty() const { return recordCount_ == 0; }  // the current instance

 private:
  struct RunningTotal {
    std::size_t summary;         // Its position in summaries_.
    std::vector<double> shares;  // What each instance has added, in the order of the data.
  };

  CZRField* AddSummary(const SummaryItem& item) override;
  CZRField* AddParameter(CZRParameter& parameter) override;
  CZRField* AddField(ZRFieldType type);
  void Collect(const CZRControls& controls);
  void StoreResults();
  void KeepShares();
  void AddUpRunningTotals(std::span<const std::int32_t> order);
  CZRReport* Report() const;  // null when it has other data

  CZRGroup& group_;
  const platform::WeakPtr<CZRReport> report_;
  const platform::ComPtr<CZRRecordset> records_;  // of the grid
  const std::int32_t generation_;

  CZRField* const firstRecord_;
  CZRField* const lastRecord_;
  ControlList controls_;
  SummaryList summaries_;
  std::vector<std::pair<CZRField*, platform::ComPtr<CZRParameter>>> parameters_;
  // Running totals of inner groups, each with its control.
  std::vector<std::pair<platform::ComPtr<CZRControl>, double*>> restarting_;
  std::vector<RunningTotal> runningTotals_;
  // The instance of the outer group in which each one lies; kept only for running totals.
  std::vector<std::int32_t> outerInstances_;
  std::int32_t recordCount_ = 0;
};

}  // namespace ZRDefine
