#include "define/CrossTab/CountedRecords.h"

#include <algorithm>

#include "define/Chart/CZRChart.h"
#include "define/Chart/ChartRecords.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

std::shared_ptr<CountedRecords> CountedRecords::ForCharts(CZRReport& report,
                                                          const CZRRecordset& source) {
  std::vector<platform::ComPtr<CZRField>> fields;
  for (const auto& control : report.AllControls()) {
    const auto* const chart = dynamic_cast<CZRChart*>(control.get());
    if (!chart || chart->Recordset->RecordCount() > 0 || !AreSeriesFieldsBound(*chart)) continue;
    for (const auto& wanted : *chart->Recordset->Fields) {
      const platform::ComPtr<CZRField> field(source.FieldByName(wanted->Name));
      if (field && std::ranges::find(fields, field) == fields.end()) fields.push_back(field);
    }
  }
  if (fields.empty()) return nullptr;
  return std::shared_ptr<CountedRecords>(new CountedRecords(report, std::move(fields)));
}

CountedRecords::CountedRecords(CZRReport& report, std::vector<platform::ComPtr<CZRField>> fields)
    : Records(CZRRecordset::Create(RecordsetOwner::Host, &report)), fields_(std::move(fields)) {
  for (const auto& field : fields_) Records->Fields->Add()->Assign(field.get());
  Records->Editable = 0;
  Records->PrepareData();
}

void CountedRecords::AddCurrentRecord() {
  Records->StartAppend();
  for (std::size_t i = 0; i < fields_.size(); ++i) {
    Records->Fields->ItemAt(static_cast<std::int32_t>(i) + 1)->PutValueOf(*fields_[i]);
  }
  Records->StoreRecord();
}

void CountedRecords::EndRow(Row row) {
  if (!rows_.empty() && rows_.back().row == row) rows_.pop_back();
  const std::int32_t end = Records->RecordCount();
  rows_.push_back({row, {std::exchange(begin_, end), end}});
}

CountedRecords::Range CountedRecords::RecordsOf(Row row) const {
  const auto found = std::ranges::lower_bound(rows_, row, {}, &RowRange::row);
  return found != rows_.end() && found->row == row ? found->records : Range();
}

}  // namespace ZRDefine
