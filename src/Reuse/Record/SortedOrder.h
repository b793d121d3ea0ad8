#pragma once

#include "Reuse/Record/CRecordStore.h"

namespace ZRReuse {

// These records of the store, sorted. Each record is read once, for a key of bytes by which all
// comparing is done.
CRecordStore::Order SortedOrder(CRecordStore& store, CRecordStore::Order order,
                                std::span<const SortKey> keys);

}  // namespace ZRReuse
