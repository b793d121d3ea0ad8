#include <algorithm>
#include <cmath>
#include <cstring>

#include "platform/com/text.h"
#include "platform/database/database.h"
#include "platform/database/odbc.h"
#include "platform/text/calendar.h"

namespace platform {
namespace {

enum class Kind { Text, Bytes, Integer, Number, Boolean, Date, Time, Guid };

Kind KindOf(SQLSMALLINT type) {
  switch (type) {
    case SQL_TINYINT:
    case SQL_SMALLINT:
    case SQL_INTEGER: return Kind::Integer;
    case SQL_BIGINT:
    case SQL_REAL:
    case SQL_FLOAT:
    case SQL_DOUBLE:
    case SQL_DECIMAL:
    case SQL_NUMERIC: return Kind::Number;
    case SQL_BIT: return Kind::Boolean;
    case SQL_DATE:
    case SQL_TYPE_DATE:
    case SQL_TIMESTAMP:
    case SQL_TYPE_TIMESTAMP: return Kind::Date;
    case SQL_TIME:
    case SQL_TYPE_TIME: return Kind::Time;
    case SQL_BINARY:
    case SQL_VARBINARY:
    case SQL_LONGVARBINARY: return Kind::Bytes;
    case SQL_GUID: return Kind::Guid;
    default: return Kind::Text;
  }
}

DatabaseValue DateOf(const SQL_TIMESTAMP_STRUCT& time) {
  DATE date;
  const bool isDate = time.year >= 100 && time.month >= 1 && time.day >= 1;
  if (!isDate ||
      !DateOfCalendar({time.year, time.month, time.day, time.hour, time.minute, time.second},
                      date)) {
    return {};  // dates of other calendars and the zero date of some databases
  }
  return DatabaseDate{date};
}

}  // namespace

// A column's values in the rows fetched last.
struct DatabaseRows::Column {
  Kind kind;
  SQLSMALLINT type;     // of the values as they come
  std::size_t width;    // of a value
  bool isLong = false;  // values may have any size and are read one by one
  std::vector<std::byte> values{};
  std::vector<SQLLEN> sizes{};
  std::u16string text{};  // of the current value, where that is not read in place
};

DatabaseRows::DatabaseRows(std::unique_ptr<OdbcHandle> statement, bool isUtf8)
    : statement_(std::move(statement)), isUtf8_(isUtf8) {
  SQLSMALLINT count = 0;
  for (;;) {
    statement_->Check(SQLNumResultCols(*statement_, &count));
    if (count > 0) break;
    const auto result = SQLMoreResults(*statement_);
    statement_->Check(result);
    if (result == SQL_NO_DATA) return;
  }
  for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i) columns_.push_back(Describe(i));
  Bind();
}

DatabaseRows::~DatabaseRows() = default;

// --- columns ---------------------------------------------------------------------------------

DatabaseRows::Column DatabaseRows::Describe(std::size_t index) {
  constexpr std::size_t kLongestBound = 1000, kStep = 4096;
  const auto number = static_cast<SQLUSMALLINT>(index + 1);
  SQLSMALLINT length, type, digits, nullable;
  SQLULEN size;
  if (statement_->isNarrow) {
    char name[1024] = "";
    statement_->Check(SQLDescribeCol(*statement_, number, Narrow(name), sizeof name, &length, &type,
                                     &size, &digits, &nullable));
    names_.push_back(FromUtf8(name));
    size = 0;  // the embedded database keeps to no size
  } else {
    char16_t name[1024] = u"";
    statement_->Check(SQLDescribeColW(*statement_, number, Wide(name), std::size(name), &length,
                                      &type, &size, &digits, &nullable));
    names_.push_back(name);
  }
  const Kind kind = KindOf(type);
  const bool isLong = size == 0 || size > kLongestBound;
  switch (kind) {
    case Kind::Integer:
    case Kind::Number: return {kind, SQL_C_DOUBLE, sizeof(double)};
    case Kind::Boolean: return {kind, SQL_C_UTINYINT, 1};  // drivers fail at SQL_C_BIT
    case Kind::Date: return {kind, SQL_C_TYPE_TIMESTAMP, sizeof(SQL_TIMESTAMP_STRUCT)};
    case Kind::Time: return {kind, SQL_C_TYPE_TIME, sizeof(SQL_TIME_STRUCT)};
    case Kind::Guid: return {kind, SQL_C_GUID, sizeof(GUID)};
    case Kind::Bytes: return {kind, SQL_C_BINARY, isLong ? kStep : size, isLong};
    case Kind::Text: break;
  }
  // No character takes more than four bytes, in either encoding.
  const SQLSMALLINT characters = isUtf8_ ? SQL_C_CHAR : SQL_C_WCHAR;
  return {kind, characters, isLong ? kStep : 4 * (size + 1), isLong};
}

// Rows come in blocks, unless there are long values: not every driver finds those in a block.
void DatabaseRows::Bind() {
  constexpr std::size_t kBlockSize = 1 << 18, kMostRows = 1000;
  std::size_t rowSize = 0;
  for (const Column& column : columns_) rowSize += column.width;
  const bool hasLong = std::ranges::any_of(columns_, &Column::isLong);
  const auto rows = hasLong ? 1 : std::clamp<std::size_t>(kBlockSize / rowSize, 1, kMostRows);
  SQLSetStmtAttr(*statement_, SQL_ATTR_ROW_ARRAY_SIZE, reinterpret_cast<void*>(rows), 0);
  SQLSetStmtAttr(*statement_, SQL_ATTR_ROWS_FETCHED_PTR, &fetchedRows_, 0);
  for (std::size_t i = 0; i < columns_.size(); ++i) {
    auto& [kind, type, width, isLong, values, sizes, text] = columns_[i];
    values.resize(rows * width);
    sizes.resize(rows);
    if (isLong) continue;
    statement_->Check(SQLBindCol(*statement_, static_cast<SQLUSMALLINT>(i + 1), type, values.data(),
                                 static_cast<SQLLEN>(width), sizes.data()));
  }
}

// --- rows ------------------------------------------------------------------------------------

bool DatabaseRows::Next() {
  if (columns_.empty()) return false;
  if (++row_ < fetchedRows_) return true;
  row_ = 0;
  // What a driver cannot convert it leaves out.
  for (Column& column : columns_) std::ranges::fill(column.sizes, SQL_NULL_DATA);
  const auto result = SQLFetch(*statement_);
  statement_->Check(result);
  if (result == SQL_NO_DATA) {
    fetchedRows_ = 0;
    return false;
  }
  for (std::size_t i = 0; i < columns_.size(); ++i) {
    if (columns_[i].isLong) ReadLongValue(i);
  }
  return true;
}

void DatabaseRows::ReadLongValue(std::size_t index) {
  Column& column = columns_[index];
  const std::size_t endMark = column.kind == Kind::Bytes ? 0 : isUtf8_ ? 1 : 2;
  std::size_t size = 0;
  for (;;) {
    const std::size_t room = column.values.size() - size;
    SQLLEN rest = 0;
    const auto result = SQLGetData(*statement_, static_cast<SQLUSMALLINT>(index + 1), column.type,
                                   column.values.data() + size, static_cast<SQLLEN>(room), &rest);
    if (result == SQL_NO_DATA) break;
    if (!SQL_SUCCEEDED(result) || rest == SQL_NULL_DATA) return;
    if (rest >= 0 && rest + endMark <= room) {
      size += rest;
      break;
    }
    size += room - endMark;
    column.values.resize(rest < 0 ? 2 * column.values.size()
                                  : column.values.size() + rest - room + 2 * endMark);
  }
  column.sizes[0] = static_cast<SQLLEN>(size);
}

DatabaseValue DatabaseRows::Value(std::size_t index) {
  Column& column = columns_[index];
  const SQLLEN size = column.sizes[row_];
  if (size == SQL_NULL_DATA) return {};
  const std::byte* const value = column.values.data() + (column.isLong ? 0 : row_ * column.width);
  const auto read = [value]<class T>(T result) {
    std::memcpy(&result, value, sizeof result);
    return result;
  };
  switch (column.kind) {
    case Kind::Bytes: return std::span(value, size);
    case Kind::Number: return read(double());
    case Kind::Boolean: return read(std::uint8_t()) != 0;
    case Kind::Date: return DateOf(read(SQL_TIMESTAMP_STRUCT()));
    case Kind::Integer: {
      const auto number = read(double());
      const auto integer =
          static_cast<std::int32_t>(std::clamp(number, -2147483648.0, 2147483647.0));
      if (integer == number) return integer;
      return number;  // beyond 32 bits
    }
    case Kind::Time: {
      const auto time = read(SQL_TIME_STRUCT());
      return DatabaseDate{(time.hour * 3600 + time.minute * 60 + time.second) / 86400.0};
    }
    case Kind::Guid: column.text = TextOfGuid(read(GUID())); return column.text;
    case Kind::Text: break;
  }
  if (!isUtf8_) {
    return std::u16string_view(reinterpret_cast<const char16_t*>(value), size / sizeof(char16_t));
  }
  FromUtf8({reinterpret_cast<const char*>(value), static_cast<std::size_t>(size)}, column.text);
  return column.text;
}

}  // namespace platform
