// Takes the records of a data text into one recordset.
#pragma once

#include "Reuse/ZRDataSource/TextDataAdaptor.h"
#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

// The calls have to come in order: PrepareTable, then for each record AppendRecord, the setters,
// and PostRecord or CancelRecord. A field refuses a value while no record is open. Parameters and
// progress are passed over.
class CzrTextDataLoadAdaptor : public ZRReuse::IzrTextDataAdaptorBase {
 public:
  explicit CzrTextDataLoadAdaptor(CZRRecordset& recordset) : recordset_(recordset) {}

  void PrepareTable() override;
  void PrepareTables(ZRReuse::TextTables) override { PrepareTable(); }
  void BeginTable(std::u16string_view) override {}
  void AppendRecord() override { recordset_.Append(); }
  void SetFieldValue(std::u16string_view name, std::u16string_view value) override;
  void SetFieldValueAt(std::size_t position, std::u16string_view value) override;
  // Post may raise the event of the recordset, so a handler can still drop a loaded record.
  void PostRecord() override { recordset_.Post(); }
  void CancelRecord() override { recordset_.Cancel(); }
  void EmptyRecordset() override { recordset_.Empty(); }
  void SetParameterValue(std::u16string_view, std::u16string_view) override {}

  bool HasRecordset() const override { return true; }
  bool AcceptsParameters() const override { return false; }
  void ReadBatchTotal(const platform::HttpResponse&) override {}
  void ShowProgressText(std::uint32_t) override {}
  void EndProgress() override {}

 private:
  CZRRecordset& recordset_;
  // The keys are views of the fields' names, so they hold only until a field is renamed or
  // removed.
  std::map<std::u16string_view, CZRField*, platform::NameLess> columns_;
};

}  // namespace ZRDefine
