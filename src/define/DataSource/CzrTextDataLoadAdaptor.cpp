#include "define/DataSource/CzrTextDataLoadAdaptor.h"

#include "define/Report/CZRReport.h"

namespace ZRDefine {

void CzrTextDataLoadAdaptor::FillRecords(CZRRecordset* recordset) {
  records_ = recordset;
  if (!recordset) return;
  if (!recordset->Store()) recordset->PrepareData(true);
  const auto [place, isNew] = columnsOf_.try_emplace(recordset);
  columns_ = &place->second;
  if (!isNew) return;
  for (const auto& field : *recordset->Fields) columns_->emplace(field->DBFieldName(), field.get());
}

void CzrTextDataLoadAdaptor::PrepareTable() {
  values_ = recordset_ ? nullptr : report_;
  FillRecords(recordset_);
  if (recordset_) recordset_->Empty();
}

void CzrTextDataLoadAdaptor::PrepareTables(ZRReuse::TextTables tables) {
  if (!report_) return PrepareTable();
  hasSeveralTables_ = true;
  report_->Run.tables.DeclareTables(*report_, tables);
}

void CzrTextDataLoadAdaptor::BeginTable(std::u16string_view name) {
  if (!hasSeveralTables_) return;
  const auto* const part = report_->Run.tables.FindBindingByName(name);
  FillRecords(part ? part->recordset.get() : nullptr);
  values_ = part && !records_ ? part->report.get() : nullptr;
}

void CzrTextDataLoadAdaptor::AppendRecord() {
  if (records_) records_->Append();
}

void CzrTextDataLoadAdaptor::PostRecord() {
  if (records_) records_->Post();
}

void CzrTextDataLoadAdaptor::CancelRecord() {
  if (records_) records_->Cancel();
}

void CzrTextDataLoadAdaptor::EmptyRecordset() {
  if (records_) records_->Empty();
}

void CzrTextDataLoadAdaptor::SetFieldValue(std::u16string_view name, std::u16string_view value) {
  if (values_) return values_->SetTextByName(name, value);
  if (!records_) return;
  if (const auto column = columns_->find(name); column != columns_->end()) {
    column->second->SetAsString(value);
  }
}

void CzrTextDataLoadAdaptor::SetFieldValueAt(std::size_t position, std::u16string_view value) {
  if (!records_) return;
  if (CZRField* const field = records_->Fields->ItemAt(static_cast<std::int32_t>(position + 1))) {
    field->SetAsString(value);
  }
}

void CzrTextDataLoadAdaptor::SetParameterValue(std::u16string_view name,
                                               std::u16string_view value) {
  if (report_) report_->SetTextByName(name, value);
}

bool CzrTextDataLoadAdaptor::AcceptsParameters() const {
  return report_ && (!recordset_ || recordset_->OwnerKind == RecordsetOwner::DetailGrid);
}

void CzrTextDataLoadAdaptor::ShowProgressText(std::uint32_t id) {
  if (report_) report_->SetProgressText(id);
}

void CzrTextDataLoadAdaptor::EndProgress() {
  if (report_) report_->EndProgress();
}

}  // namespace ZRDefine
