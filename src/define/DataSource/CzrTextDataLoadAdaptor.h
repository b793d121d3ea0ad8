// Takes what a data text holds into a report, or into one recordset. It lives for one text.
#pragma once

#include <string>
#include <vector>

#include "Reuse/ZRDataSource/TextDataAdaptor.h"
#include "Reuse/ZRDataSource/UnreadData.h"
#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class CzrTextDataLoadAdaptor : public ZRReuse::IzrTextDataAdaptorBase, public ZRReuse::UnreadData {
 public:
  // Records go into the recordset, unless the text has tables for several parts of the report. The
  // report and the recordset may each be null.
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
  void PassOver(ZRReuse::Unread what, std::u16string_view name) override;
  void EmptyRecordset() override;
  void EndText() override;
  void SetParameterValue(std::u16string_view name, std::u16string_view value) override;

  bool HasRecordset() const override { return bool(recordset_); }
  bool AcceptsParameters() const override;
  bool NamesTable(std::u16string_view name) const override;
  bool NeedsTables(const ZRReuse::TextTables& tables) const override;
  void ReadBatchTotal(const platform::HttpResponse& response) override;
  void ShowProgressText(TextId text) override;
  void EndProgress() override;

 private:
  struct Column {
    std::u16string name;
    platform::ComPtr<CZRField> field;  // It is null when no field has the name.
  };
  // A table fills these records, or else sets the values of this report.
  struct Target {
    platform::ComPtr<CZRRecordset> records;
    platform::ComPtr<CZRReport> values;
    std::vector<Column> columns{};  // The previous record named its values in this order.
    std::size_t valueCount = 0;     // The current record has brought so many values.

    CZRField* FieldOfNextValue(std::u16string_view name);
  };

  // While the grid on screen fetches in batches, a text adds its records to those before it.
  bool AddsBatchTo(const CZRRecordset* recordset) const;
  void AddTarget(CZRRecordset* recordset, CZRReport* values);
  bool KnowsInTable(std::u16string_view name) const;

  // These are held, because the handlers of the records' events may take the report apart.
  const platform::ComPtr<CZRReport> report_;
  const platform::ComPtr<CZRRecordset> recordset_;
  const std::int32_t recordsBefore_;  // The recordset had so many when the text came.
  bool hasSeveralTables_ = false;
  std::vector<Target> targets_;  // The current table goes to all of these.

  bool isKnown_ = false;       // Some name in the text is one of the report's.
  bool hasRecords_ = false;    // The text has records with values, whether they were read or not.
  bool hasEmptyPart_ = false;  // One of its lists or elements is empty.
  std::u16string unknownValues_;  // These stood outside of records.
};

}  // namespace ZRDefine
