/*
 * Keeps records one after another in a single block of memory and moves a cursor over them. A
 * record is the offset of its first byte; there stands a bitmap of nulls, then the values in the
 * order of the fields. Append and Overwrite take the values from the fields through Write, and
 * ValueBytes finds them again in the current record. Sorting and filtering rearrange lists of
 * offsets and leave the bytes alone. The cursor indexes the active list and may stand just before
 * or after it, while current_ remains the record that is read.
 */
#include "Reuse/Record/CRecordStore.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Record/SortedOrder.h"
#include "platform/memory/large_pages.h"
#include "user_texts.h"

namespace ZRReuse {
namespace {

constexpr std::size_t kFirstCapacity = 51200;

// Writes the size before a value of varying size, and answers how many bytes that took. A size is
// one byte, or 0xFF and two bytes, or 0xFF 0xFFFF and four.
std::size_t PutSize(std::byte* at, std::size_t size) {
  // 254 takes one byte. 255 takes three, because a first byte of 0xFF announces a longer form.
  if (size < 0xFF) {
    *at = static_cast<std::byte>(size);
    return 1;
  }
  // 65535 is itself the mark of the longest form, so sizes from there on take seven bytes.
  const auto low = static_cast<std::uint16_t>(std::min<std::size_t>(size, 0xFFFF));
  const auto full = static_cast<std::uint32_t>(size);
  *at = std::byte{0xFF};
  std::memcpy(at + 1, &low, 2);
  if (low < 0xFFFF) return 3;
  std::memcpy(at + 3, &full, 4);
  return 7;
}

// Answers the value behind a size that PutSize has written.
std::span<const std::byte> SizedBytes(const std::byte* at) {
  if (*at != std::byte{0xFF}) return {at + 1, static_cast<std::size_t>(*at)};
  std::uint16_t low;
  std::memcpy(&low, at + 1, 2);
  if (low < 0xFFFF) return {at + 3, low};
  std::uint32_t full;
  std::memcpy(&full, at + 3, 4);
  return {at + 7, full};
}

// Field 0 has the highest bit of the first byte; field 9 has 0x40 in the second.
std::byte NullBit(std::size_t field) { return std::byte{0x80} >> (field % 8); }

}  // namespace

// The bitmap is rounded up to whole bytes, so nine fields take two. The fields are borrowed and
// must outlive the store, whose destructor detaches them.
CRecordStore::CRecordStore(std::vector<RecordField*> fields, bool editable)
    : fields_(std::move(fields)), editable_(editable), bitmapSize_((fields_.size() + 7) / 8) {
  for (RecordField* field : fields_) {
    field->index_ = sizes_.size();
    sizes_.push_back(field->Helper().RawSize());
    field->store_ = this;
    field->Clear();
  }
  starts_.reserve(fields_.size());
}

CRecordStore::~CRecordStore() {
  for (RecordField* field : fields_) {
    field->store_ = nullptr;
    field->Clear();
  }
}

void CRecordStore::ClearFields() {
  for (RecordField* field : fields_) field->Clear();
}

void CRecordStore::Append() {
  const auto record = static_cast<Record>(end_);
  // Write may throw for lack of memory. It runs first, so that the lists and end_ then still
  // describe the old records.
  const auto end = Write(end_);
  order_.push_back(record);
  // The new record joins the filtered list unchecked, so that Last can reach it.
  if (filter_) filter_->push_back(record);
  end_ = end;
  Last();
}

void CRecordStore::Overwrite() {
  if (current_ == kNoRecord) return;
  // Every field must have read its value before the bytes are written over.
  for (RecordField* field : fields_) field->Helper();
  Write(current_);
  LoadRecord(current_);
}

void CRecordStore::Clear() {
  block_.reset();
  capacity_ = end_ = 0;
  order_ = {};
  filter_.reset();
  cursor_ = kNotPositioned;
  current_ = kNoRecord;
  ++moves_;
}

// Works with offsets and asks for the block anew at each use, because EnsureSpace may replace it.
// Answers the offset behind the record.
std::size_t CRecordStore::Write(std::size_t start) {
  EnsureSpace(start, bitmapSize_);
  std::fill_n(block_.get() + start, bitmapSize_, std::byte{0});
  std::size_t at = start + bitmapSize_;
  for (std::size_t i = 0; i < fields_.size(); ++i) {
    const std::size_t fixedSize = sizes_[i];
    if (fields_[i]->IsNull()) {
      block_.get()[start + i / 8] |= NullBit(i);
      // In an editable store a null still takes the room of a fixed size, so that Overwrite can
      // later put a value there without moving the fields behind it. Otherwise a null takes just
      // its bit.
      if (!editable_) continue;
      EnsureSpace(at, fixedSize);
      std::fill_n(block_.get() + at, fixedSize, std::byte{0});
      at += fixedSize;
      continue;
    }
    const auto bytes = fields_[i]->Helper().GetRawData();
    // The 8 extra bytes leave room for the size in front, which takes 7 at most.
    EnsureSpace(at, std::max(fixedSize, bytes.size()) + 8);
    if (!fixedSize) at += PutSize(block_.get() + at, bytes.size());
    // A value of fixed size is cut or filled up with zeros: 5 bytes in a field of 8 get 3 zeros.
    const auto kept = fixedSize ? std::min(fixedSize, bytes.size()) : bytes.size();
    std::copy_n(bytes.data(), kept, block_.get() + at);
    if (fixedSize) std::fill_n(block_.get() + at + kept, fixedSize - kept, std::byte{0});
    at += std::max(fixedSize, kept);
  }
  return at;
}

// Large steps cost nothing, for memory is only taken where records are written. The block is not
// reallocated, because that would copy it before it can ask for large pages.
void CRecordStore::EnsureSpace(std::size_t end, std::size_t size) {
  if (end + size <= capacity_) return;
  // Growth at least quadruples the capacity, so 51200 becomes 204800, unless the limit intervenes.
  // The limit is kNoRecord, so that no record can have that offset.
  const auto step = std::max(2 * size, 3 * capacity_);
  const auto capacity =
      block_ ? std::min<std::size_t>(capacity_ + step, kNoRecord) : kFirstCapacity;
  platform::TaskMemory grown;
  if (end + size <= capacity) grown.reset(static_cast<std::byte*>(CoTaskMemAlloc(capacity)));
  if (!grown) throw CZRException(TextId::NoMemoryForRecords);
  platform::PreferLargePages(grown.get(), capacity);
  // The whole old capacity is copied, not just the part up to end_, because a record that is half
  // written lies behind end_.
  std::copy_n(block_.get(), capacity_, grown.get());
  block_ = std::move(grown);
  capacity_ = capacity;
}

bool CRecordStore::IsNullAt(Record record, std::size_t field) const {
  return (block_.get()[record + field / 8] & NullBit(field)) != std::byte{0};
}

// Finds starts one field after another and keeps them in starts_ until the next LoadRecord. The
// steps must mirror Write. If a record at 100 has a bitmap of one byte and an 8-byte field 0, then
// field 1 starts at 109, or at 101 if field 0 is null and the store isn't editable. The span
// points into the block, so it ends when the block grows.
std::optional<std::span<const std::byte>> CRecordStore::ValueBytes(std::size_t field) {
  if (current_ == kNoRecord || IsNullAt(current_, field)) return std::nullopt;
  if (starts_.empty()) starts_.push_back(current_ + bitmapSize_);
  const std::byte* const block = block_.get();
  while (starts_.size() <= field) {
    const auto last = starts_.size() - 1;
    std::size_t next = starts_.back();
    if (IsNullAt(current_, last)) {
      if (editable_) next += sizes_[last];
    } else if (sizes_[last]) {
      next += sizes_[last];
    } else {
      const auto bytes = SizedBytes(block + next);
      next = bytes.data() + bytes.size() - block;
    }
    starts_.push_back(next);
  }
  const std::byte* const at = block + starts_[field];
  return sizes_[field] ? std::span(at, sizes_[field]) : SizedBytes(at);
}

void CRecordStore::LoadRecord(Record record) {
  current_ = record;
  starts_.clear();
  ++moves_;
}

void CRecordStore::LoadCurrent() {
  // The clamp keeps the first or last record loaded when the cursor stands outside the list.
  if (Count() > 0) LoadRecord(ActiveOrder()[std::clamp(cursor_, 0, Count() - 1)]);
}

std::int32_t CRecordStore::Position() {
  if (Count() == 0) return -1;
  if (cursor_ == kNotPositioned) First();
  return std::clamp(cursor_, 0, Count() - 1);
}

void CRecordStore::First() { MoveTo(0); }

void CRecordStore::Last() { MoveTo(Count() - 1); }

void CRecordStore::Next() {
  if (cursor_ == kNotPositioned) return First();
  // At the end the cursor goes to Count() and the last record stays loaded. Before the first
  // record the cursor counts as 0, since that record is the one loaded, so Next goes to 1.
  cursor_ = std::min(std::max(cursor_, 0) + 1, Count());
  if (cursor_ < Count()) LoadCurrent();
}

void CRecordStore::Prior() {
  if (cursor_ == kNotPositioned) return First();
  // This mirrors Next: with three records, a cursor of 3 counts as 2 and goes to 1.
  cursor_ = std::max(std::min(cursor_, Count() - 1) - 1, -1);
  if (cursor_ >= 0) LoadCurrent();
}

void CRecordStore::MoveBy(std::int32_t delta) {
  if (delta == 0) return;
  // The sum is made in 64 bits, so a huge delta can't overflow before it is clamped.
  const std::int64_t from = std::max(cursor_, -1);
  MoveTo(static_cast<std::int32_t>(std::clamp<std::int64_t>(from + delta, -1, Count())));
}

void CRecordStore::MoveTo(std::int32_t position) {
  cursor_ = std::clamp(position, -1, Count());
  LoadCurrent();
}

void CRecordStore::ReturnTo(std::int32_t cursor) {
  // MoveTo would clamp kNotPositioned to a real position, so that state is put back directly.
  if (cursor != kNotPositioned) return MoveTo(cursor);
  cursor_ = cursor;
  LoadCurrent();
}

// With a filter set, only the filtered list is replaced, and the order of all records stays.
void CRecordStore::ReplaceOrder(Order order) {
  (filter_ ? *filter_ : order_) = std::move(order);
  cursor_ = kNotPositioned;
}

void CRecordStore::SetFilter(std::optional<Order> filter) {
  filter_ = std::move(filter);
  cursor_ = kNotPositioned;
  // With no record left, the old one must not stay readable. ValueBytes then answers nothing for
  // every field.
  if (Count() == 0) LoadRecord(kNoRecord);
}

void CRecordStore::Sort(std::span<const SortKey> keys) {
  const Record shown = current_;
  ReplaceOrder(SortedOrder(*this, ActiveOrder(), keys));
  // The record shown before stays loaded, but the cursor is unset, so the next call of Next goes
  // to the first record of the new order.
  if (shown != kNoRecord) LoadRecord(shown);
}

}  // namespace ZRReuse
