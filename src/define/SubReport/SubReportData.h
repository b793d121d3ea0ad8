// The data of the report in a sub-report control, from one occurrence of the control to the next.
//
// Outside rows and groups the report has its data generated once. In a row or group every
// occurrence is a run of its own, with fresh scripts and summaries; what it keeps of the records
// depends on where they came from:
//
// - Records that the host, or a data text of the parent, has loaded stay.
// - Records that the report fetches itself go, so that new parameters count.
// - With a relation they stay for as long as the parameters do, and each occurrence sees only
//   those that belong to the parent's record.
//
// Whatever stays goes when the run of the outermost report ends.
#pragma once

#include <optional>

#include "define/Recordset/RecordsStamp.h"
#include "define/Report/CZRReport.h"
#include "define/SubReport/RelationIndex.h"

namespace ZRDefine {

class CZRSubReport;

class SubReportData {
 public:
  explicit SubReportData(CZRSubReport& control) : control_(control) {}
  SubReportData(const SubReportData&) = delete;
  SubReportData& operator=(const SubReportData&) = delete;
  ~SubReportData() { EndRun(); }

  // Gives the report its parameters and generates its data for the parent's current record. Until
  // the occurrence ends, a further call finds the same data. False means that the user was told
  // of a failure.
  bool GenerateChildData();
  void EndOccurrence();  // Outside rows and groups the data stay as they are.
  void EndRun();         // Only the records stay that outlast an occurrence.
  // Drops all data of the report, and of the sub-reports in it.
  void ReleaseChildData();

 private:
  enum class Origin { None, Host, Fetched };

  // Gives the child's parameters their values from the parent, and answers whether one has changed.
  bool TakeParameters(CZRReport& parent, CZRReport& child);
  bool PrepareRelation(CZRReport& parent, CZRReport& child);
  void KeepRecords(CZRReport& child);
  void DropRecords(CZRReport& child);

  CZRSubReport& control_;
  DataUse use_;  // The report's data are in use from the start of an occurrence to its end.
  // The origin tells where the records came from that outlast an occurrence.
  Origin origin_ = Origin::None;

  std::optional<RelationIndex> index_;
  // The report's records were in this state when the last occurrence left them. Any other
  // tells that the host has loaded new ones.
  RecordsStamp left_;
  // The records had this filter of the host's before the occurrence, and get it back after it.
  std::optional<ZRReuse::CRecordStore::Order> hostFilter_;
};

// Ends the runs of a report's sub-reports with its own. The outermost report takes their records
// too.
void EndSubReportData(const CZRReport& report);

}  // namespace ZRDefine
