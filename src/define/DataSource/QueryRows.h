// The rows that a query has found, whichever library reads them, and how they get into a report.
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
  // A column whose name is the null text is skipped.
  virtual std::vector<platform::Text> ColumnNames() const = 0;
  virtual bool Next() = 0;
  // These read the current row, whose columns count from 0. A null value leaves the field as it is.
  virtual void PutValue(std::size_t column, CZRField& field) = 0;
  virtual platform::Variant Value(std::size_t column) = 0;
};

// A column with an empty name is called Exp01, Exp02 and so on, by its position from 1.
std::u16string DefaultColumnName(std::u16string_view name, std::size_t ordinal);

// Tells that a value of the column can't be held by the field, in which it would become another
// one.
[[noreturn]] void ThrowDoesNotFit(const CZRField& field, std::u16string_view column);

void AppendRows(QueryRows& rows, CZRRecordset& recordset);
// The values of the first row go to parameters and controls of the columns' names.
void SetReportValues(QueryRows& rows, CZRReport& report);

}  // namespace ZRDefine
