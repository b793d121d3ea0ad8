// A field of the current record, which has a value or is null.
//
// When the store moves to another record it only notes which one. A field reads its value from
// there when it is first asked. A value that is put stays until the store moves again.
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
  // A change of type leaves the field null.
  void SetFieldType(ZRFieldType type);
  void FormatChanged() { helper_->FormatChanged(); }
  // While a store holds its records, a field keeps its type and length.
  bool InUse() const { return store_ != nullptr; }

  bool IsNull() { return Refresh(), isNull_; }
  // The helper's value means nothing while the field is null.
  const CBaseFieldHelper& Helper() { return Refresh(), *helper_; }

  void Clear();
  void PutVariant(const VARIANT& value) { Take(Writable().SetVariant(value)); }
  void PutBoolean(bool value) { Take(Writable().SetBoolean(value)); }
  void PutCurrency(CY value) { Take(Writable().SetCurrency(value)); }
  void PutDateTime(DATE value) { Take(Writable().SetDateTime(value)); }
  void PutInteger(std::int64_t value) { Take(Writable().SetInteger(value)); }
  void PutFloat(double value) { Take(Writable().SetFloat(value)); }
  void PutString(std::u16string_view value) { Take(Writable().SetString(value)); }
  // Only a binary field takes bytes. It becomes null when there are none.
  void PutBytes(std::span<const std::byte> bytes);
  void PutValueOf(RecordField& other);  // The other field must have the same type.

  // A field can put one copy of its value aside, or note that it is null. Groups find their breaks
  // by this copy, and an append within another keeps the outer record in it.
  void SaveValue();
  void RestoreValue();
  bool IsChangedFromSaved();

 private:
  friend CRecordStore;

  void Refresh();
  CBaseFieldHelper& Writable() { return Refresh(), *helper_; }
  void Take(Taken taken);

  std::unique_ptr<CBaseFieldHelper> helper_;
  CRecordStore* store_ = nullptr;  // It holds this field's records.
  std::size_t index_ = 0;          // The field has this position in the store's records.
  std::uint64_t seenMove_ = 0;     // The value is that of the store's move with this number.
  bool isNull_ = true;
  bool savedIsNull_ = true;
};

}  // namespace ZRReuse
