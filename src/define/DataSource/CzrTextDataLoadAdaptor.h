// Takes what a data text holds into a report, or into one recordset. It lives for one text.
#pragma once

#include <string>
#include <vector>

#include "Reuse/ZRDataSource/TextDataAdaptor.h"
#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class CzrTextDataLoadAdaptor : public ZRReuse::IzrTextDataAdaptorBase {
 public:
  // Records go into the recordset unless the text has tables for several parts of the report.
  // Either may be missing.
  CzrTextDataLoadAdaptor(CZRReport* report, CZRRecordset* recordset);
  ~CzrTextDataLoadAdaptor() override;

  void PrepareTable() override;
  void PrepareCSVTable() override;
  void PrepareTables(ZRReuse::TextTables tables) override;
  void BeginTable(std::u16string_view name) override;
  void AppendRecord() override;
  void SetFieldValue(std::u16string_view name, std::u16string_view value) override;
  void SetFieldValueAt(std::size_t position, std::u16string_view value) override;
  void PostRecord() override;
  void CancelRecord() override;
  void EmptyRecordset() override;
  void SetParameterValue(std::u16string_view name, std::u16string_view value) override;

  bool HasRecordset() const override { return bool(recordset_); }
  bool AcceptsParameters() const override;
  void ReadBatchTotal(const platform::HttpResponse& response) override;
  void ShowProgressText(std::uint32_t id) override;
  void EndProgress() override;

 private:
  struct Column {
    std::u16string name;
    platform::ComPtr<CZRField> field;  // null when none has the name
  };

  bool AddsBatchTo(const CZRRecordset* recordset) const;
  void FillRecords(CZRRecordset* recordset);
  CZRField* FieldOfNextValue(std::u16string_view name);

  // All are held: handlers of the records' events may take the report apart.
  const platform::ComPtr<CZRReport> report_;
  const platform::ComPtr<CZRRecordset> recordset_;
  const std::int32_t recordsBefore_;  // The recordset had so many when the text came.
  bool hasSeveralTables_ = false;
  // Where the current table goes: to the records, else to the values of the report, else nowhere.
  platform::ComPtr<CZRRecordset> records_;
  platform::ComPtr<CZRReport> values_;
  std::vector<Column> columns_;  // as the record before named them
  std::size_t valueCount_ = 0;   // of the current record
};

}  // namespace ZRDefine
