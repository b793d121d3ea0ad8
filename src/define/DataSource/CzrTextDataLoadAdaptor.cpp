#include "define/DataSource/CzrTextDataLoadAdaptor.h"

#include "define/Report/BatchSource.h"
#include "define/Report/CZRReport.h"
#include "platform/http/http.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"
#include "platform/text/stored_text.h"

namespace ZRDefine {

// A data text has a point in its numbers, while amounts are read as the locale writes them.
static void PutText(CZRField& field, std::u16string_view value) {
  const auto amount =
      field.FieldType() == zrftCurrency ? platform::StoredNumberInLocale(value) : std::nullopt;
  field.SetAsString(amount ? *amount : value);
}

CzrTextDataLoadAdaptor::CzrTextDataLoadAdaptor(CZRReport* report, CZRRecordset* recordset)
    : report_(report),
      recordset_(recordset),
      recordsBefore_(recordset ? recordset->RecordCount() : 0) {}

CzrTextDataLoadAdaptor::~CzrTextDataLoadAdaptor() = default;

bool CzrTextDataLoadAdaptor::AddsBatchTo(const CZRRecordset* recordset) const {
  return report_ && report_->Run.batches && recordset == report_->DetailRecordset();
}

void CzrTextDataLoadAdaptor::ReadBatchTotal(const platform::HttpResponse& response) {
  const std::string_view total = response.Header("zr_batch_total");
  if (total.empty() || !AddsBatchTo(recordset_.get())) return;
  report_->Run.batches->AnnouncedTotal = platform::LeadingInteger(platform::FromUtf8(total));
}

void CzrTextDataLoadAdaptor::FillRecords(CZRRecordset* recordset) {
  records_ = recordset;
  columns_.clear();
  if (recordset && !recordset->Store()) recordset->PrepareData(true);
}

// Nearly all records name their values in the same order, which spares most searches for a field.
CZRField* CzrTextDataLoadAdaptor::FieldOfNextValue(std::u16string_view name) {
  if (valueCount_ == columns_.size()) columns_.emplace_back();
  Column& column = columns_[valueCount_++];
  if (column.name != name || name.empty()) {
    column.name = name;
    column.field = records_->FieldByDBName(name);
  }
  return column.field.get();
}

void CzrTextDataLoadAdaptor::PrepareTable() {
  values_ = recordset_ ? nullptr : report_;
  FillRecords(recordset_.get());
  if (recordset_ && !AddsBatchTo(recordset_.get())) recordset_->Empty();
}

// The handlers of Initialize may still define the fields that the values go to.
void CzrTextDataLoadAdaptor::PrepareCSVTable() {
  if (!AcceptsParameters()) return FillRecords(recordset_.get());
  report_->PrepareLoadData();
  FillRecords(report_->DetailGrid ? report_->DetailGrid->Recordset.get() : nullptr);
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
  valueCount_ = 0;
  if (records_) records_->Append();
}

void CzrTextDataLoadAdaptor::PostRecord() {
  if (records_) records_->Post();
}

void CzrTextDataLoadAdaptor::CancelRecord() {
  if (records_) records_->CancelAll();
}

void CzrTextDataLoadAdaptor::EmptyRecordset() {
  if (!records_) return;
  if (!AddsBatchTo(records_.get()) || !records_->Store()) return records_->Empty();
  // A damaged batch is dropped, and the batches before it stay.
  auto order = records_->Store()->ActiveOrder();
  order.resize(std::min<std::size_t>(order.size(), recordsBefore_));
  records_->Store()->ReplaceOrder(std::move(order));
}

void CzrTextDataLoadAdaptor::SetFieldValue(std::u16string_view name, std::u16string_view value) {
  if (values_) return values_->SetTextByName(name, value);
  if (!records_) return;
  if (CZRField* const field = FieldOfNextValue(name)) PutText(*field, value);
}

void CzrTextDataLoadAdaptor::SetFieldValueAt(std::size_t position, std::u16string_view value) {
  if (!records_) return;
  if (CZRField* const field = records_->Fields->ItemAt(static_cast<std::int32_t>(position + 1))) {
    PutText(*field, value);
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
