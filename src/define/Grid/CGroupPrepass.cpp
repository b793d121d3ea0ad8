/*
 * Walks once over the records of a detail grid and leaves the grid its row list. The constructor
 * prepares the controls, forms the levels and collects the summaries; Run then visits each record,
 * ends and begins group instances where a field has changed, and lets the tree, the groups' runs
 * and the summaries take the record in. Handlers run in between and may move or change the
 * records, so record_ holds the true position and ReturnTo goes back to it. Sorting comes last,
 * before the rows are listed.
 */
#include "define/Grid/CGroupPrepass.h"

#include <algorithm>

#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Window/CProgressIndicator.h"
#include "define/Control/CZRSummaryBox.h"
#include "define/CrossTab/PlacedCollector.h"
#include "define/Grid/LateSummaries.h"
#include "define/Report/CZRReport.h"
#include "define/Summary/SummaryRules.h"

namespace ZRDefine {

// --- before the records ----------------------------------------------------------------------

CGroupPrepass::CGroupPrepass(CZRDetailGrid& grid, CZRReport& report)
    : grid_(grid),
      report_(report),
      records_(*grid.Recordset),
      levels_(PrepareGroups()),
      tree_(levels_) {
  // This can't move into the initializer list beside PrepareGroups: it fills summaries_ and sets
  // isCollectingRows_, which are declared after tree_ and so are constructed later.
  CollectReportSummaries();
}

// Any control may want the pages of a group to be counted, which the group must know.
void CGroupPrepass::PrepareControls() {
  // A chart asks handlers for its data, and they may take away any section.
  std::vector<platform::ComPtr<CZRControl>> held;
  // The controls are all gathered before the first one is prepared, so no loop over sections or
  // groups is under way when a handler runs.
  const auto hold = [&](const CZRControls& controls) {
    held.insert(held.end(), controls.begin(), controls.end());
  };
  hold(*report_.FloatControls);
  for (const auto* const section : report_.CollectSections()) hold(*section->Controls);
  for (const auto& group : *grid_.Groups) {
    hold(*group->Header->Controls);
    hold(*group->Footer->Controls);
  }
  for (const auto* const cell : grid_.ColumnContent->ListCells()) hold(*cell->Controls);
  for (const auto* const cell : grid_.ColumnTitle->ListCells()) hold(*cell->Controls);
  for (const auto& control : held) control->PrepareIfChanged();
}

// A section without height is only there to begin a new page or column.
static bool IsPresent(const CZRGroupSection& section) {
  return section.Visible &&
         (section.Height > 0 || section.NewPage != zrnpsNone || section.NewPageColumn != zrncsNone);
}

static GroupHeaderPlace PlaceOf(const CZRGroupHeader& header) {
  // A visible header beside the rows counts even without height, so this test comes before
  // IsPresent.
  if (header.OccupyColumn && header.Visible) return GroupHeaderPlace::BesideRows;
  return IsPresent(header) ? GroupHeaderPlace::AboveRows : GroupHeaderPlace::None;
}

static CZRField* FindSortField(const CZRGroup& group, const GroupLevel& level) {
  const auto find = [&](const CZRControls& controls) {
    return dynamic_cast<CZRSummaryBox*>(controls.ItemByName(group.SortSummaryBox));
  };
  if (group.SortSummaryBox.empty()) return nullptr;
  // Only sections that appear are searched, the header first. A box in an absent section gives no
  // sort field, and the level stays unsorted.
  const bool hasHeader = level.header != GroupHeaderPlace::None;
  const auto* box = hasHeader ? find(*group.Header->Controls) : nullptr;
  if (!box && level.hasFooter) box = find(*group.Footer->Controls);
  return box ? box->GroupField() : nullptr;
}

// This runs while levels_ is being initialized, so it may use only members declared before that
// one, among them states_, which it fills in step with the levels.
std::vector<GroupLevel> CGroupPrepass::PrepareGroups() {
  grid_.Late.reset();
  PrepareControls();
  std::vector<GroupLevel> levels;
  for (const auto& group : *grid_.Groups) {
    group->PrepareRun(report_);
    // Page groups are prepared for the run too, but get no level. Level and group numbers can
    // therefore differ: if the first of three groups is a page group, levels 0 and 1 belong to
    // groups 1 and 2, counted from 0.
    if (group->PageGroup) continue;
    const auto position = group->Position();
    auto& level =
        levels.emplace_back(GroupLevel{.group = position - 1,
                                       .header = PlaceOf(*group->Header),
                                       .hasFooter = IsPresent(*group->Footer),
                                       .includesFooter = group->Header->IncludeFooter != 0});
    // Pages are counted from the header row to the footer row, so such a group needs both.
    if (report_.IsGroupPageTracked(position)) {
      if (level.header == GroupHeaderPlace::None) level.header = GroupHeaderPlace::AboveRows;
      level.hasFooter = true;
    }
    // The sort field is looked up after the page tracking above, which may have given the level a
    // header or footer to search.
    states_.push_back(
        {group, records_.ParseFieldList(group->ByFields), FindSortField(*group, level)});
  }
  return levels;
}

void CGroupPrepass::CollectReportSummaries() {
  // AddSummary hands items to this object, so it must exist before anything is collected.
  grid_.Late = std::make_shared<LateSummaries>(grid_);
  const auto collect = [&](const CZRControls& controls) {
    for (const auto& control : controls) CollectSummariesOf(*control, *this);
  };
  for (const auto* const section : report_.CollectSections()) collect(*section->Controls);
  collect(*report_.FloatControls);
  for (const auto* const cell : grid_.ColumnTitle->ListCells()) collect(*cell->Controls);
  // The cells of the content are collected last, under this flag, so that AddSummary can tell a
  // running total in a row from one elsewhere.
  const ZRReuse::ScopedValue rows(isCollectingRows_, true);
  for (const auto* const cell : grid_.ColumnContent->ListCells()) collect(*cell->Controls);
}

SummaryValue CGroupPrepass::AddSummary(const SummaryItem& item) {
  // A running total in a row is left to the late summaries and isn't accumulated here.
  if (isCollectingRows_ && IsRunningTotal(item.Function)) {
    return grid_.Late->Find(item, {.isRow = true});
  }
  summaries_.emplace_back(item);
  grid_.Late->Take(item);
  return {nullptr, item.Result};
}

// --- the records -----------------------------------------------------------------------------

void CGroupPrepass::Run() {
  const bool isEmpty = records_.RecordCount() == 0;
  if (!isEmpty) records_.MoveTo(0);
  // Without records each group has one instance for its header and footer, unless the outermost
  // header stands beside rows.
  const bool hasInstances =
      !isEmpty || levels_.empty() || levels_[0].header != GroupHeaderPlace::BesideRows;
  if (hasInstances) BeginInstances(0);
  // The count is asked anew in each turn, because handlers may change the number of records during
  // the walk.
  for (; record_ < records_.RecordCount(); ++record_) {
    ZRReuse::CProgressIndicator::TickAtRecord(record_);
    records_.MoveTo(record_);
    // The instances for record 0 have already begun before the loop.
    if (record_ > 0) BeginInstances(FirstChangedLevel());
    ProcessRecord();
  }
  if (hasInstances) EndInstances(0);

  report_.RaiseProcessEnd();
  // After the loop record_ lies past the last record, and the recordset is put back there after
  // each step that may have moved it.
  ReturnTo(record_);
  FinalizeSummaries(summaries_);
  ShowFoundRecords(summaries_, records_);
  ReturnTo(record_);
  // The instances must be in their final order before ListRows reads the tree.
  SortInstances();
  auto [rows, ranges] = tree_.ListRows(grid_.ColumnContent->Visible);
  grid_.RowList = std::move(rows);
  grid_.RangeList = std::move(ranges);
  // DiscardRows drops the late summaries, so they may be gone if a handler has caused that.
  if (grid_.Late) grid_.Late->Open();
}

// A change in an outer group also breaks the groups inside it, even if their own fields stay the
// same. Without a change the answer is the count of levels, for which BeginInstances does nothing.
std::size_t CGroupPrepass::FirstChangedLevel() {
  const auto hasChanged = [](const State& state) {
    return std::ranges::any_of(state.fields, &ZRReuse::RecordField::IsChangedFromSaved);
  };
  return std::ranges::find_if(states_, hasChanged) - states_.begin();
}

void CGroupPrepass::KeepGroupValues() {
  for (const auto& state : states_) {
    for (auto* const field : state.fields) field->SaveValue();
  }
}

void CGroupPrepass::BeginInstances(std::size_t level) {
  if (level == states_.size()) return;
  if (record_ > 0) {
    // Instances must end while their own last record is current. If level 1 of 3 breaks at record
    // 5, the recordset goes to 4, levels 2 and 1 end, it returns to 5, and levels 1 and 2 begin.
    records_.MoveTo(record_ - 1);
    EndInstances(level);
    records_.MoveTo(record_);
  }
  for (; level < states_.size(); ++level) {
    tree_.Begin(level);
    states_[level].group->Run()->Begin();
    ReturnTo(record_);
  }
  // The values are saved at the new record, after the handlers, and serve as the comparison for
  // the records that follow.
  KeepGroupValues();
}

void CGroupPrepass::EndInstances(std::size_t level) {
  // A failed fetch leaves no store.
  const auto last = records_.Store() ? records_.RecordNo() : -1;
  // The innermost level ends first. The test compares before it decrements, so the unsigned index
  // stops properly at level 0.
  for (auto i = states_.size(); i-- > level;) {
    auto& run = *states_[i].group->Run();
    if (run.IsEmpty() && record_ > 0) {  // A handler has begun the next instance at once.
      // The tree and the run must both forget the empty instance, or their instance numbers would
      // no longer match. At record 0 an empty instance is kept, since a grid without records still
      // shows its header and footer.
      tree_.Forget(i);
      run.Forget();
      continue;
    }
    run.End();
    if (auto* const field = states_[i].sortField) tree_.SetValue(i, field->AsFloat());
    ReturnTo(last);
  }
}

void CGroupPrepass::ProcessRecord() {
  const auto moves = records_.Store()->Moves();
  {
    const ZRReuse::ScopedValue raising(raisingProcessRecord_, true);
    report_.RaiseProcessRecord(records_);
  }
  // A handler may have moved in the records, or changed them.
  if (records_.IsBusy() || records_.Store()->Moves() != moves) {
    ReturnTo(record_);
    // Otherwise the next record would be compared with group values from before the handler's
    // change.
    KeepGroupValues();
  }
  // The record is added after the event, so a break forced by the handler puts this record into
  // the new instance.
  tree_.AddRecord();
  for (const auto& state : states_) state.group->Run()->AddRecord();
  // A further line of a record belongs to the rows and groups, but adds nothing to these
  // summaries.
  if (!records_.IsFurtherLine()) AccumulateSummaries(summaries_, record_);
}

// After each event the report does this itself, unless a handler has taken the grid out of it.
void CGroupPrepass::ReturnTo(std::int32_t record) {
  records_.CancelAll();
  if (records_.Store() && records_.RecordNo() != record) records_.MoveTo(record);
}

void CGroupPrepass::ForceGroupBreak(const CZRGroup& group) {
  const auto state =
      std::ranges::find(states_, &group, [](const State& s) { return s.group.get(); });
  // An instance without records is already new, so a second call for the same record does nothing.
  // The same goes for groups without a level.
  if (!raisingProcessRecord_ || state == states_.end() || state->group->Run()->IsEmpty()) return;
  // Ending and beginning instances raises events of its own. With the flag off, a handler of those
  // can't force another break from inside this one.
  const ZRReuse::ScopedValue raising(raisingProcessRecord_, false);
  BeginInstances(state - states_.begin());
}

// --- after the records -----------------------------------------------------------------------

void CGroupPrepass::SortInstances() {
  const auto isSorted = [](const State& state) { return state.sortField != nullptr; };
  // Handlers that removed records left none to put in another order.
  if (std::ranges::none_of(states_, isSorted) || records_.RecordCount() != tree_.RecordCount()) {
    return;
  }
  for (std::size_t i = 0; i < states_.size(); ++i) {
    if (isSorted(states_[i])) tree_.Sort(i, states_[i].group->SortAsc);
  }
  // The records follow the tree's order. If instance A with records 0 and 1 has the value 5, and B
  // with record 2 has 3, ascending order gives the records 2, 0, 1.
  records_.Reorder(tree_.RecordOrder());
  for (std::size_t i = 0; i < states_.size(); ++i) {
    // Levels without a sort field are reordered too, because their instances move along with the
    // outer ones.
    states_[i].group->Run()->Reorder(tree_.InstanceOrder(i));
  }
}

}  // namespace ZRDefine
