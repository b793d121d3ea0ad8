// The records of one recordset: one growing block of bytes, and their order.
//
// A record is a bitmap of its null fields followed by the fields' values, read in place. How it
// is laid out depends on the fields' types and lengths, which must stay as they are while the
// store lives. The fields show the current record (see RecordField) and must outlive the store.
//
// Records are known by their offset in the block, which never changes.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "Reuse/Record/RecordField.h"
#include "platform/com/memory.h"

namespace ZRReuse {

struct SortKey {
  RecordField* field;
  bool ascending = true;
  bool caseSensitive = true;
  // Texts that the locale takes as equal are ordered by their code units, as groups need them.
  bool separatesSpellings = false;
};

class CRecordStore {
 public:
  using Record = std::uint32_t;
  using Order = std::vector<Record>;

  // Records of an editable store keep room for fields that are null.
  CRecordStore(std::vector<RecordField*> fields, bool editable);
  ~CRecordStore();
  CRecordStore(const CRecordStore&) = delete;
  CRecordStore& operator=(const CRecordStore&) = delete;

  bool IsEditable() const { return editable_; }

  // Empties the fields for a record to be filled.
  void ClearFields();
  // Stores the fields' values as a new last record and moves there. When memory runs out a
  // CZRException says so and the records remain as they were.
  void Append();
  // Stores them over the current record. Only values of fixed size may have changed.
  void Overwrite();
  void Clear();

  // Position -1 is before the first record, Count() behind the last. After sorting and filtering
  // there is none until the next move.
  std::int32_t Count() const { return static_cast<std::int32_t>(ActiveOrder().size()); }
  std::int32_t Cursor() const { return cursor_; }
  std::int32_t Position();  // of the record on which a move would find itself; -1 when empty
  void First();
  void Last();
  void Next();
  void Prior();
  void MoveBy(std::int32_t delta);
  void MoveTo(std::int32_t position);

  // Makes a record current without moving.
  void LoadRecord(Record record);
  void LoadCurrent();  // the record at the cursor, or the nearest
  Record CurrentRecord() const { return current_; }
  Record NextRecord() const { return static_cast<Record>(end_); }  // The next Append makes it.
  void Reload() { LoadRecord(current_); }                          // drops values that were put

  // The order in which records are walked: all of them, or those of a filter.
  const Order& ActiveOrder() const { return filter_ ? *filter_ : order_; }
  void ReplaceOrder(Order order);
  void SetFilter(std::optional<Order> filter);
  bool IsFiltered() const { return filter_.has_value(); }

  // Equal records keep their stored order, reversed when the last key descends.
  void Sort(std::span<const SortKey> keys);
  Order SortIndexCopy(std::span<const SortKey> keys);

  // These leave the second record current and use the fields' kept copies.
  int CompareRecords(Record a, Record b, std::span<RecordField* const> fields);
  bool RecordsEqual(Record a, Record b, std::span<RecordField* const> fields) {
    return CompareRecords(a, b, fields) == 0;
  }
  bool RecordLess(Record a, Record b, std::span<RecordField* const> fields) {
    return CompareRecords(a, b, fields) < 0;
  }
  // Whether the record's values equal those of other fields.
  bool LoadAndMatch(Record record, std::span<RecordField* const> own,
                    std::span<RecordField* const> others);

  // --- for the fields ---
  std::uint64_t Moves() const { return moves_; }
  // The bytes of the current record's value; none when it is null.
  std::optional<std::span<const std::byte>> ValueBytes(std::size_t field);

 private:
  static constexpr std::int32_t kNotPositioned = INT32_MIN;
  static constexpr Record kNoRecord = UINT32_MAX;

  bool IsNullAt(Record record, std::size_t field) const;
  void EnsureSpace(std::size_t end, std::size_t size);
  std::size_t Write(std::size_t start);

  std::vector<RecordField*> fields_;
  bool editable_;
  std::size_t bitmapSize_;
  std::vector<std::uint32_t> sizes_;  // of the fields' values; 0 when they vary

  platform::TaskMemory block_;
  std::size_t capacity_ = 0;
  std::size_t end_ = 0;  // of the last record

  Order order_;
  std::optional<Order> filter_;
  std::int32_t cursor_ = kNotPositioned;

  Record current_ = kNoRecord;
  std::uint64_t moves_ = 0;
  std::vector<std::uint32_t> starts_;  // where the current record's values begin, as far as known
};

}  // namespace ZRReuse
