/*
 * Copies the source's records into a recordset of its own while a cross tab is generated, and
 * remembers the generated row and the key of each. ForDesign gathers the fields that charts,
 * summaries beside the cells and group sums read, and makes an object only if one of these needs
 * records. AddCurrentRecord must be called for the records of a row before EndRow closes its
 * range. RecordsOf later turns the row back into that range.
 */
#include "define/CrossTab/CountedRecords.h"

#include <algorithm>

#include "define/Chart/CZRChart.h"
#include "define/Chart/ChartRecords.h"
#include "define/CrossTab/CountedSummaries.h"
#include "define/CrossTab/CrossDesign.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

namespace {

std::vector<CZRField*> FieldsOfCharts(CZRReport& report, const CZRRecordset& source) {
  std::vector<CZRField*> fields;
  for (const auto& control : report.AllControls()) {
    const auto* const chart = dynamic_cast<CZRChart*>(control.get());
    // Charts that already hold records, or whose series fields aren't bound, ask for nothing.
    if (!chart || chart->Recordset->RecordCount() > 0 || !AreSeriesFieldsBound(*chart)) continue;
    for (const auto& wanted : *chart->Recordset->Fields) {
      if (auto* const field = source.FieldByName(wanted->Name)) fields.push_back(field);
    }
  }
  return fields;
}

}  // namespace

std::shared_ptr<CountedRecords> CountedRecords::ForDesign(std::shared_ptr<const CrossDesign> design,
                                                          CZRRecordset& rows) {
  auto wanted = FieldsOfCharts(*design->Grid.Report(), *design->Grid.Recordset);
  bool isNeeded = !wanted.empty();
  const auto want = [&](const SummaryCall& call) {
    std::ranges::copy(FieldsOf(call), std::back_inserter(wanted));
    isNeeded = true;
  };
  for (const auto& [item, place] : design->SummariesBeside) {
    if (CoverageOfCopies(*design, CallOf(item), place)) want(CallOf(item));
  }
  // Groups add up what the cells show, also if nobody has designed that.
  for (const auto& item : design->Items) {
    if (design->Grid.Groups->Count() > 0 && item.IsGathered())
      want(CallOf(item.summary->Describe()));
  }
  if (!isNeeded) return nullptr;

  // A mere count reads no field, but records need one.
  if (wanted.empty()) wanted.push_back(design->Roles.horizontal[0].get());
  FieldList fields;
  for (auto* const field : wanted) {
    if (std::ranges::find(fields, field, [](auto& f) { return f.get(); }) == fields.end()) {
      fields.emplace_back(field);
    }
  }
  return std::shared_ptr<CountedRecords>(
      new CountedRecords(std::move(design), rows, std::move(fields)));
}

// The order of the members counts: Records must exist when Summaries is built from this object,
// and the design may be moved away only after Records has used it.
CountedRecords::CountedRecords(std::shared_ptr<const CrossDesign> design, CZRRecordset& rows,
                               FieldList fields)
    : Records(CZRRecordset::Create(RecordsetOwner::Host, design->Grid.Report())),
      Summaries(std::make_unique<CountedSummaries>(std::move(design), *this)),
      fields_(std::move(fields)),
      generated_(&rows) {
  for (const auto& field : fields_) Records->Fields->Add()->Assign(field.get());
  Records->Editable = 0;
  Records->PrepareData();
}

CountedRecords::~CountedRecords() { Records->ReleaseData(true); }

void CountedRecords::AddCurrentRecord(std::size_t key) {
  Records->StartAppend();
  for (std::size_t i = 0; i < fields_.size(); ++i) {
    Records->Fields->ItemAt(static_cast<std::int32_t>(i) + 1)->PutValueOf(*fields_[i]);
  }
  Records->StoreRecord();
  keys_.push_back(static_cast<std::uint32_t>(key));
}

// If three records and then two are added, the first row gets 0 to 3 and the next 3 to 5. When the
// last row comes again, its former range is dropped, and those records belong to no row.
void CountedRecords::EndRow(Row row) {
  if (!rows_.empty() && rows_.back().row == row) rows_.pop_back();
  const std::int32_t end = Records->RecordCount();
  rows_.push_back({row, {std::exchange(begin_, end), end}});
}

CountedRecords::Range CountedRecords::RecordsOf(Row row) const {
  // The search needs ascending rows. A row that was not ended here gets an empty range.
  const auto found = std::ranges::lower_bound(rows_, row, {}, &RowRange::row);
  return found != rows_.end() && found->row == row ? found->records : Range();
}

}  // namespace ZRDefine
