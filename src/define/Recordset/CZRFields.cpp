/*
 * Keeps the ordered fields of one recordset and finds them by name. Methods that change the list
 * first pass RequireDefinable and then leave the work to the base collection. IndexNames remembers
 * positions, which ItemByName tries before it walks the fields.
 */
#include "define/Recordset/CZRFields.h"

#include "define/Recordset/CZRRecordset.h"
#include "shells/IZRFields.h"

namespace ZRDefine {

platform::ComPtr<CZRFields> CZRFields::Create(CZRRecordset* recordset) {
  return platform::MakeObject<CZRFields>(recordset);
}

CZRFields::CZRFields(CZRRecordset* recordset) : recordset_(recordset) {}

// The store holds plain pointers to the fields in their order, so a change would leave it with the
// wrong columns.
void CZRFields::RequireDefinable() const {
  if (recordset_ && recordset_->Store()) throw platform::HResultError{E_FAIL};
}

CZRField* CZRFields::Add() {
  RequireDefinable();
  Append(CZRField::Create(recordset_.get()));
  return ItemAt(Count());
}

void CZRFields::Remove(const VARIANT& index) {
  RequireDefinable();
  Collection::Remove(index);
}

void CZRFields::RemoveAll() {
  RequireDefinable();
  Collection::RemoveAll();
}

void CZRFields::ChangeItemOrder(const VARIANT& index, std::int32_t newPosition) {
  RequireDefinable();
  Collection::ChangeItemOrder(index, newPosition);
}

// A field may have been renamed or moved since it was indexed.
CZRField* CZRFields::ItemByName(std::u16string_view name) const {
  const auto indexed = indexedPositions_.find(name);
  auto* const field = indexed == indexedPositions_.end() ? nullptr : ItemAt(indexed->second);
  return field && platform::SameName(field->Name, name) ? field : Collection::ItemByName(name);
}

// Positions count from 1, and of equal names the first wins: City, an unnamed field and City give
// City 1.
void CZRFields::IndexNames() {
  indexedPositions_.clear();
  std::int32_t position = 0;
  for (const auto& field : *this) {
    ++position;
    if (!field->Name.empty()) indexedPositions_.emplace(field->Name.str(), position);
  }
}

}  // namespace ZRDefine
