#include "define/Chart/CChartCollector.h"

#include "define/Chart/CZRChart.h"
#include "define/Chart/ChartRecords.h"
#include "define/Control/CZRSubReport.h"
#include "define/CrossTab/CountedRecords.h"
#include "define/Grid/GroupInstances.h"
#include "define/Recordset/RecordCopier.h"

namespace ZRDefine {
namespace {

// Answers the group in whose header or footer the control stands, directly or in a free grid.
CZRGroup* GroupOf(const CZRControl& control) {
  const ControlOwner* const owner = control.Parent();
  if (owner && owner->HoldingControl()) return GroupOf(*owner->HoldingControl());
  const auto* const section = dynamic_cast<const CZRGroupSection*>(owner);
  return section ? section->Group() : nullptr;
}

// A sub-report's own sections belong to the group in which the sub-report stands.
CZRGroup* GroupAround(const CZRControl& control) {
  CZRReport* const report = control.OwnerReport();
  if (control.IsInDetailGrid() || !report || !report->ParentReport) return GroupOf(control);
  for (const auto& other : report->ParentReport->AllControls()) {
    auto* const subReport = dynamic_cast<CZRSubReport*>(other.get());
    if (subReport && subReport->ExistingReport() == report) return GroupOf(*subReport);
  }
  return nullptr;
}

// The key fields are those by which a group and the groups around it break, as the grid's records
// have them and as the chart's do. Both lists are empty when the chart's records lack one.
struct KeyFields {
  std::vector<ZRReuse::RecordField*> ofGrid, ofChart;
};

KeyFields FindKeyFields(const CZRGroup* group, const CZRRecordset& records) {
  KeyFields keys;
  for (; group && group->Parent(); group = group->OuterGroup()) {
    if (group->PageGroup) continue;
    const auto ofGrid = group->Parent()->Recordset->ParseFieldList(group->ByFields);
    const auto ofChart = records.ParseFieldList(group->ByFields);
    if (ofGrid.size() != ofChart.size()) return {};
    keys.ofGrid.insert(keys.ofGrid.end(), ofGrid.begin(), ofGrid.end());
    keys.ofChart.insert(keys.ofChart.end(), ofChart.begin(), ofChart.end());
  }
  return keys;
}

// Puts a recordset back on its record, unless a handler has taken the records away.
class KeptPosition {
 public:
  explicit KeptPosition(CZRRecordset& records)
      : records_(&records), position_(records.RecordNo()) {}
  ~KeptPosition() {
    if (records_->Store() && !records_->IsBusy()) records_->MoveTo(position_);
  }

 private:
  const platform::ComPtr<CZRRecordset> records_;
  const std::int32_t position_;
};

// Answers the records behind the rows of a cross tab. A chart that names fields which only the rows
// have shows the rows, as does one beside a plain grid: for these the answer is null.
std::shared_ptr<const CountedRecords> CountedRecordsFor(const CZRRecordset& chart,
                                                        const CZRReport& report,
                                                        const CZRDetailGrid& grid) {
  if (&grid != report.GeneratedGrid || !report.DetailGrid->CrossTab) return nullptr;
  auto counted = report.DetailGrid->CrossTab->Counted;
  const bool showsRows = counted && std::ranges::any_of(*chart.Fields, [&](const auto& field) {
                           return !counted->Records->FieldByName(field->Name) &&
                                  grid.Recordset->FieldByName(field->Name);
                         });
  return showsRows ? nullptr : counted;
}

}  // namespace

void CChartCollector::BindDataFields() {
  // What was fetched for earlier data and never given back must not pass for the host's records.
  if (fetched_ == RecordsStamp(chart_.Recordset->Store())) ReleaseRecords();
  hasOwnRecords_ = chart_.Recordset->RecordCount() > 0;
}

void CChartCollector::CollectData() {
  const platform::ComPtr<CZRReport> report = chart_.OwnerReport();
  if (!report) return;
  if (hasOwnRecords_) return CollectOwnRecords();

  hasValuesOfHost_ = false;
  if (!AreSeriesFieldsBound(chart_)) return report->RaiseChartRequestData(chart_);
  if (use_ && chart_.Recordset->Store()) {
    chart_.Recordset->Empty();
  } else {
    use_.emplace(*chart_.Recordset);
  }
  report->RaiseChartRequestData(chart_);
  if (!chart_.OwnerReport()) return;  // A handler has removed the chart.
  FetchAndCollect(*report);
  fetched_ = RecordsStamp(chart_.Recordset->Store());
}

void CChartCollector::CollectOwnRecords() {
  CZRRecordset& records = *chart_.Recordset;
  if (!AreSeriesFieldsBound(chart_) || !records.Store()) return;
  records.CancelAll();
  const KeyFields keys = FindKeyFields(GroupAround(chart_), records);
  if (keys.ofChart.empty()) return CollectFromRecordset(chart_);
  records.FilterReset();
  if (keys.ofChart != indexKeys_ || indexed_ != RecordsStamp(records.Store())) {
    index_.emplace(*records.Store(), keys.ofChart);
    indexKeys_ = keys.ofChart;
  }
  const auto ofGroup = index_->Find(keys.ofGrid);
  records.Store()->SetFilter(ZRReuse::CRecordStore::Order(ofGroup.begin(), ofGroup.end()));
  CollectFromRecordset(chart_);
  records.FilterReset();
  indexed_ = RecordsStamp(records.Store());
}

void CChartCollector::FetchAndCollect(CZRReport& report) {
  CZRRecordset& records = *chart_.Recordset;
  const auto isSupplied = [&] { return hasValuesOfHost_ || records.RecordCount() > 0; };
  records.CancelAll();
  if (!isSupplied()) records.QueryData();
  report.RaiseFetchRecord(records, false);
  records.CancelAll();
  if (!isSupplied()) {
    CopyRecordsFromReport(report);
    CollectFromRecordset(chart_);
    records.Empty();
  } else if (records.RecordCount() > 0) {
    CollectFromRecordset(chart_);
  }
}

void CChartCollector::CopyRecordsFromReport(CZRReport& report) {
  CZRGroup* const group = GroupOf(chart_);
  const CZRDetailGrid* const grid = group ? group->Parent() : report.RunningDetailGrid();
  if (!grid) return;
  const platform::ComPtr<CZRRecordset> rows = grid->Recordset;
  if (rows->RecordCount() == 0 || rows->IsBusy() || !chart_.Recordset->Store()) return;

  std::int32_t first = 0, last = rows->RecordCount() - 1;
  if (group) {
    if (!group->_Dataset()) return;
    group->MoveToCurrentRecord();
    first = FirstRecordOf(*group->_Dataset());
    last = LastRecordOf(*group->_Dataset());
  }
  const auto counted = CountedRecordsFor(*chart_.Recordset, report, *grid);
  const RecordCopier copier(counted ? *counted->Records : *rows, *chart_.Recordset);
  if (!counted) {
    const KeptPosition position(*rows);
    return copier.Copy(first, last + 1);
  }
  // A handler of the chart's records may take the rows away.
  for (std::int32_t row = first; row <= last && row < rows->RecordCount(); ++row) {
    const auto [begin, end] = counted->RecordsOf(rows->Store()->ActiveOrder()[row]);
    copier.Copy(begin, end);
  }
}

}  // namespace ZRDefine
