// Gathers the summaries that are no sums, such as a mean or a list of names, for the cells of one
// row after the other.
#pragma once

#include <map>

#include "define/CrossTab/CellSummary.h"
#include "define/Summary/SummaryList.h"

namespace ZRDefine {

class GatheredCells {
 public:
  // Adds the source's current record to the cell whose field this is.
  void Add(const CellSummary& summary, CZRField& cell);
  // Puts the results into the fields of the generated record, and begins the next row.
  void PutResults();

 private:
  struct Cell {
    const CellSummary* summary = nullptr;
    SummaryList list;  // It holds that summary alone.
    std::vector<ZRReuse::CRecordStore::Record> records;
    bool hasValue = false;
  };

  static void PutResult(Cell& cell, CZRField& field);

  std::map<CZRField*, Cell> cells_;
  std::vector<std::map<CZRField*, Cell>::value_type*> cellsInRow_;
};

}  // namespace ZRDefine
