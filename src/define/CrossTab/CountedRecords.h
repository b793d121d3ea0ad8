// The source's records that a cross tab counts, for the charts beside it that show the same data.
// They have only the fields that these charts name, and outlive the source's own records.
#pragma once

#include <memory>
#include <vector>

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class CountedRecords {
 public:
  using Row = ZRReuse::CRecordStore::Record;  // A row is a record of the generated recordset.

  // Answers null when no chart of the report could use a field of the source.
  static std::shared_ptr<CountedRecords> ForCharts(CZRReport& report, const CZRRecordset& source);
  ~CountedRecords() { Records->ReleaseData(true); }

  const platform::ComPtr<CZRRecordset> Records;

  void AddCurrentRecord();
  // The records since the last row belong to this one. It replaces a row that was not stored.
  void EndRow(Row row);

  // Answers the positions of the row's records in Records.
  struct Range {
    std::int32_t begin = 0, end = 0;
  };
  Range RecordsOf(Row row) const;

 private:
  struct RowRange {
    Row row;
    Range records;
  };

  CountedRecords(CZRReport& report, std::vector<platform::ComPtr<CZRField>> fields);

  const std::vector<platform::ComPtr<CZRField>> fields_;  // These are the source's.
  std::vector<RowRange> rows_;                            // The rows ascend.
  std::int32_t begin_ = 0;                                // The next row begins here.
};

}  // namespace ZRDefine
