// A field of the current record: its value, or that it has none.
//
// Moving to another record only notes the record; a field takes its value from there when it is
// asked first. A value that is put stays until the store moves.
#pragma once

#include "Reuse/Record/CBaseFieldHelper.h"

namespace ZRReuse {

class CRecordStore;

class RecordField : public FieldSettings {
 public:
  RecordField();
  RecordField(const RecordField&) = delete;
  RecordField& operator=(const RecordField&) = delete;

  ZRFieldType FieldType() const { return helper_->Type(); }
  // Another type starts without a value.
  void SetFieldType(ZRFieldType type);
  void FormatChanged() { helper_->FormatChanged(); }
  // While a store holds its records, a field keeps its type and length.
  bool InUse() const { return store_ != nullptr; }

  bool IsNull() { return Refresh(), isNull_; }
  // Meaningful unless the field is null.
  const CBaseFieldHelper& Helper() { return Refresh(), *helper_; }

  void Clear();
  void PutVariant(const VARIANT& value) { Take(Writable().SetVariant(value)); }
  void PutBoolean(bool value) { Take(Writable().SetBoolean(value)); }
  void PutCurrency(CY value) { Take(Writable().SetCurrency(value)); }
  void PutDateTime(DATE value) { Take(Writable().SetDateTime(value)); }
  void PutInteger(std::int32_t value) { Take(Writable().SetInteger(value)); }
  void PutFloat(double value) { Take(Writable().SetFloat(value)); }
  void PutString(std::u16string_view value) { Take(Writable().SetString(value)); }
  void PutBytes(std::span<const std::byte> bytes);  // only into a binary field; none are no value
  void PutValueOf(RecordField& other);              // The other field has the same type.

  // One copy of the value and of its absence, for comparing records and for putting one aside.
  void SaveValue();
  void RestoreValue();
  bool IsChangedFromSaved();
  // Nulls sort first and equal each other.
  int CompareSaved(bool caseSensitive);

 private:
  friend CRecordStore;

  void Refresh();
  CBaseFieldHelper& Writable() { return Refresh(), *helper_; }
  void Take(Taken taken);

  std::unique_ptr<CBaseFieldHelper> helper_;
  CRecordStore* store_ = nullptr;  // that holds this field's records
  std::size_t index_ = 0;          // there
  std::uint64_t seenMove_ = 0;     // of the store, which this value reflects
  bool isNull_ = true;
  bool savedIsNull_ = true;
};

// Whether two lists of fields hold the same values, pair by pair.
bool FieldListsEqual(std::span<RecordField* const> a, std::span<RecordField* const> b);

}  // namespace ZRReuse
