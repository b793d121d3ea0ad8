// The source's records that a cross tab counts, for the charts and the summaries beside its cells.
// They have only the fields that these name, and outlive the source's own records.
#pragma once

#include <memory>
#include <vector>

#include "define/Recordset/CZRRecordset.h"
#include "define/Summary/CSummaryAccumulator.h"

namespace ZRDefine {

class CountedSummaries;
class CrossDesign;

class CountedRecords : public std::enable_shared_from_this<CountedRecords> {
 public:
  using Row = ZRReuse::CRecordStore::Record;  // A row is a record of the generated recordset.

  // Answers null when nothing beside the cells needs the records.
  static std::shared_ptr<CountedRecords> ForDesign(std::shared_ptr<const CrossDesign> design,
                                                   CZRRecordset& rows);
  ~CountedRecords();

  const platform::ComPtr<CZRRecordset> Records;
  const std::unique_ptr<CountedSummaries> Summaries;  // It says which of them a summary covers.

  void AddCurrentRecord(std::size_t key);
  // The records since the last row belong to this one. It replaces a row that was not stored.
  void EndRow(Row row);

  // Answers the positions of the row's records in Records.
  struct Range {
    std::int32_t begin = 0, end = 0;
  };
  Range RecordsOf(Row row) const;

  // Moves to each record that a summary covers of the current row, and calls take with its
  // position.
  template <class Take>
  void ForEachBehindRow(const RecordsBehind& covered, const Take& take) const {
    const Range range = RecordsOf(generated_->Store()->CurrentRecord());
    for (auto record = range.begin; record < range.end; ++record) {
      if (keys_[record] < covered.FirstKey || keys_[record] >= covered.EndKey) continue;
      Records->MoveTo(record);
      take(record);
      if (covered.IsOnePerRow) return;
    }
  }

 private:
  struct RowRange {
    Row row;
    Range records;
  };
  using FieldList = std::vector<platform::ComPtr<CZRField>>;

  CountedRecords(std::shared_ptr<const CrossDesign> design, CZRRecordset& rows, FieldList fields);

  const FieldList fields_;  // These are the source's.
  const platform::ComPtr<CZRRecordset> generated_;
  std::vector<RowRange> rows_;       // The rows ascend.
  std::vector<std::uint32_t> keys_;  // Each record has one.
  std::int32_t begin_ = 0;           // The next row begins here.
};

// Calls take with the position of each record that the summary covers of a grid's current record.
template <class Take>
void ForEachCovered(const SummaryItem& summary, std::int32_t current, const Take& take) {
  if (!summary.Behind.Counted) return take(current);
  summary.Behind.Counted->ForEachBehindRow(summary.Behind, take);
}

}  // namespace ZRDefine
