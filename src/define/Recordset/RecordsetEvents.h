// The events about records. A report that raises them, with their scripts, derives from this.
#pragma once

#include <string_view>

namespace ZRDefine {

class CZRField;
class CZRRecordset;

class RecordsetEvents {
 public:
  virtual void RaiseBeforePostRecord(CZRRecordset& recordset) = 0;
  virtual void RaiseBeforeSort(std::u16string_view sortFields, CZRRecordset& recordset) = 0;
  virtual void RaiseFieldGetDisplayText(CZRField& field) = 0;

 protected:
  ~RecordsetEvents() = default;
};

}  // namespace ZRDefine
