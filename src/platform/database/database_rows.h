// The result of a query through ODBC, row by row. Failures throw DatabaseError.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/com/abi.h"

namespace platform {

class OdbcHandle;

struct DatabaseDate {
  DATE date;
};
// A time that no day has, such as -10:00:00 or a sum of hours.
struct DatabaseDuration {
  double days;
  std::u16string_view text;
};
// A value is null, or of one of the kinds that columns have. Whole numbers beyond 64 bits come as
// texts, and so do values of SQLite that are not of their column's kind.
using DatabaseValue =
    std::variant<std::monostate, std::int64_t, double, bool, DatabaseDate, DatabaseDuration,
                 std::u16string_view, std::span<const std::byte>>;

// These tell how a driver gives its values.
struct DriverTraits {
  bool isUtf8 = false;        // Texts come as UTF-8, not as UTF-16.
  bool hasTextTimes = false;  // Only as texts do times come whole.
  bool hasTextDates = false;  // The same holds for dates.
};

// The rows of a query's first result that has columns; without one there are neither columns nor
// rows.
class DatabaseRows {
 public:
  DatabaseRows(std::unique_ptr<OdbcHandle> statement, DriverTraits traits);
  DatabaseRows(const DatabaseRows&) = delete;
  DatabaseRows& operator=(const DatabaseRows&) = delete;
  ~DatabaseRows();

  const std::vector<std::u16string>& ColumnNames() const { return names_; }
  bool Next();  // Answers false at the end.
  // Answers a value of the current row. Texts and bytes stay valid until the next row.
  DatabaseValue Value(std::size_t column);

 private:
  struct Column;

  Column Describe(std::size_t index);
  void Bind();
  // Answers the value's size, or ODBC's mark for null.
  std::ptrdiff_t ReadLongValue(std::size_t index);
  std::optional<std::span<const std::byte>> ValueBytes(std::size_t index);

  std::unique_ptr<OdbcHandle> statement_;
  const DriverTraits traits_;
  std::vector<std::u16string> names_;
  std::vector<Column> columns_;
  std::size_t fetchedRows_ = 0;  // ODBC writes here how many rows the last block has.
  std::size_t row_ = 0;          // The current row counts within that block.
};

}  // namespace platform
