/*
 * Receives the tables, records and values that a text reader finds, and spreads them over targets.
 * A Prepare method comes first, as it chooses the targets, or for several tables leaves that to
 * each BeginTable. AppendRecord, the values, and PostRecord or CancelRecord then act on all
 * targets at once. Along the way isKnown_, hasRecords_ and hasEmptyPart_ note whether anything
 * fitted the report, and EndText judges by them at the end.
 */
#include "define/DataSource/CzrTextDataLoadAdaptor.h"

#include "Reuse/Messages/CZRException.h"
#include "define/DataSource/FieldOfColumn.h"
#include "define/DataSource/QueryRows.h"
#include "define/DataSource/SharedRecords.h"
#include "define/Report/BatchSource.h"
#include "define/Report/CZRReport.h"
#include "platform/http/http.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"
#include "user_texts.h"

namespace ZRDefine {

static void PutText(CZRField& field, std::u16string_view value) {
  try {
    field.SetDataText(value);
  } catch (const platform::HResultError& error) {
    // Only an overflow is put in words that name the field. Other errors travel on as they are.
    if (error.code != DISP_E_OVERFLOW) throw;
    ThrowDoesNotFit(field, field.DBFieldName());
  }
}

// Tells whether a value of that name shows in the report.
static bool TakesValue(const CZRReport& report, std::u16string_view name) {
  // Every parameter counts, but a control does only if it is one of the kinds below.
  if (report.ParameterByName(name)) return true;
  const auto* const control = report.ControlByName(name);
  const auto kinds = {zrctStaticBox, zrctMemoBox, zrctPictureBox, zrctBarcode};
  return control && std::ranges::find(kinds, control->ControlType) != kinds.end();
}

// The count before loading marks where this batch begins, so that EmptyRecordset can cut back to
// it.
CzrTextDataLoadAdaptor::CzrTextDataLoadAdaptor(CZRReport* report, CZRRecordset* recordset)
    : report_(report),
      recordset_(recordset),
      recordsBefore_(recordset ? recordset->RecordCount() : 0) {}

CzrTextDataLoadAdaptor::~CzrTextDataLoadAdaptor() = default;

// True only while the report runs in batches and for its detail recordset. Records are then added
// to those already there, where they would otherwise replace them.
bool CzrTextDataLoadAdaptor::AddsBatchTo(const CZRRecordset* recordset) const {
  return report_ && report_->Run.batches && recordset == report_->DetailRecordset();
}

void CzrTextDataLoadAdaptor::ReadBatchTotal(const platform::HttpResponse& response) {
  const std::string_view total = response.Header("zr_batch_total");
  // A missing header leaves the announced total as it was.
  if (total.empty() || !AddsBatchTo(recordset_.get())) return;
  report_->Run.batches->AnnouncedTotal = platform::LeadingInteger(platform::FromUtf8(total));
}

void CzrTextDataLoadAdaptor::AddTarget(CZRRecordset* recordset, CZRReport* values) {
  if (!recordset && !values) return;
  // A target has either records or a report for the values, never both, and the recordset wins.
  // The loops below tell the two apart by this.
  targets_.push_back({recordset, recordset ? nullptr : values});
  // A recordset without a store can't take records yet, so it is prepared first.
  if (recordset && !recordset->Store()) recordset->PrepareData(true);
}

// Nearly all records name their values in the same order, which spares most searches for a field.
CZRField* CzrTextDataLoadAdaptor::Target::FieldOfNextValue(std::u16string_view name) {
  // The columns grow with the longest record so far and are kept for the next one, where
  // AppendRecord sets valueCount back to 0.
  if (valueCount == columns.size()) columns.emplace_back();
  Column& column = columns[valueCount++];
  // If the last record had "id, name" and this one has "name", position 0 no longer matches and is
  // searched anew. An empty name is searched each time, since a new column has an empty name too
  // and no field yet.
  if (column.name != name || name.empty()) {
    column.name = name;
    column.field = FieldOfColumn(*records, name);
  }
  return column.field.get();
}

void CzrTextDataLoadAdaptor::PrepareTable() {
  targets_.clear();
  AddTarget(recordset_.get(), report_.get());
  // Old records are removed unless this is a further batch, which must keep those before it.
  if (recordset_ && !AddsBatchTo(recordset_.get())) recordset_->Empty();
}

// The handlers of Initialize may still define the fields that the values go to.
void CzrTextDataLoadAdaptor::PrepareCSVTable() {
  targets_.clear();
  // Only a load for the report itself or its detail grid prepares the report. Others go straight
  // to their recordset.
  if (!AcceptsParameters()) return AddTarget(recordset_.get(), nullptr);
  report_->PrepareLoadData();
  // The grid's recordset is looked up after the preparation, and not taken from recordset_, so
  // that it is the one now in use.
  AddTarget(report_->DetailGrid ? report_->DetailGrid->Recordset.get() : nullptr, nullptr);
}

void CzrTextDataLoadAdaptor::PrepareTables(ZRReuse::TextTables tables) {
  // Without a report there are no parts to share the tables among, so everything goes to the one
  // recordset.
  if (!report_) return PrepareTable();
  hasSeveralTables_ = true;
  report_->Run.tables.DeclareTables(*report_, std::move(tables));
}

// A table without a target is dropped.
void CzrTextDataLoadAdaptor::BeginTable(std::u16string_view name) {
  // A name that the report uses is enough to show that the data are meant for it, even if no value
  // follows.
  if (!isKnown_) isKnown_ = NamesTable(name);
  // With a single table the targets from PrepareTable stay in place.
  if (!hasSeveralTables_) return;
  targets_.clear();
  for (const auto& part : report_->Run.tables.PartsOf(name)) {
    AddTarget(part.recordset.get(), part.report.get());
  }
}

void CzrTextDataLoadAdaptor::AppendRecord() {
  for (Target& target : targets_) {
    // Matching by position starts again with each record. Without this the columns would grow with
    // every record and no search would be spared.
    target.valueCount = 0;
    if (!target.records) continue;
    // Append would take a record that the grid shares with a chart for one of the grid's own.
    HoldsSharedRecords(*target.records) ? target.records->StartAppend() : target.records->Append();
  }
}

void CzrTextDataLoadAdaptor::PostRecord() {
  for (const Target& target : targets_) {
    if (target.records) target.records->Post();
  }
}

void CzrTextDataLoadAdaptor::CancelRecord() {
  for (const Target& target : targets_) {
    if (target.records) target.records->CancelAll();
  }
}

void CzrTextDataLoadAdaptor::EmptyRecordset() {
  for (const Target& target : targets_) {
    CZRRecordset* const records = target.records.get();
    if (!records) continue;
    // Emptying is right unless a batch was being added to a store that exists.
    if (!AddsBatchTo(records) || !records->Store()) {
      records->Empty();
      continue;
    }
    // A damaged batch is dropped, and the batches before it stay.
    auto order = records->Store()->ActiveOrder();
    // With 200 records before the batch and 250 now, the order is cut to 200. The smaller of both
    // is taken so that a shorter order never grows by made-up entries.
    order.resize(std::min<std::size_t>(order.size(), recordsBefore_));
    records->Store()->ReplaceOrder(std::move(order));
  }
}

void CzrTextDataLoadAdaptor::SetFieldValue(std::u16string_view name, std::u16string_view value) {
  // A single value that isn't empty proves that there are records, which EndText needs to tell
  // wrong data from none.
  hasRecords_ |= !value.empty();
  for (Target& target : targets_) {
    if (target.values) {
      // The report takes values by name and is told of unknown ones as well, so whether it shows
      // them is asked separately.
      target.values->SetTextByName(name, value);
      isKnown_ = isKnown_ || TakesValue(*target.values, name);
    } else if (CZRField* const field = target.FieldOfNextValue(name)) {
      isKnown_ = true;
      PutText(*field, value);
    }
  }
}

void CzrTextDataLoadAdaptor::SetFieldValueAt(std::size_t position, std::u16string_view value) {
  for (const Target& target : targets_) {
    const auto& fields = target.records->Fields;
    // Positions count from 0 and items from 1, so position 0 asks for item 1. Values beyond the
    // last field are dropped. The targets must all have records here, as those of PrepareCSVTable
    // do.
    if (auto* const field = fields->ItemAt(static_cast<std::int32_t>(position + 1))) {
      isKnown_ = true;
      PutText(*field, value);
    }
  }
}

void CzrTextDataLoadAdaptor::SetParameterValue(std::u16string_view name,
                                               std::u16string_view value) {
  if (!report_) return;
  report_->SetTextByName(name, value);
  // The value is set in any case. If nothing shows it, its name is kept for a message, but an
  // empty value isn't worth one.
  if (TakesValue(*report_, name)) {
    isKnown_ = true;
  } else if (!value.empty()) {
    PassOver(ZRReuse::Unread::Value, name);
  }
}

// Asks without changing anything, unlike FieldOfNextValue, which would move the position within
// the record.
bool CzrTextDataLoadAdaptor::KnowsInTable(std::u16string_view name) const {
  return std::ranges::any_of(targets_, [&](const Target& target) {
    if (target.records) return FieldOfColumn(*target.records, name) != nullptr;
    return TakesValue(*target.values, name);
  });
}

void CzrTextDataLoadAdaptor::PassOver(ZRReuse::Unread what, std::u16string_view name) {
  constexpr std::size_t kEnoughForMessage = 128;
  switch (what) {
    case ZRReuse::Unread::Nothing: hasEmptyPart_ = true; break;
    // A null sets no field, yet its name can still show that the data belong to this report.
    case ZRReuse::Unread::Null: isKnown_ = isKnown_ || KnowsInTable(name); break;
    case ZRReuse::Unread::Records: hasRecords_ = true; break;
    case ZRReuse::Unread::Value:
      // The length is checked before a name is added, so the text may pass the limit once: at 120
      // characters a name of 20 still makes it 142, and then no more are added.
      if (isKnown_ || unknownValues_.size() > kEnoughForMessage) return;
      unknownValues_.append(unknownValues_.empty() ? u"" : u", ").append(name);
  }
}

// An answer without any data is a fact of the day, while records for others are a mistake. Values
// for others may be the head of a report whose records are still to come.
void CzrTextDataLoadAdaptor::EndText() {
  // Nothing was recognized, nothing was declared empty, and there is a recordset with fields that
  // could have recognized something.
  const bool isForOthers =
      !isKnown_ && !hasEmptyPart_ && recordset_ && !recordset_->Fields->empty();
  if (isForOthers && hasRecords_) {
    // The records that fitted no field are removed before the run ends with the message.
    EmptyRecordset();
    throw ZRReuse::CZRException(TextId::NothingForReport);
  }
  // The names move to the report only when nothing was known. In other cases an empty text clears
  // those of an earlier load.
  if (AcceptsParameters())
    report_->Run.unknownValues = isForOthers ? std::move(unknownValues_) : std::u16string();
}

bool CzrTextDataLoadAdaptor::AcceptsParameters() const {
  // A chart's recordset, for example, must not set the parameters of the report around it.
  return report_ && (!recordset_ || recordset_->OwnerKind == RecordsetOwner::DetailGrid);
}

bool CzrTextDataLoadAdaptor::NamesTable(std::u16string_view name) const {
  return report_ && ReportNamesTable(*report_, name);
}

// Where a grid knows the fields of the only table, its records go there without any matching. A
// report that has neither a grid nor another part takes the values of all records itself.
bool CzrTextDataLoadAdaptor::NeedsTables(const ZRReuse::TextTables& tables) const {
  if (!AcceptsParameters() || tables.empty()) return false;
  // A chart or a subreport can take a table of its own, and so can a recordset.
  const bool hasParts =
      recordset_ || std::ranges::any_of(report_->AllControls(), [](auto& control) {
        return control->ControlType == zrctChart || control->ControlType == zrctSubReport;
      });
  if (!hasParts) return false;
  const auto& firstName = tables.begin()->first;
  const auto& firstFields = tables.begin()->second.fieldNames;
  if (tables.size() > 1) {
    // Several tables with the same fields can be read as one, unless the report names one of them.
    // A single table with other fields is enough to need matching.
    return std::ranges::any_of(tables, [&](const auto& table) {
      return !ZRReuse::SameNames(table.second.fieldNames, firstFields) || NamesTable(table.first);
    });
  }
  if (!recordset_ || ReportNamesTable(*report_, firstName, recordset_.get())) return true;
  // One field that the grid knows is enough to send the only table straight to it. Matching is
  // needed when it knows none.
  return std::ranges::none_of(
      firstFields, [this](const auto& field) { return FieldOfColumn(*recordset_, field); });
}

void CzrTextDataLoadAdaptor::ShowProgressText(TextId text) {
  // A recordset may be loaded without a report, and then there is nowhere to show progress.
  if (report_) report_->SetProgressText(text);
}

void CzrTextDataLoadAdaptor::EndProgress() {
  if (report_) report_->EndProgress();
}

}  // namespace ZRDefine
