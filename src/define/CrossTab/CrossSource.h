// The records of which a cross tab is made, and their places in it.
//
// Records are not sorted: the distinct values of their fields are numbered, only those are sorted,
// and the records are then ordered by counting.
#pragma once

#include <span>
#include <vector>

#include "define/CrossTab/CZRCrossTab.h"

namespace ZRDefine {

struct PlacedRecord {
  static constexpr std::uint32_t kNone = UINT32_MAX;
  using Number = std::uint32_t PlacedRecord::*;

  ZRReuse::CRecordStore::Record record;
  std::uint32_t rank = kNone;  // Records with the same horizontal values have the same one.
  std::uint32_t key = kNone;   // Without a key the record only makes its row exist.
  std::uint32_t row = kNone;
};

class CrossSource {
 public:
  using Fields = std::span<const platform::ComPtr<CZRField>>;

  explicit CrossSource(CZRRecordset& recordset);

  std::vector<PlacedRecord> Records;  // At first they are in the recordset's order.

  // Makes a record current. Fails when a handler has replaced the records meanwhile.
  void Load(const PlacedRecord& placed) const { Store().LoadRecord(placed.record); }

  // Both write a number from 0 into a member of each record, and answer how many numbers there are.
  // NumberValues gives all records with equal values the same one, in ascending order of the
  // values. NumberRuns gives it only to neighbours.
  std::uint32_t NumberValues(Fields fields, PlacedRecord::Number number);
  std::uint32_t NumberRuns(Fields fields, PlacedRecord::Number number, RecordRange skipped = {});

  // Orders the records by one of their numbers. Those with the same number keep their order.
  void OrderBy(PlacedRecord::Number number, std::uint32_t count, bool ascending);
  void OrderAsStored();
  void Drop(RecordRange range);

 private:
  ZRReuse::CRecordStore& Store() const;

  CZRRecordset& recordset_;
  ZRReuse::CRecordStore::Record end_ = 0;
};

}  // namespace ZRDefine
