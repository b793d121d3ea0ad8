/*
 * Keeps its own list of a recordset's records, which can be numbered, reordered and thinned out.
 * Numbers start at 0 and are stored in a member of each entry that the caller chooses; OrderBy
 * then sorts by such a member. Numbering loads records, so it changes the store's current record.
 */
#include "define/CrossTab/CrossSource.h"

#include <algorithm>
#include <numeric>
#include <unordered_map>

#include "Reuse/Record/SortedOrder.h"

namespace ZRDefine {

namespace {

using ZRReuse::CRecordStore;

// Counts the runs of equal values among the records that it is shown one after the other.
class RunCounter {
 public:
  explicit RunCounter(CrossSource::Fields fields) : fields_(fields) {}

  // The values A, A, B, A get the numbers 0, 0, 1, 2. The first record starts a run whatever was
  // saved before. The saved values live in the fields themselves, so two counters over the same
  // fields must not take turns.
  std::uint32_t NumberOfCurrentRecord() {
    const auto isChanged = [](const auto& field) { return field->IsChangedFromSaved(); };
    if (count_ == 0 || std::ranges::any_of(fields_, isChanged)) {
      for (const auto& field : fields_) field->SaveValue();
      ++count_;
    }
    return count_ - 1;
  }
  std::uint32_t Count() const { return count_; }

 private:
  CrossSource::Fields fields_;
  std::uint32_t count_ = 0;
};

// The size in front keeps "ab", "c" apart from "a", "bc". A null gets a size that differs from the
// 0 of an empty value.
void AppendValueBytes(std::string& bytes, CRecordStore& store, std::size_t field) {
  const auto value = store.ValueBytes(field);
  const auto size = value ? static_cast<std::uint32_t>(value->size()) : UINT32_MAX;
  bytes.append(reinterpret_cast<const char*>(&size), sizeof size);
  if (value) bytes.append(reinterpret_cast<const char*>(value->data()), size);
}

}  // namespace

CrossSource::CrossSource(CZRRecordset& recordset) : recordset_(recordset) {
  const auto* const store = recordset.Store();
  if (!store) return;
  end_ = store->NextRecord();
  Records.reserve(store->ActiveOrder().size());
  for (const auto record : store->ActiveOrder()) Records.push_back({record});
}

// Fails if the store is gone or its next record has moved since the list was made, as the list
// would no longer match it.
CRecordStore& CrossSource::Store() const {
  auto* const store = recordset_.Store();
  if (!store || store->NextRecord() != end_) throw platform::HResultError{E_FAIL};
  return *store;
}

// Only one example of each distinct value is sorted, not all records. The values 5, 0, -0, 5 are
// first numbered 0, 1, 2, 0; sorting the examples gives 0 and -0 the rank 0 and 5 the rank 1, so
// the records end with 1, 0, 0, 1 and the count is 2.
std::uint32_t CrossSource::NumberValues(Fields fields, PlacedRecord::Number number) {
  if (Records.empty()) return 0;
  CRecordStore& store = Store();
  std::vector<std::size_t> positions;
  std::vector<ZRReuse::SortKey> sortKeys;
  for (const auto& field : fields) {
    positions.push_back(recordset_.Fields->PositionOf(field.get()) - 1);
    sortKeys.push_back({.field = field.get(), .separatesSpellings = true});
  }

  // The values are numbered as they are met, and one record of each is kept as its example.
  std::unordered_map<std::string, std::uint32_t> numbers;
  std::string bytes;
  const auto numberOf = [&](CRecordStore::Record record) {
    store.LoadRecord(record);
    bytes.clear();
    for (const auto position : positions) AppendValueBytes(bytes, store, position);
    return numbers.try_emplace(bytes, static_cast<std::uint32_t>(numbers.size())).first->second;
  };
  CRecordStore::Order examples;
  for (auto& placed : Records) {
    placed.*number = numberOf(placed.record);
    // Numbers are given without gaps, so one that equals the size is new, and each example stands
    // at the index of its number.
    if (placed.*number == examples.size()) examples.push_back(placed.record);
  }

  // Values with other bytes may still be equal, as 0 and -0 are.
  std::vector<std::uint32_t> ranks(examples.size());
  RunCounter runs(fields);
  for (const auto record : ZRReuse::SortedOrder(store, std::move(examples), sortKeys)) {
    // This also loads the record, which the run counter needs for its comparison.
    const auto met = numberOf(record);
    ranks[met] = runs.NumberOfCurrentRecord();
  }
  for (auto& placed : Records) placed.*number = ranks[placed.*number];
  return runs.Count();
}

// The result depends on the present order of the list. Skipped records keep their old number and
// don't interrupt a run.
std::uint32_t CrossSource::NumberRuns(Fields fields, PlacedRecord::Number number,
                                      RecordRange skipped) {
  RunCounter runs(fields);
  for (auto& placed : Records) {
    if (skipped.Contains(placed.record)) continue;
    Load(placed);
    placed.*number = runs.NumberOfCurrentRecord();
  }
  return runs.Count();
}

// A counting sort, which needs every number to be below count. Records with equal numbers keep
// their order in both directions, so an earlier ordering survives within them.
void CrossSource::OrderBy(PlacedRecord::Number number, std::uint32_t count, bool ascending) {
  const auto placeOf = [&](const PlacedRecord& placed) {
    return ascending ? placed.*number : count - 1 - placed.*number;
  };
  std::vector<std::uint32_t> next(count);
  for (const auto& placed : Records) ++next[placeOf(placed)];
  // Turns the counts into the first place of each number. Numbers 1, 0, 1 give counts 1 and 2,
  // then starts 0 and 1, and the records go to places 1, 0 and 2.
  std::exclusive_scan(next.begin(), next.end(), next.begin(), 0U);
  std::vector<PlacedRecord> ordered(Records.size(), {0});
  for (const auto& placed : Records) ordered[next[placeOf(placed)]++] = placed;
  Records = std::move(ordered);
}

void CrossSource::OrderAsStored() {
  if (std::ranges::is_sorted(Records, {}, &PlacedRecord::record)) return;
  std::ranges::sort(Records, {}, &PlacedRecord::record);
}

void CrossSource::Drop(RecordRange range) {
  std::erase_if(Records, [&](const PlacedRecord& placed) { return range.Contains(placed.record); });
}

}  // namespace ZRDefine
