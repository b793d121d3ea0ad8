/*
 * Gives each record a rank, a key and a row, then builds the columns from the keys and fills the
 * rows. Generate fixes the order of steps: ranks lead to keys, and the keys must know their first
 * and last records before the columns show them. FindRows comes after the key steps because it
 * drops and reorders the records they read, and FillGeneratedRows relies on the order it leaves.
 * The source has one current record at a time, so each step loads the record whose values it
 * needs.
 */
#include "define/CrossTab/CrossTable.h"

#include <algorithm>

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Model/Backwards.h"
#include "Reuse/Text/AppendInteger.h"
#include "define/CrossTab/CrossRows.h"
#include "define/CrossTab/Periods.h"
#include "user_texts.h"

namespace ZRDefine {

namespace {

constexpr std::uint32_t kNone = PlacedRecord::kNone;
constexpr std::size_t kMostKeys = 100'000;

void RequireRoomForKeys(std::size_t count) {
  if (count <= kMostKeys) return;
  throw ZRReuse::CZRException(TextId::TooManyCrossItems, {ZRReuse::IntegerText(kMostKeys)});
}

}  // namespace

CrossTable::CrossTable(const CrossDesign& design, const AddedItems& added,
                       CrossPeriod& currentPeriod)
    : design_(design),
      settings_(design.Settings),
      added_(added),
      currentPeriod_(currentPeriod),
      source_(*design.Grid.Recordset) {}

void CrossTable::Generate(CrossGrid& grid) {
  const auto rankCount = source_.NumberValues(design_.Roles.horizontal, &PlacedRecord::rank);
  if (settings_.HCrossPeriodType == zrptNone) {
    FindValueKeys(rankCount);
  } else {
    FindPeriodKeys(rankCount);
  }
  FindRecordsOfKeys();
  const auto rowCount = FindRows(rankCount);
  BuildColumns(grid);
  grid.Install(rowCount);
  FillGeneratedRows(grid);
}

// --- the places of the records ---------------------------------------------------------------

void CrossTable::FindValueKeys(std::uint32_t rankCount) {
  std::uint32_t count = 0;
  if (settings_.HResort) {
    const auto hasKey = [&](const PlacedRecord& placed) {
      return !added_.vertical.Contains(placed.record);
    };
    // Ranks ascend with the values, but a rank found only in vertically added records gets no key.
    // If that is rank 1 of 0 to 2, ranks 0 and 2 get keys 0 and 1, or 1 and 0 when descending.
    std::vector<std::uint32_t> keyOfRank(rankCount, kNone);
    for (const auto& placed : source_.Records) {
      if (hasKey(placed)) keyOfRank[placed.rank] = 0;
    }
    for (auto& key : keyOfRank) {
      if (key != kNone) key = count++;
    }
    for (auto& placed : source_.Records) {
      if (!hasKey(placed)) continue;
      placed.key = settings_.HSortAsc ? keyOfRank[placed.rank] : count - 1 - keyOfRank[placed.rank];
    }
  } else {
    // Here a value that returns later gets another key: A A B A makes keys 0 0 1 2.
    count = source_.NumberRuns(design_.Roles.horizontal, &PlacedRecord::key, added_.vertical);
  }
  RequireRoomForKeys(count);
  keys_.resize(count);
}

// Records without a date, or with one outside the periods, have no key.
void CrossTable::FindPeriodKeys(std::uint32_t rankCount) {
  const auto type = settings_.HCrossPeriodType;
  // A period's end is the first day of the next one, so it serves to find that.
  for (auto period = PeriodOf(type, design_.FirstDay); period && period->begin <= design_.LastDay;
       period = period->end <= design_.LastDay ? PeriodOf(type, period->end) : std::nullopt) {
    keys_.push_back({{}, {}, period});
    RequireRoomForKeys(keys_.size());
  }
  // An empty entry is a rank not looked up yet, while kNone is a finished answer. So each rank's
  // date is read once.
  std::vector<std::optional<std::uint32_t>> keyOfRank(rankCount);
  for (auto& placed : source_.Records) {
    auto& key = keyOfRank[placed.rank];
    if (!key) {
      source_.Load(placed);
      key = KeyOfDate(*design_.Roles.horizontal[0]);
    }
    placed.key = *key;
  }
}

std::uint32_t CrossTable::KeyOfDate(CZRField& date) const {
  if (date.IsNull()) return kNone;
  const DATE day = WholeDay(date.AsDateTime());
  // The ends must ascend for this search. With periods 0 to 7 and 7 to 14, day 7 finds the end 14
  // and so key 1; day 14 finds none.
  const auto found =
      std::ranges::upper_bound(keys_, day, {}, [](auto& k) { return k.period->end; });
  const bool isInPeriod = found != keys_.end() && found->period->begin <= day;
  return isInPeriod ? static_cast<std::uint32_t>(found - keys_.begin()) : kNone;
}

void CrossTable::FindRecordsOfKeys() {
  const auto isBefore = [&](const PlacedRecord& a, const PlacedRecord& b) {
    return std::pair(a.rank, a.record) < std::pair(b.rank, b.record);
  };
  for (const auto& placed : source_.Records) {
    if (placed.key == kNone) continue;
    Key& key = keys_[placed.key];
    // A period can hold several ranks. With HResort its first record has the lowest rank, then the
    // lowest record; otherwise the order of the records decides.
    if (!key.first || (settings_.HResort && isBefore(placed, *key.first))) key.first = placed;
    if (!key.last || !settings_.HResort || isBefore(*key.last, placed)) key.last = placed;
  }
  // A period without records borrows those of its neighbours.
  std::optional<PlacedRecord> neighbour;
  for (Key& key : keys_) key.last = neighbour = key.last ? key.last : neighbour;
  // The neighbour is still the last one found going forwards, so empty periods at the end get it
  // as their first record too. If only the middle one of three periods has a record, all three get
  // it as first, but the first period's last stays empty.
  for (Key& key : ZRReuse::Backwards(keys_)) {
    key.first = neighbour = key.first ? key.first : neighbour;
  }
}

// Leaves the records in the order in which they fill the rows.
std::uint32_t CrossTable::FindRows(std::uint32_t rankCount) {
  // These records have served to make keys and must not make rows.
  source_.Drop(added_.horizontal);
  if (!settings_.VResort) return source_.NumberRuns(design_.Roles.vertical, &PlacedRecord::row);
  source_.OrderAsStored();
  const auto count = source_.NumberValues(design_.Roles.vertical, &PlacedRecord::row);
  // Ordering keeps ties as they were, so the last call weighs most: by row, within it by rank,
  // then as stored.
  source_.OrderBy(&PlacedRecord::rank, rankCount, settings_.VSortAsc);
  source_.OrderBy(&PlacedRecord::row, count, settings_.VSortAsc);
  return count;
}

// --- columns ---------------------------------------------------------------------------------

void CrossTable::BuildColumns(CrossGrid& grid) {
  // Titles are copied as fixed texts, so a record must be current before the first columns are
  // added.
  if (!source_.Records.empty()) source_.Load(source_.Records.front());
  grid.Fields.AddTotals();
  grid.AddListColumns();
  if (settings_.HTotalAtFirst) grid.AddTotalColumns();
  const bool hasSubtotals = design_.Layout.Has(ColumnKind::Subtotal);
  for (std::size_t i = 0; i < keys_.size(); ++i) {
    const Key& key = keys_[i];
    if (hasSubtotals && i > 0) {
      Show(key, key.first);
      // The break is judged with the new key shown, but the subtotal needs the last record of the
      // key before it. That is why the new key is shown again below.
      if (grid.IsSubtotalBreak()) grid.AddSubtotalGroup(Show(keys_[i - 1], keys_[i - 1].last));
    }
    grid.AddKeyGroup(key.period ? i : i + 1, Show(key, key.first));
  }
  // Also without subtotals this is needed: it leaves the last key's record current for the totals.
  const auto caption = keys_.empty() ? std::u16string() : Show(keys_.back(), keys_.back().last);
  if (hasSubtotals) grid.AddSubtotalGroup(caption);
  if (!settings_.HTotalAtFirst) grid.AddTotalColumns();
}

std::u16string CrossTable::Show(const Key& key, const std::optional<PlacedRecord>& record) {
  if (record) source_.Load(*record);
  if (!key.period) return {};
  currentPeriod_ = *key.period;
  // This must follow the loading, which would bring back the record's own date, or a neighbour's
  // in an empty period.
  design_.Roles.horizontal[0]->PutDateTime(key.period->begin);
  return PeriodCaption(settings_.HCrossPeriodType, *key.period, design_.FirstDay);
}

// --- rows ------------------------------------------------------------------------------------

void CrossTable::FillGeneratedRows(const CrossGrid& grid) {
  CrossRows rows(design_, grid.Fields, grid.Counted);
  // The column totals take a pass of their own, so they are complete before the first row starts.
  if (rows.NeedsColumnTotals()) {
    for (const auto& placed : source_.Records) {
      if (placed.key == kNone) continue;
      source_.Load(placed);
      rows.AddToColumnTotals(placed.key);
    }
  }
  std::uint32_t row = kNone;
  for (const auto& placed : source_.Records) {
    // A row is finished before the next record is loaded, while its own last record is still
    // current. Rows 0 0 1 give start, add, add, finish, start, add, finish.
    if (placed.row != row && row != kNone) rows.FinishGeneratedRow();
    source_.Load(placed);
    if (std::exchange(row, placed.row) != placed.row) rows.StartGeneratedRow();
    if (placed.key != kNone) rows.AccumulateRecord(placed.key);
  }
  if (row != kNone) rows.FinishGeneratedRow();
}

}  // namespace ZRDefine
