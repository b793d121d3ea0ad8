/*
 * Keeps a field's value in step with the record that its store shows. Refresh compares move
 * numbers and loads the bytes only after a move, so reading and putting both pass through it
 * first. Clear marks the move as seen without loading anything.
 */
#include "Reuse/Record/RecordField.h"

#include "Reuse/Record/CBinaryFieldHelper.h"
#include "Reuse/Record/CRecordStore.h"
#include "platform/com/object.h"

namespace ZRReuse {

RecordField::RecordField() : helper_(CreateFieldHelper(zrftString, *this)) {}

void RecordField::SetFieldType(ZRFieldType type) {
  if (type == FieldType()) return;
  Length = 0;
  helper_ = CreateFieldHelper(type, *this);
  Clear();
}

void RecordField::Refresh() {
  if (!store_ || seenMove_ == store_->Moves()) return;
  seenMove_ = store_->Moves();
  const auto bytes = store_->ValueBytes(index_);
  isNull_ = !bytes;
  if (bytes) helper_->LoadRawData(*bytes);
}

void RecordField::Clear() {
  // Without this the next Refresh would load the stored value over the null.
  if (store_) seenMove_ = store_->Moves();
  isNull_ = true;
}

void RecordField::PutBytes(std::span<const std::byte> bytes) {
  const auto binary = dynamic_cast<CBinaryFieldHelper*>(&Writable());
  if (!binary) throw platform::HResultError{E_FAIL};
  binary->Assign(bytes);
  isNull_ = bytes.empty();
}

void RecordField::PutValueOf(RecordField& other) {
  // Clear marks the current move as seen, so that a later read keeps the copied value.
  Clear();
  isNull_ = other.IsNull();
  if (!isNull_) helper_->LoadRawData(other.helper_->GetRawData());
}

void RecordField::Take(Taken taken) {
  // Taken::Nothing leaves the null state as it was.
  if (taken != Taken::Nothing) isNull_ = taken == Taken::Null;
}

void RecordField::SaveValue() {
  savedIsNull_ = IsNull();
  if (!savedIsNull_) helper_->SaveValue();
}

void RecordField::RestoreValue() {
  Clear();
  isNull_ = savedIsNull_;
  if (!isNull_) helper_->RestoreValue();
}

bool RecordField::IsChangedFromSaved() {
  // The helpers' values are compared only when neither side is null, because they mean nothing
  // otherwise.
  return IsNull() != savedIsNull_ || (!isNull_ && helper_->IsChanged());
}

}  // namespace ZRReuse
