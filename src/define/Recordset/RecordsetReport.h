// What recordsets and fields ask of their report, which derives from this.
#pragma once

#include <string_view>

namespace ZRDefine {

class CZRField;
class CZRRecordset;

class RecordsetReport {
 public:
  // Events, with their scripts. Without the host only the script of FetchRecord runs.
  virtual void RaiseFetchRecord(CZRRecordset& recordset, bool askHost) = 0;
  virtual void RaiseBeforePostRecord(CZRRecordset& recordset) = 0;
  virtual void RaiseBeforeSort(std::u16string_view sortFields, CZRRecordset& recordset) = 0;
  virtual void RaiseFieldGetDisplayText(CZRField& field) = 0;

  // Of the report, its main recordset, or the reports around it.
  virtual std::u16string_view EffectiveConnectionString() const = 0;
  // Appends what the recordset's query finds at its data source.
  virtual void QueryRecords(CZRRecordset& recordset) = 0;

 protected:
  ~RecordsetReport() = default;
};

}  // namespace ZRDefine
