/*
 * Gives texts their summaries after the records have passed. A LateCollector works out from a
 * text's place which records it asks for, and hands each summary to the LateSummaries of the grid.
 * Find answers with a field of the group's run, a result that is already known, or a new
 * LateResult. Such a result does its work in Update, by walking the grid's recordset, and only
 * once Open has been called and while the recordset is not busy.
 */
#include "define/Grid/LateSummaries.h"

#include <algorithm>
#include <map>
#include <utility>

#include "Reuse/Model/ScopedValue.h"
#include "define/CrossTab/CountedRecords.h"
#include "define/Expression/CZRRunTimeExpression.h"
#include "define/Grid/GroupInstances.h"
#include "define/Report/CZRReport.h"
#include "define/Report/RecordsPlace.h"
#include "define/Summary/SummaryList.h"
#include "define/Summary/SummaryRules.h"

namespace ZRDefine {

namespace {

using RecordRange = std::pair<std::int32_t, std::int32_t>;  // Both ends are included.

// A result that finds out its number when it is read. It keeps the last one while the records can't
// be walked, and when they are gone.
class LateResult : public SummaryResult {
 public:
  // The grid and the group are held weakly, so a result that outlives them neither keeps them
  // alive nor reads freed objects.
  LateResult(CZRDetailGrid& grid, const SummaryItem& item, CZRGroup* group)
      : item_(item), grid_(&grid), group_(group) {}

  // The local pointer keeps the grid alive while Read runs. Walking the records evaluates
  // expressions, which may ask for this same result again; isReading_ ends such a nested call,
  // which then sees the last number.
  void Update() final {
    const platform::ComPtr<CZRDetailGrid> grid(grid_.get());
    const bool isReady = grid && grid->Report() && grid->Late && grid->Late->IsOpen() &&
                         grid->Recordset->Store() && !grid->Recordset->IsBusy();
    if (!isReady || isReading_) return;
    const ZRReuse::ScopedValue reading(isReading_, true);
    Read(*grid);
  }

 protected:
  virtual void Read(CZRDetailGrid& grid) = 0;

  // Answers the records of the group's present instance, or all. An instance that is still being
  // formed has none.
  RecordRange PresentRange(const CZRDetailGrid& grid) const {
    // Without a group, three records give {0, 2}, and an empty recordset gives {0, -1}, over which
    // a loop makes no pass.
    if (!group_) return {0, grid.Recordset->RecordCount() - 1};
    auto* const instances = group_->_Dataset();
    if (!instances || instances->IsBusy() || instances->RecordCount() == 0) return {0, -1};
    return {FirstRecordOf(*instances), LastRecordOf(*instances)};
  }

  SummaryItem item_;

 private:
  const platform::WeakPtr<CZRDetailGrid> grid_;
  const platform::WeakPtr<CZRGroup> group_;
  bool isReading_ = false;
};

// Calls the function for each record of the range that is no further line of a text.
template <class Take>
void ForEachRecord(CZRRecordset& records, RecordRange range, const Take& take) {
  // The recordset itself is moved, because the function reads its values from the current record.
  for (auto record = range.first; record <= range.second; ++record) {
    records.MoveTo(record);
    if (!records.IsFurtherLine()) take(record);
  }
}

// A summary of one range of records. Each range is added up once and kept in results_, so going
// back to an earlier instance of a group needs no second walk.
class RangeSummary final : public LateResult {
  using LateResult::LateResult;

  void Read(CZRDetailGrid& grid) override {
    const RecordRange range = PresentRange(grid);
    // This compares with the range of the last read and stores the new one in the same step. An
    // unchanged range leaves the number and text as they are.
    if (std::exchange(shown_, range) == range) return;
    auto found = results_.find(range);
    if (found == results_.end()) found = results_.emplace(range, AddUp(grid, range)).first;
    Number = found->second->Number;
    Text = found->second->Text;
    IsBlank = found->second->IsBlank;
  }

  std::shared_ptr<SummaryResult> AddUp(CZRDetailGrid& grid, RecordRange range) const {
    const RecordsPlace place(*grid.Report());
    auto& records = *grid.Recordset;
    SummaryItem item = item_;
    // The copied item would share its result with item_, so it gets one of its own. Otherwise the
    // ranges would overwrite each other's numbers.
    item.Result = std::make_shared<SummaryResult>();
    SummaryList list{CSummaryAccumulator(item)};
    ForEachRecord(records, range, [&](auto record) { AccumulateSummaries(list, record); });
    FinalizeSummaries(list);
    ShowFoundRecords(list, records);
    return item.Result;
  }

  // This start value differs even from the empty range {0, -1}, so the first read always fills in
  // the result.
  RecordRange shown_{0, -2};
  std::map<RecordRange, std::shared_ptr<SummaryResult>> results_;
};

// It holds the total as it is after each record. GroupSumAcc begins anew with each instance of a
// group.
class RunningTotal final : public LateResult {
 public:
  // A total without a group stands in a row. The restarting group is the one whose instances set
  // the total back to zero, and null lets it run through all records.
  RunningTotal(CZRDetailGrid& grid, const SummaryItem& item, CZRGroup* group, CZRGroup* restarting)
      : LateResult(grid, item, group), isRow_(!group), restarting_(restarting) {}

 private:
  void Read(CZRDetailGrid& grid) override {
    if (totals_.empty()) AddUp(grid);
    // A row shows the total at its own record, a group the total at the last record of its present
    // instance. With the values 5, 3 and 4 the totals are 5, 8 and 12, and an instance of records
    // 0 to 1 shows 8. A position outside the list, such as the -1 of an instance still being
    // formed, gives 0.
    const auto last = isRow_ ? grid.Recordset->RecordNo() : PresentRange(grid).second;
    Number = last >= 0 && last < std::ssize(totals_) ? totals_[last] : 0;
  }

  void AddUp(CZRDetailGrid& grid) {
    const RecordsPlace place(*grid.Report());
    auto& records = *grid.Recordset;
    std::vector<std::int32_t> restarts;
    if (auto* const instances = restarting_ ? restarting_->_Dataset() : nullptr) {
      for (instances->First(); !instances->Eof(); instances->Next())
        restarts.push_back(FirstRecordOf(*instances));
    }
    CompensatedSum total;
    const auto add = [&](std::int32_t) { total.Add(item_.Argument->Evaluate()); };
    auto restart = restarts.begin();
    totals_.reserve(records.RecordCount());
    for (std::int32_t record = 0; record < records.RecordCount(); ++record) {
      // The total is cleared before the record's own value is added. With restarts at 0 and 2, the
      // values 5, 3, 4 and 1 give 5, 8, 4 and 5. The loop also passes over several restarts that
      // are due at the same record.
      for (; restart != restarts.end() && *restart <= record; ++restart) total = {};
      records.MoveTo(record);
      if (item_.Argument && !records.IsFurtherLine()) ForEachCovered(item_, record, add);
      // A further line adds nothing but still gets an entry, because Read uses the record's
      // position as the index.
      totals_.push_back(total.Value());
    }
  }

  const bool isRow_;
  const platform::WeakPtr<CZRGroup> restarting_;
  std::vector<double> totals_;
};

// Positions count from 1, so the search goes from the last group outwards. Page groups are
// skipped, and null means that no other group exists.
CZRGroup* InnermostGroup(const CZRDetailGrid& grid) {
  for (auto position = grid.Groups->Count(); position > 0; --position) {
    auto* const group = grid.Groups->ItemAt(position);
    if (!group->PageGroup) return group;
  }
  return nullptr;
}

// The cells of a free grid belong to the place where the free grid stands.
LateSummaries::Scope ScopeOf(ControlOwner& place) {
  // The climb ends at the first owner that no control holds. If a holding control has lost its
  // parent, the empty scope is answered, which stands for all records.
  ControlOwner* outer = &place;
  while (const auto* const holder = outer->HoldingControl()) {
    outer = holder->Parent();
    if (!outer) return {};
  }
  const auto* const section = dynamic_cast<CZRGroupSection*>(outer);
  return {section ? section->Group() : nullptr,
          outer->OwnerKind() == ControlOwnerKind::ContentCell};
}

}  // namespace

SummaryValue LateSummaries::Find(const SummaryItem& item, const Scope& scope) {
  const bool isRunning = IsRunningTotal(item.Function);
  // An ordinary summary in a row covers all records, so it is looked up under the empty scope and
  // shares its result with texts outside the rows.
  if (scope.isRow && !isRunning) return Find(item, {});
  // A cross tab turns some sums of its groups into means or shares, which no other text means.
  const bool keepsSums = !grid_.Report() || !grid_.Report()->GeneratedGrid;
  // A summary that the group's run already keeps is answered with its field, and no late result is
  // made for it.
  if (const auto* const run = scope.group && keepsSums ? scope.group->Run() : nullptr) {
    if (auto* const field = run->FindSummary(item)) return {platform::ComPtr(field), item.Result};
  }
  // The scope must match too, since the same sum has another value in another group.
  const auto known = std::ranges::find_if(results_, [&](const Known& other) {
    return other.scope == scope && IsSameSummary(other.item, item);
  });
  if (known != results_.end()) return {nullptr, known->item.Result};

  SummaryItem added = item;
  // Outside rows and groups a running total has reached its end, so a plain summary of all records
  // serves for it.
  if (isRunning && (scope.isRow || scope.group)) {
    // A total in a group's header or footer restarts with the group around it, one in a row with
    // the innermost group. It is dropped again below when the function doesn't restart.
    auto* const outer = scope.group ? scope.group->OuterGroup() : InnermostGroup(grid_);
    added.Result = std::make_shared<RunningTotal>(grid_, item, scope.group,
                                                  RestartsInGroup(item.Function) ? outer : nullptr);
  } else {
    added.Result = std::make_shared<RangeSummary>(grid_, item, scope.group);
  }
  results_.push_back({added, scope});
  return {nullptr, added.Result};
}

// --- the collector ---------------------------------------------------------------------------

LateCollector::LateCollector(ControlOwner& place) : scope_(ScopeOf(place)) {
  // The grid comes from the group, or else from the report's running grid. Without one summaries_
  // stays null, and AddSummary hands back the item's own result.
  const auto* const report = place.OwnerReport();
  const auto* const grid = scope_.group ? scope_.group->Parent()
                           : report     ? report->RunningDetailGrid()
                                        : nullptr;
  if (grid) summaries_ = grid->Late;
}

SummaryValue LateCollector::AddSummary(const SummaryItem& item) {
  return summaries_ ? summaries_->Find(item, scope_) : SummaryValue{nullptr, item.Result};
}

// Only the run of a group can supply a parameter's field. Elsewhere, or before the run is
// prepared, the answer is null.
CZRField* LateCollector::AddParameter(CZRParameter& parameter) {
  const auto* const run = scope_.group ? scope_.group->Run() : nullptr;
  return run ? run->FindParameter(parameter) : nullptr;
}

}  // namespace ZRDefine
