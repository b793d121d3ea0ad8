// Finds the records of a recordset that have the key values of a group, without a pass over all
// records for each group. The index is made at the first need, and again when somebody else has
// touched the records.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

// Two stamps of a recordset are equal only if nobody has changed it or moved in it between them.
class RecordsStamp {
 public:
  RecordsStamp() = default;
  explicit RecordsStamp(const CZRRecordset& records)
      : store_(records.Store()),
        moves_(store_ ? store_->Moves() : 0),
        count_(records.RecordCount()) {}
  bool operator==(const RecordsStamp&) const = default;

 private:
  const ZRReuse::CRecordStore* store_ = nullptr;
  std::uint64_t moves_ = 0;
  std::int32_t count_ = 0;  // tells a new store from an old one at the same address
};

class GroupRecordIndex {
 public:
  using Fields = std::vector<ZRReuse::RecordField*>;

  // Leaves those records to be walked whose key fields have the present values of the other fields.
  // The recordset must be in use and not busy.
  void Filter(CZRRecordset& records, const Fields& keys, const Fields& values);
  void EndFilter(CZRRecordset& records);

 private:
  void Build(CZRRecordset& records, const Fields& keys);

  Fields keys_;
  RecordsStamp stamp_;
  std::unordered_map<std::u16string, std::vector<std::int32_t>> positions_;
};

}  // namespace ZRDefine
