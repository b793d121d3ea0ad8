// Two stamps of a recordset are equal only if nobody has changed it or moved in it between them.
#pragma once

#include "Reuse/Record/CRecordStore.h"

namespace ZRDefine {

class RecordsStamp {
 public:
  // A recordset that nobody uses has no store.
  explicit RecordsStamp(const ZRReuse::CRecordStore* store = nullptr)
      : store_(store), moves_(store ? store->Moves() : 0), count_(store ? store->Count() : 0) {}
  bool operator==(const RecordsStamp&) const = default;

 private:
  const ZRReuse::CRecordStore* store_;
  std::uint64_t moves_;
  std::int32_t count_;  // It tells a new store from an old one at the same address.
};

}  // namespace ZRDefine
