/*
 * Runs the report of a sub-report control for one occurrence after another and decides which of
 * its records outlast a run. GenerateChildData hands over the parameters, settles where the
 * records came from, filters them by the relation and takes the data into use. EndRun gives the
 * use up, and KeepRecords puts the host's filter back and stamps the records as they were left.
 * The next occurrence compares that stamp to tell new records of the host from kept ones.
 */
#include "define/SubReport/SubReportData.h"

#include <utility>

#include "define/Control/CZRSubReport.h"

namespace ZRDefine {

using ZRReuse::CRecordStore;

static CRecordStore* StoreOf(const CZRReport& report) {
  return report.DetailGrid ? report.DetailGrid->Recordset->Store() : nullptr;
}

// --- an occurrence ---------------------------------------------------------------------------

bool SubReportData::GenerateChildData() {
  const platform::ComPtr<CZRReport> parent(control_.OwnerReport()), child(control_.Report());
  if (!parent) return false;
  if (use_.Report() != child.get()) EndRun();  // The host has given the control another report.
  // Parameters are taken even while the data are in use, so a further call passes on new field
  // values without running the report again.
  const bool hasNewParameters = TakeParameters(*parent, *child);
  if (use_) return true;

  // A report that runs for somebody else keeps its records as they are.
  if (!child->Running()) {
    // Either nothing was kept or the records have changed since KeepRecords. The index may then
    // name records that are gone, so it goes too.
    if (origin_ == Origin::None || RecordsStamp(StoreOf(*child)) != left_) {
      index_.reset();
      const CRecordStore* const store = StoreOf(*child);
      const bool hasRecords = store && store->Count() > 0;
      if (hasRecords && !child->DataLoaded()) child->PrepareLoadData();
      origin_ = child->DataLoaded() ? Origin::Host : Origin::None;
    }
    // Host records stay under new parameters. Dropping fetched ones sets the origin to None, which
    // lets PrepareRelation fetch again.
    if (origin_ == Origin::Fetched && hasNewParameters) DropRecords(*child);
    hostFilter_.reset();
    if (const CRecordStore* const store = StoreOf(*child); store && store->IsFiltered()) {
      hostFilter_ = store->ActiveOrder();
    }
    if (!PrepareRelation(*parent, *child)) return false;
    if (origin_ != Origin::None) child->Run.BeginGeneration();  // Its controls prepare anew.
  }
  use_ = child->GenerateData();
  if (use_) return true;
  // A failed run leaves no use for EndRun to act on, so the host's filter goes back here.
  if (origin_ != Origin::None) KeepRecords(*child);
  return false;
}

// In the detail grid a field comes before a parameter of the same name, elsewhere after it.
bool SubReportData::TakeParameters(CZRReport& parent, CZRReport& child) {
  // A tag that starts this way keeps the parent's parameters out, while its fields still go in.
  const bool isAutomatic = !std::u16string_view(control_.Tag).starts_with(u"AutoParam=0");
  bool hasChanged = false;
  for (const auto& parameter : *child.Parameters) {
    CZRField* const field = parent.FieldByName(parameter->Name);
    const CZRParameter* const same =
        isAutomatic ? parent.ParameterByName(parameter->Name) : nullptr;
    const platform::Text before = parameter->AsString();
    if (field && (!same || control_.IsInDetailGrid())) {
      ParameterValue value(field->Value());
      value.isDate = field->FieldType() == zrftDateTime;
      parameter->Value.Fill(std::move(value));
    } else if (same && !child.DataGenerated()) {
      parameter->Value.Fill(same->Value);
    }
    hasChanged |= parameter->AsString() != std::u16string_view(before);
  }
  return hasChanged;
}

// Filters the child's records for the parent's record, where the fields relate the two.
bool SubReportData::PrepareRelation(CZRReport& parent, CZRReport& child) {
  const CZRRecordset* const masters = parent.DetailRecordset();
  if (!masters || !child.DetailGrid || !control_.IsRecordBound()) return true;
  const auto resolve = [&](const CZRRecordset* records) {
    return records ? records->ParseFieldList(control_.RelationFields)
                   : std::vector<ZRReuse::RecordField*>();
  };
  if (origin_ == Origin::None) {
    const std::size_t count = resolve(masters).size();
    // Two fields in the parent and one in the child make no relation. That is no failure, and the
    // run goes on without a filter from here.
    if (count == 0 || resolve(child.DetailRecordset()).size() != count) return true;
    if (!child.LoadRecords()) return false;
    origin_ = Origin::Fetched;
  }
  // The handlers of loading may have changed both recordsets.
  const auto values = resolve(parent.DetailRecordset()), keys = resolve(child.DetailRecordset());
  CRecordStore* const store = StoreOf(child);
  if (!store || values.empty() || values.size() != keys.size()) return true;
  // Building walks the child's records, so the index is kept and a later occurrence costs one
  // lookup.
  if (!index_ || index_->CountKeys() != keys.size()) index_.emplace(*store, keys);
  const auto records = index_->Find(values);
  store->SetFilter(CRecordStore::Order(records.begin(), records.end()));
  return true;
}

void SubReportData::EndOccurrence() {
  if (use_ && control_.IsRecordBound()) EndRun();
}

void SubReportData::EndRun() {
  DataUse use = std::move(use_);
  const platform::ComPtr<CZRReport> child(use.Report());
  if (!child || origin_ == Origin::None) return;
  // A filter makes the records outlast the run. The parent's handlers may still read the last one.
  if (CRecordStore* const store = StoreOf(*child); store && !store->IsFiltered()) {
    // The last record is noted before the empty filter goes in and loaded again after it, so that
    // its values can still be read.
    const CRecordStore::Record last = store->CurrentRecord();
    store->SetFilter(CRecordStore::Order());
    store->LoadRecord(last);
  }
  // The filter must stand while the use ends. KeepRecords then replaces it with the host's, or
  // with none.
  use.End();
  KeepRecords(*child);
}

// --- between occurrences ---------------------------------------------------------------------

void SubReportData::KeepRecords(CZRReport& child) {
  if (CRecordStore* const store = StoreOf(child)) store->SetFilter(std::exchange(hostFilter_, {}));
  child.CountAsLoaded();
  // The stamp comes last, so that the steps above don't pass for a change by the host.
  left_ = RecordsStamp(StoreOf(child));
}

void SubReportData::DropRecords(CZRReport& child) {
  origin_ = Origin::None;
  index_.reset();
  if (!child.Running()) child.DropRecords();
}

void SubReportData::ReleaseChildData() {
  // The run ends first, because DropRecords spares the records of a report that still runs.
  EndRun();
  if (const platform::ComPtr<CZRReport> child = control_.ExistingReport()) DropRecords(*child);
}

void EndSubReportData(const CZRReport& report) {
  const bool isNested = report.RunsInParent();
  for (const auto& control : report.AllControls()) {
    if (auto* const subReport = dynamic_cast<CZRSubReport*>(control.get())) {
      isNested ? subReport->Data.EndRun() : subReport->Data.ReleaseChildData();
    }
  }
}

}  // namespace ZRDefine
