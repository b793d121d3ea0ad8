// Writes the rows of the generated recordset, each one once: values, totals and percentages.
//
// Values are taken from the source's current record. A field that gets nothing stays null.
#pragma once

#include <span>
#include <vector>

#include "define/CrossTab/CountedRecords.h"
#include "define/CrossTab/CrossFields.h"
#include "define/CrossTab/GatheredCells.h"
#include "define/Summary/CompensatedSum.h"

namespace ZRDefine {

class CrossRows {
 public:
  // The records that are counted are also noted for charts, unless these need none.
  CrossRows(const CrossDesign& design, const CrossFields& fields, CountedRecords* counted);

  // Vertical percentages need all records to be added up before the first row is written.
  bool NeedsColumnTotals() const;
  void AddToColumnTotals(std::size_t key);

  void StartGeneratedRow();
  void AccumulateRecord(std::size_t key);
  void FinishGeneratedRow();

 private:
  struct Cell {
    CompensatedSum sum;
    bool hasValue = false;  // Without one, the cell stays empty.
  };
  // Sums up the values that an item has in a range of the row's keys.
  struct Summary {
    CompensatedSum sum;
    std::size_t keys = 0, keysWithValue = 0;
    double min = 0, max = 0;
  };

  void Gather(std::size_t key, std::size_t item);
  void FinishItem(std::size_t item);
  Summary Summarize(std::size_t item, std::size_t firstKey, std::size_t endKey) const;
  void SetSummaryFields(const CrossItem& item, const ValueFields& fields,
                        const Summary& summary) const;
  double TotalOfColumns(std::size_t item, std::size_t firstKey, std::size_t endKey) const;
  std::size_t PlaceOf(std::size_t key, std::size_t item) const {
    return key * items_.size() + item;
  }

  const CrossDesign& design_;
  const CrossItems& items_;
  const CrossFields& fields_;
  CountedRecords* const counted_;
  std::vector<Cell> cells_;  // This and the next have one for each key and item.
  std::vector<CompensatedSum> columnTotals_;
  GatheredCells gathered_;
  std::vector<bool> isInRow_;  // It has a flag for each key.
  std::vector<std::size_t> keysInRow_;
};

}  // namespace ZRDefine
