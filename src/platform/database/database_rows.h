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
// Null, or one of the kinds that columns have. Whole numbers of more digits than a double holds
// come as texts, and so do values of the embedded database that are not of their column's kind.
using DatabaseValue = std::variant<std::monostate, std::int32_t, double, bool, DatabaseDate,
                                   std::u16string_view, std::span<const std::byte>>;

// The rows of a query's first result that has columns; without one there are neither columns nor
// rows.
class DatabaseRows {
 public:
  DatabaseRows(std::unique_ptr<OdbcHandle> statement, bool isUtf8);
  DatabaseRows(const DatabaseRows&) = delete;
  DatabaseRows& operator=(const DatabaseRows&) = delete;
  ~DatabaseRows();

  const std::vector<std::u16string>& ColumnNames() const { return names_; }
  bool Next();  // false at the end
  // Of the current row. Texts and bytes stay until the next one.
  DatabaseValue Value(std::size_t column);

 private:
  struct Column;

  Column Describe(std::size_t index);
  void Bind();
  std::ptrdiff_t ReadLongValue(std::size_t index);  // its size, or ODBC's mark for null
  std::optional<std::span<const std::byte>> ValueBytes(std::size_t index);

  std::unique_ptr<OdbcHandle> statement_;
  const bool isUtf8_;  // texts come as UTF-8, else as UTF-16
  std::vector<std::u16string> names_;
  std::vector<Column> columns_;
  std::size_t fetchedRows_ = 0;  // ODBC writes it
  std::size_t row_ = 0;          // of those
};

}  // namespace platform
