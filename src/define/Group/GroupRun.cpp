/*
 * Forms the instances of one group while the grid's records pass, and keeps a record of each with
 * its range of grid records and its results. The constructor lays out the fields, Begin opens a
 * record, AddRecord feeds the accumulators, and End writes the results and stores the record. End
 * also keeps the share of each running total, from which Reorder adds the totals up again. Begin,
 * AddRecord and End do nothing once the report's generation has moved on.
 */
#include "define/Group/GroupRun.h"

#include <algorithm>

#include "Reuse/Text/AppendInteger.h"
#include "define/CrossTab/PlacedCollector.h"
#include "define/Grid/CZRDetailGrid.h"
#include "define/Grid/GroupInstances.h"
#include "define/Report/CZRReport.h"
#include "define/Summary/SummaryRules.h"

namespace ZRDefine {

GroupRun::GroupRun(CZRGroup& group, CZRReport& report)
    : Instances(CZRRecordset::Create(RecordsetOwner::Group, &report)),
      group_(group),
      report_(&report),
      records_(group.Parent()->Recordset),
      generation_(report.Run.generation),
      firstRecord_(Instances->AddField(kFirstRecordField, zrftInteger)),
      lastRecord_(Instances->AddField(kLastRecordField, zrftInteger)) {
  // The run passes itself on as the collector, so AddSummary and AddParameter can add fields here,
  // before PrepareData.
  Collect(*group.Header->Controls);
  Collect(*group.Footer->Controls);
  if (report.IsGroupPageTracked(group.Position())) {
    Instances->AddField(kFirstPageField, zrftInteger);
    Instances->AddField(kLastPageField, zrftInteger);
  }
  Instances->PrepareData();
}

// The weak pointer covers a report that is gone, and the generation one that has loaded anew.
// Callers need to test for null only.
CZRReport* GroupRun::Report() const {
  auto* const report = report_.get();
  return report && report->Run.generation == generation_ ? report : nullptr;
}

// --- what to keep of each instance -----------------------------------------------------------

void GroupRun::Collect(const CZRControls& controls) {
  for (const auto& control : controls) CollectSummariesOf(*control, *this);
}

// The name comes from the number of fields so far: after two fields the next is F2. Names stay
// distinct as long as fields are only added.
CZRField* GroupRun::AddField(ZRFieldType type) {
  return Instances->AddField(u"F" + ZRReuse::IntegerText(Instances->Fields->Count()), type);
}

SummaryValue GroupRun::AddSummary(const SummaryItem& item) {
  auto* const field = AddField(item.DisplayField           ? item.DisplayField->FieldType()
                               : YieldsText(item.Function) ? zrftString
                                                           : zrftFloat);
  if (item.DisplayField) field->SetFormat(item.DisplayField->Format);
  // The size is read before the summary is appended, so it is the position which the new one gets
  // in the next line.
  if (IsRunningTotal(item.Function)) runningTotals_.push_back({summaries_.size(), {}});
  summaries_.emplace_back(item).GroupField = field;
  hasRestartingTotals_ |= RestartsInGroup(item.Function);
  return {platform::ComPtr(field), item.Result};
}

CZRField* GroupRun::FindSummary(const SummaryItem& item) const {
  const auto found = std::ranges::find_if(
      summaries_, [&](const auto& other) { return IsSameSummary(other, item); });
  return found == summaries_.end() ? nullptr : found->GroupField;
}

CZRField* GroupRun::FindParameter(const CZRParameter& parameter) const {
  // Parameters are matched by identity, whereas FindSummary takes any summary that IsSameSummary
  // holds equal.
  const auto found = std::ranges::find(parameters_, &parameter,
                                       [](const auto& captured) { return captured.second.get(); });
  return found == parameters_.end() ? nullptr : found->first;
}

CZRField* GroupRun::AddParameter(CZRParameter& parameter) {
  const auto type = parameter.DataType;
  // The cast below needs these four types to have the same codes in both enumerations. Every other
  // type gets a date field.
  const bool sameCode =
      type == zrptString || type == zrptInteger || type == zrptFloat || type == zrptBoolean;
  auto* const field = AddField(sameCode ? static_cast<ZRFieldType>(type) : zrftDateTime);
  field->SetFormat(parameter.Format);
  parameters_.emplace_back(field, &parameter);
  return field;
}

// --- instances -------------------------------------------------------------------------------

void GroupRun::Begin() {
  auto* const report = Report();
  if (!report) return;
  Instances->StartAppend();
  firstRecord_->PutInteger(std::max(records_->RecordNo(), 0));  // RecordNo is -1 without records.
  recordCount_ = 0;
  ResetSummaryAccumulators(summaries_);
  // Running totals start at 0 with the first instance. A page group comes here again whenever pages
  // are made anew.
  if (Instances->RecordCount() == 0) {
    for (const auto& item : summaries_) item.Result->Number = 0;
  }
  // The first record is noted before the event, as its handlers may move the grid's recordset.
  report->RaiseGroupBegin(group_);
}

bool GroupRun::BeginsOuterInstance() const {
  auto* const outer = group_.OuterGroup();
  if (!outer || !outer->Run()) return false;
  // The outer group must stand at the current record before its firstRecord_ is read. If its
  // instance covers records 4 to 9, the answer is true at 4 only.
  outer->MoveToCurrentRecord();
  return outer->Run()->firstRecord_->AsInteger() == records_->RecordNo();
}

// An instance of a page group may hold the end of one outer instance and the beginning of the next.
void GroupRun::AddRecord() {
  if (!Report()) return;
  // The restart comes before the accumulation, so the record that begins the outer instance counts
  // in the new total.
  if (hasRestartingTotals_ && BeginsOuterInstance()) {
    for (const auto& item : summaries_) {
      if (RestartsInGroup(item.Function)) item.Result->Number = 0;
    }
  }
  // A further line counts in the instance's range but not in its summaries: three records with one
  // such line give a count of 3 and two accumulated records.
  ++recordCount_;
  if (records_->IsFurtherLine()) return;
  AccumulateSummaries(summaries_, records_->RecordNo());
}

void GroupRun::StoreResults() {
  const auto current = records_->RecordNo();
  for (const auto& item : summaries_) {
    auto& field = *item.GroupField;
    if (item.DisplayField) {
      if (item.Record < 0) continue;  // The summary has found no record.
      // The display field is read at the record which the summary has found, so the recordset
      // moves there and is put back after the loop.
      RecordsCoveredBy(item, *records_).MoveTo(item.Record);
      field.PutValueOf(*item.DisplayField);
    } else if (field.FieldType() == zrftString) {
      field.PutString(item.Result->Text);
    } else if (!item.Result->IsBlank) {
      field.PutFloat(item.Result->Number);
    }
  }
  if (records_->RecordNo() != current) records_->MoveTo(current);
}

void GroupRun::KeepShares() {
  if (runningTotals_.empty()) return;
  const auto instance = static_cast<std::size_t>(Instances->RecordCount());
  for (auto& [summary, shares] : runningTotals_) {
    // The open instance's position is the number of stored ones. With 3 stored, the list is cut or
    // filled up to 3 entries and the new share becomes entry 3, even if instances are formed
    // again.
    shares.resize(instance);
    shares.push_back(summaries_[summary].Share.Value());
  }
  const auto* const outer = group_.OuterGroup();
  outerInstances_.resize(instance);
  outerInstances_.push_back(outer && outer->Run() ? outer->_Dataset()->RecordCount() : 0);
}

void GroupRun::End() {
  auto* const report = Report();
  if (!report || !Instances->IsAppending()) return;
  const auto first = firstRecord_->AsInteger();
  FinalizeSummaries(summaries_);
  StoreResults();
  KeepShares();
  report->RaiseGroupEnd(group_);
  // Parameters are read after the event, so a value that a handler sets there is kept.
  for (const auto& [field, parameter] : parameters_) {
    if (!parameter->IsNull()) field->PutVariant(parameter->KnownValue());
  }
  if (report->GeneratedGrid && report->DetailGrid && report->DetailGrid->CrossTab) {
    report->DetailGrid->CrossTab->ApplyGroupPercents(group_);
  }
  // From first record 4 and a count of 3 the last is 6. Without records it is one less than the
  // first.
  lastRecord_->PutInteger(first + recordCount_ - 1);
  // The state is asked again because a handler may have ended the appending.
  if (Instances->IsAppending()) Instances->StoreRecord();
}

void GroupRun::Forget() { Instances->Cancel(); }

void GroupRun::Reorder(std::span<const std::int32_t> order) {
  Instances->Reorder(order);
  std::int32_t next = 0;
  for (Instances->First(); !Instances->Eof(); Instances->Next()) {
    // The count must be read before both ends are overwritten. Ranges then follow each other
    // without gaps: counts of 2 and 3 give 0 to 1 and 2 to 4.
    const auto count = lastRecord_->AsInteger() - firstRecord_->AsInteger() + 1;
    Instances->Edit();
    firstRecord_->PutInteger(next);
    next += count;
    lastRecord_->PutInteger(next - 1);
    Instances->StoreRecord();
  }
  AddUpRunningTotals(order);
}

void GroupRun::AddUpRunningTotals(std::span<const std::int32_t> order) {
  if (outerInstances_.size() != order.size()) return;  // A handler has added instances.
  for (const auto& [summary, shares] : runningTotals_) {
    const auto& item = summaries_[summary];
    CompensatedSum total;
    for (std::size_t i = 0; i < order.size(); ++i) {
      // The kept lists are in the old order, hence the index order[i], while the record to change
      // is already at i. With order 2, 0, 1 and shares 5, 1, 4 the totals become 4, 9 and 10.
      const bool beginsOuter = i > 0 && outerInstances_[order[i]] != outerInstances_[order[i - 1]];
      if (beginsOuter && RestartsInGroup(item.Function)) total = {};
      total.Add(shares[order[i]]);
      Instances->MoveTo(static_cast<std::int32_t>(i));
      Instances->Edit();
      item.GroupField->PutFloat(total.Value());
      Instances->StoreRecord();
    }
  }
}

}  // namespace ZRDefine
