// The fields of a recordset, in the order in which its records hold their values. While the records
// are in use, no field can be added, removed or moved.
#pragma once

#include <map>

#include "Reuse/Model/Collection.h"
#include "define/Recordset/CZRField.h"
#include "platform/text/locale.h"

namespace ZRDefine {

class CZRFields : public ZRReuse::Collection<CZRField> {
 public:
  using Interface = IZRFields;
  static platform::ComPtr<CZRFields> Create(CZRRecordset* recordset);
  explicit CZRFields(CZRRecordset* recordset);

  CZRField* Add();
  void Remove(const VARIANT& index);
  void RemoveAll();
  void ChangeItemOrder(const VARIANT& index, std::int32_t newPosition);

  CZRField* ItemByName(std::u16string_view name) const;
  // Spares ItemByName its walk through the fields, of which a cross tab makes thousands.
  void IndexNames();

 private:
  void RequireDefinable() const;

  platform::WeakPtr<CZRRecordset> recordset_;
  std::map<std::u16string, std::int32_t, platform::NameLess> indexedPositions_;
};

}  // namespace ZRDefine
