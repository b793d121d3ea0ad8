// The records of one recordset: one growing block of bytes, and the order in which they are walked.
//
// A record is a bitmap of its null fields followed by the values of the others. It is known by its
// offset in the block, which never changes, so sorting and filtering only rearrange offsets.
//
// The fields (RecordField.h) are the window on the current record, and read their values from the
// block when they are asked. They must outlive the store, and their types and lengths must stay as
// they are while it lives, because the layout of a record follows from them.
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
  // When this is set, texts that the locale takes as equal are ordered by their code units. Groups
  // need that, because they begin anew at every change of spelling.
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
  // Stores the fields' values over the current record. Only values of fixed size may have changed.
  void Overwrite();
  void Clear();

  // The cursor is -1 before the first record and Count() behind the last. After sorting and
  // filtering it is far below 0, and the next step in either direction leads to the first record.
  std::int32_t Count() const { return static_cast<std::int32_t>(ActiveOrder().size()); }
  std::int32_t Cursor() const { return cursor_; }
  // Answers the position of the record nearest to the cursor, or -1 without records. After sorting
  // and filtering it moves to the first one.
  std::int32_t Position();
  void First();
  void Last();
  void Next();
  void Prior();
  void MoveBy(std::int32_t delta);
  void MoveTo(std::int32_t position);
  void ReturnTo(std::int32_t cursor);  // It takes what Cursor has answered before.

  // Makes the fields show a record, and leaves the cursor where it is.
  void LoadRecord(Record record);
  // Makes the fields show the record that is nearest to the cursor.
  void LoadCurrent();
  Record CurrentRecord() const { return current_; }
  Record NextRecord() const { return static_cast<Record>(end_); }  // The next Append makes it.
  void Reload() { LoadRecord(current_); }  // Values that were put are dropped.

  // Lists the records as they are walked: those of the filter, or all when there is none.
  const Order& ActiveOrder() const { return filter_ ? *filter_ : order_; }
  void ReplaceOrder(Order order);
  // The fields are null while a filter leaves no record: they must not show one that it hides.
  void SetFilter(std::optional<Order> filter);
  bool IsFiltered() const { return filter_.has_value(); }

  // Equal records keep their stored order, reversed when the last key descends.
  void Sort(std::span<const SortKey> keys);

  // Counts how often a record was loaded, so that a field can tell when its value is stale.
  std::uint64_t Moves() const { return moves_; }
  // Answers the bytes of a field's value in the current record, or nothing when it is null.
  std::optional<std::span<const std::byte>> ValueBytes(std::size_t field);

 private:
  static constexpr std::int32_t kNotPositioned = INT32_MIN;
  static constexpr Record kNoRecord = UINT32_MAX;

  bool IsNullAt(Record record, std::size_t field) const;
  void EnsureSpace(std::size_t end, std::size_t size);
  // Writes the fields' values as a record, and answers where it ends.
  std::size_t Write(std::size_t start);

  std::vector<RecordField*> fields_;
  bool editable_;
  std::size_t bitmapSize_;
  // The values of each field take so many bytes; 0 means that their size varies.
  std::vector<std::uint32_t> sizes_;

  platform::TaskMemory block_;
  std::size_t capacity_ = 0;
  std::size_t end_ = 0;  // The last record ends here.

  Order order_;
  std::optional<Order> filter_;
  std::int32_t cursor_ = kNotPositioned;

  Record current_ = kNoRecord;
  std::uint64_t moves_ = 0;
  // The current record's values begin here. The list reaches only as far as they were asked for.
  std::vector<std::uint32_t> starts_;
};

}  // namespace ZRReuse
