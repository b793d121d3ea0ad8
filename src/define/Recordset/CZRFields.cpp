#include "define/Recordset/CZRFields.h"

#include "define/Recordset/CZRRecordset.h"
#include "shells/IZRFields.h"

namespace ZRDefine {

platform::ComPtr<CZRFields> CZRFields::Create(CZRRecordset* recordset) {
  return platform::MakeObject<CZRFields>(recordset);
}

CZRFields::CZRFields(CZRRecordset* recordset) : recordset_(recordset) {}

void CZRFields::RequireDefinable() const {
  if (recordset_ && recordset_->Store()) throw platform::HResultError{E_FAIL};
}

CZRField* CZRFields::Add() {
  RequireDefinable();
  Append(CZRField::Create(recordset_.get()));
  return ItemAt(Count());
}

}  // namespace ZRDefine
