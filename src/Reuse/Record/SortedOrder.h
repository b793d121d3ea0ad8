#pragma once

#include "Reuse/Record/CRecordStore.h"

namespace ZRReuse {

// The active order of the store, sorted. Each record is read once, for a key of bytes by which
// all comparing is done.
CRecordStore::Order SortedOrder(CRecordStore& store, std::span<const SortKey> keys);

}  // namespace ZRReuse
