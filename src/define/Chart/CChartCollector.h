// Gets a chart its data, from the first of these sources that has any:
//
//   1. Records that the chart's recordset held before the report ran. A chart in a group shows
//      those that have the group's values.
//   2. Values or records that the host gives in ChartRequestData.
//   3. The recordset's query and its FetchRecordScript.
//   4. The records of the detail grid, or of the chart's group, by fields of the same names.
//      Beside a cross tab these are the records that it counts, unless the chart names fields that
//      only its rows have.
//
// Records serve only while every series names the fields that its type needs.
#pragma once

#include <optional>

#include "define/Recordset/RecordsStamp.h"
#include "define/Recordset/RecordsUse.h"
#include "define/SubReport/RelationIndex.h"

namespace ZRDefine {

class CZRChart;
class CZRGroup;
class CZRReport;

class CChartCollector {
 public:
  explicit CChartCollector(CZRChart& chart) : chart_(chart) {}

  // The chart calls this once after each load of the report's data.
  void BindDataFields();
  // This raises events, so the caller must hold the chart. A query that fails throws.
  void CollectData();
  void NoteValuesOfHost() { hasValuesOfHost_ = true; }
  // Drops the records that were fetched. Those of the first source stay.
  void ReleaseRecords() { use_.reset(); }

 private:
  void CollectOwnRecords();
  void FetchAndCollect(CZRReport& report);
  void CopyRecordsFromReport(CZRReport& report);

  CZRChart& chart_;
  bool hasOwnRecords_ = false, hasValuesOfHost_ = false;
  std::optional<RecordsUse> use_;
  RecordsStamp fetched_;  // The last collection left the records in this state.

  // The index finds the chart's own records by the values of its groups, so that no group searches
  // all of them. It is made anew for other keys, and when somebody else has touched the records.
  std::optional<RelationIndex> index_;
  std::vector<ZRReuse::RecordField*> indexKeys_;
  RecordsStamp indexed_;
};

}  // namespace ZRDefine
