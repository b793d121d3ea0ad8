/*
 * Add collects the records of each cell while a row runs. PutResults then finalizes the cells
 * touched in that row, writes their values and clears their records. The entries of cells_ outlive
 * the row, so a field's summary is described once, and cellsInRow_ points at them, which holds
 * because a map never moves its nodes.
 */
#include "define/CrossTab/GatheredCells.h"

namespace ZRDefine {

void GatheredCells::Add(const CellSummary& summary, CZRField& cell) {
  auto& entry = *cells_.try_emplace(&cell).first;
  Cell& gathered = entry.second;
  if (!gathered.summary) {
    gathered.summary = &summary;
    gathered.list.emplace_back(summary.Describe());
  }
  // No records yet means the first visit in this row, so what the last row accumulated is cleared
  // here.
  if (gathered.records.empty()) {
    ResetSummaryAccumulators(gathered.list);
    gathered.hasValue = false;
    cellsInRow_.push_back(&entry);
  }
  AccumulateSummaries(gathered.list, static_cast<std::int32_t>(gathered.records.size()));
  gathered.records.push_back(summary.CurrentRecord());
  gathered.hasValue |= summary.HasValue();
}

void GatheredCells::PutResults() {
  for (auto* const entry : cellsInRow_) {
    auto& [field, cell] = *entry;
    FinalizeSummaries(cell.list);
    if (cell.hasValue) PutResult(cell, *field);
    cell.records.clear();
  }
  cellsInRow_.clear();
}

void GatheredCells::PutResult(Cell& cell, CZRField& field) {
  const CellSummary& summary = *cell.summary;
  const SummaryResult& result = *cell.list[0].Result;
  if (summary.DisplayField) {
    const std::int32_t found = cell.list[0].Record;
    if (found >= 0) summary.PutFoundValue(cell.records[found], field);
  } else if (field.FieldType() == zrftString) {
    field.PutString(summary.ShownText(result.Text));
  } else if (!result.IsBlank) {
    field.PutFloat(result.Number);
  }
}

}  // namespace ZRDefine
