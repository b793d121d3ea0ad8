// What a query found, whatever library reads it, on its way into a report.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/com/text.h"
#include "platform/com/variant.h"

namespace ZRDefine {

class CZRField;
class CZRRecordset;
class CZRReport;

class QueryRows {
 public:
  virtual ~QueryRows() = default;
  virtual std::vector<platform::Text> ColumnNames() const = 0;  // a null one is left out
  virtual bool Next() = 0;
  // Of the current row, with columns from 0. A null value leaves the field as it is.
  virtual void PutValue(std::size_t column, CZRField& field) = 0;
  virtual platform::Variant Value(std::size_t column) = 0;
};

// Exp01 for a first column that has an empty name.
std::u16string DefaultColumnName(std::u16string_view name, std::size_t ordinal);

void AppendRows(QueryRows& rows, CZRRecordset& recordset);
// The values of the first row go to parameters and controls of the columns' names.
void SetReportValues(QueryRows& rows, CZRReport& report);

}  // namespace ZRDefine
