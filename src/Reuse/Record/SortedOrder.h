#pragma once

#include "Reuse/Record/CRecordStore.h"

namespace ZRReuse {

// Answers the given records of the store in sorted order. Each record is read once, to make a key
// of bytes, and only these keys are compared. The store is left showing any of the records.
CRecordStore::Order SortedOrder(CRecordStore& store, CRecordStore::Order order,
                                std::span<const SortKey> keys);

}  // namespace ZRReuse
