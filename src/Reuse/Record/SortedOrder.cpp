/*
 * Sorts records by turning their key fields into bytes whose plain order is the wanted one. One
 * pass loads each record, appends its keys to a shared buffer and notes where they lie; the sort
 * then touches only the entries and that buffer. Entries hold offsets, not pointers, because the
 * buffer may move as it grows.
 */
#include "Reuse/Record/SortedOrder.h"

#include <algorithm>
#include <cstring>
#include <string>

#include "platform/memory/large_pages.h"

namespace ZRReuse {
namespace {

constexpr std::size_t kSampledKeys = 1000, kMostReservedPerKey = 100;

struct Entry {
  std::uint64_t prefix;  // The key's first bytes, read as a number, decide most comparisons.
  std::size_t start;     // The key begins here in the text of all keys.
  CRecordStore::Record record;
  std::uint32_t size;
};

// The 1 before each unit and the 0 at the end put a shorter text first: "a" gives 01 00 61 00 and
// "ab" gives 01 00 61 01 00 62 00.
void AppendCodeUnits(std::string& keys, CBaseFieldHelper::Bytes text) {
  for (std::size_t i = 0; i < text.size(); i += sizeof(char16_t)) {
    char16_t unit;
    std::memcpy(&unit, &text[i], sizeof unit);
    keys.append({'\1', static_cast<char>(unit >> 8), static_cast<char>(unit)});
  }
  keys += '\0';
}

void AppendKey(std::string& keys, const SortKey& key) {
  const auto start = keys.size();
  // Null fields come first when the key ascends, and last when it descends.
  keys += key.field->IsNull() ? '\0' : '\1';
  if (!key.field->IsNull()) {
    const auto& value = key.field->Helper();
    value.AppendSortKey(keys, key.caseSensitive);
    if (key.separatesSpellings && value.Type() == zrftString) {
      AppendCodeUnits(keys, value.GetRawData());
    }
  }
  if (key.ascending) return;
  // Inverting the bytes reverses their order. It begins at this key's start, so the keys before it
  // keep their own direction.
  for (auto i = start; i < keys.size(); ++i) keys[i] = static_cast<char>(~keys[i]);
}

std::uint64_t PrefixOf(const char* key, std::size_t size) {
  std::uint64_t prefix = 0;
  std::memcpy(&prefix, key, std::min(size, sizeof prefix));
  // The swap makes the first byte the most significant on a little-endian machine, so that numbers
  // compare as memcmp would. The bytes 01 61 become 0x0161000000000000.
  return __builtin_bswap64(prefix);
}

}  // namespace

CRecordStore::Order SortedOrder(CRecordStore& store, CRecordStore::Order order,
                                std::span<const SortKey> keys) {
  if (keys.empty()) return order;

  std::string bytes;
  std::vector<Entry> entries;
  platform::ReserveLargePages(entries, order.size());
  for (const auto record : order) {
    // The first keys tell about how much room all of them will need.
    if (entries.size() == kSampledKeys) {
      // If 1000 keys took 30,000 bytes, 34 are reserved for each record. The limit keeps a few
      // long texts from reserving too much.
      platform::ReserveLargePages(
          bytes, std::min(bytes.size() / kSampledKeys + 4, kMostReservedPerKey) * order.size());
    }
    store.LoadRecord(record);
    const auto start = bytes.size();
    for (const SortKey& key : keys) AppendKey(bytes, key);
    const auto size = bytes.size() - start;
    entries.push_back(
        {PrefixOf(&bytes[start], size), start, record, static_cast<std::uint32_t>(size)});
  }

  const bool ascending = keys.back().ascending;
  std::sort(entries.begin(), entries.end(), [&](const Entry& a, const Entry& b) {
    if (a.prefix != b.prefix) return a.prefix < b.prefix;
    const int difference = std::memcmp(&bytes[a.start], &bytes[b.start], std::min(a.size, b.size));
    if (difference) return difference < 0;
    // Offsets grow in stored order, so they settle ties that std::sort would leave in any order.
    return ascending ? a.record < b.record : a.record > b.record;
  });
  std::ranges::transform(entries, order.begin(), &Entry::record);
  return order;
}

}  // namespace ZRReuse
