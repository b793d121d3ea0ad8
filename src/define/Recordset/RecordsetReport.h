// What recordsets ask of their report's data source; the report derives from this.
#pragma once

#include <string_view>

namespace ZRDefine {

class CZRRecordset;

class RecordsetReport {
 public:
  // Of the report, its main recordset, or the reports around it.
  virtual std::u16string_view EffectiveConnectionString() const = 0;
  // Appends what the recordset's query finds at its data source.
  virtual void QueryRecords(CZRRecordset& recordset) = 0;

 protected:
  ~RecordsetReport() = default;
};

}  // namespace ZRDefine
