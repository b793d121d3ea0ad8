// Takes what a data text holds into a report, or into one recordset. It lives for one text.
#pragma once

#include <map>

#include "Reuse/ZRDataSource/TextDataAdaptor.h"
#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class CzrTextDataLoadAdaptor : public ZRReuse::IzrTextDataAdaptorBase {
 public:
  // Records go into the recordset unless the text has tables for several parts of the report.
  // Either may be missing.
  CzrTextDataLoadAdaptor(CZRReport* report, CZRRecordset* recordset)
      : report_(report), recordset_(recordset) {}

  void PrepareTable() override;
  void PrepareTables(ZRReuse::TextTables tables) override;
  void BeginTable(std::u16string_view name) override;
  void AppendRecord() override;
  void SetFieldValue(std::u16string_view name, std::u16string_view value) override;
  void SetFieldValueAt(std::size_t position, std::u16string_view value) override;
  void PostRecord() override;
  void CancelRecord() override;
  void EmptyRecordset() override;
  void SetParameterValue(std::u16string_view name, std::u16string_view value) override;

  bool HasRecordset() const override { return recordset_; }
  bool AcceptsParameters() const override;
  void ReadBatchTotal(const platform::HttpResponse&) override {}
  void ShowProgressText(std::uint32_t id) override;
  void EndProgress() override;

 private:
  using Columns = std::map<std::u16string_view, CZRField*, platform::NameLess>;

  void FillRecords(CZRRecordset* recordset);

  CZRReport* const report_;
  CZRRecordset* const recordset_;
  bool hasSeveralTables_ = false;
  // Where the current table goes: to the records, else to the values of the report, else nowhere.
  CZRRecordset* records_ = nullptr;
  CZRReport* values_ = nullptr;
  Columns* columns_ = nullptr;
  std::map<CZRRecordset*, Columns> columnsOf_;
};

}  // namespace ZRDefine
