#include "platform/database/database_rows.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <optional>

#include "platform/com/text.h"
#include "platform/database/database.h"
#include "platform/database/odbc.h"
#include "platform/text/calendar.h"
#include "platform/text/locale.h"
#include "platform/text/stored_text.h"

namespace platform {
namespace {

enum class Kind { Text, Bytes, Integer, Number, Boolean, Date, Time, Guid };

Kind KindOf(SQLSMALLINT type, SQLSMALLINT decimals) {
  switch (type) {
    case SQL_TINYINT:
    case SQL_SMALLINT:
    case SQL_INTEGER:
    case SQL_BIGINT: return Kind::Integer;
    case SQL_REAL:
    case SQL_FLOAT:
    case SQL_DOUBLE: return Kind::Number;
    case SQL_DECIMAL:
    case SQL_NUMERIC: return decimals == 0 ? Kind::Integer : Kind::Number;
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
    return {};  // It is a date of another calendar, or the zero date of some databases.
  }
  return DatabaseDate{date};
}

// Reads what the driver writes for a date as a text, such as "2024-01-31 13:05:09.5".
DatabaseValue DateOfDriver(std::string_view text) {
  if (text.ends_with("BC")) return {};
  SQLSMALLINT parts[6] = {};
  const char* at = text.data();
  const char* const end = at + text.size();
  for (SQLSMALLINT& part : parts) {
    if (at != end) at = std::from_chars(at, end, part).ptr;
    if (at != end) ++at;
  }
  const auto unsignedPart = [&](int index) { return static_cast<SQLUSMALLINT>(parts[index]); };
  return DateOf(SQL_TIMESTAMP_STRUCT{parts[0], unsignedPart(1), unsignedPart(2), unsignedPart(3),
                                     unsignedPart(4), unsignedPart(5), 0});
}

// Reads a time such as "13:05:09" or "-100:30:00". The text is kept for one that no day has.
DatabaseValue TimeOfDriver(std::string_view characters, std::u16string& text) {
  const bool isNegative = characters.starts_with('-');
  int parts[3] = {};
  const char* at = characters.data() + isNegative;
  const char* const end = characters.data() + characters.size();
  for (int& part : parts) {
    if (at != end) at = std::from_chars(at, end, part).ptr;
    if (at != end) ++at;
  }
  const double days = (parts[0] * 3600 + parts[1] * 60 + parts[2]) / 86400.0;
  if (!isNegative && days < 1) return DatabaseDate{days};
  FromUtf8(characters, text);
  return DatabaseDuration{isNegative ? -days : days, text};
}

// Answers nothing when the characters are no number, or have more digits than 64 bits hold.
std::optional<DatabaseValue> NumberOf(std::string_view digits) {
  const char* const end = digits.data() + digits.size();
  const auto isRead = [&](auto& number) {
    const auto result = std::from_chars(digits.data(), end, number);
    return result.ec == std::errc() && result.ptr == end;
  };
  if (std::int64_t integer; isRead(integer)) return integer;
  const bool isWhole = digits.find_first_not_of("-0123456789") == digits.npos;
  if (double number; !isWhole && isRead(number) && !std::isnan(number)) return number;
  return std::nullopt;
}

// Reads the forms that SQLite's own functions write, and the same without separators. Parts of a
// second are dropped.
std::optional<DatabaseValue> DateOf(std::u16string text) {
  const bool isCompact =
      (text.size() == 8 || text.size() == 14) && std::ranges::all_of(text, IsDigit);
  if (isCompact) {
    if (text.size() == 14) text.insert(12, u":").insert(10, u":").insert(8, u" ");
    text.insert(6, u"-").insert(4, u"-");
  }
  const auto leadingDigits = std::ranges::find_if_not(text, IsDigit) - text.begin();
  if (leadingDigits != 4 && text[leadingDigits] != u':') return std::nullopt;
  std::ranges::replace(text, u'T', u' ');
  const bool isUtc = text.ends_with(u'Z');
  if (isUtc) text.pop_back();
  const auto point = text.find(u'.', text.find(u':'));
  if (point != text.npos && std::all_of(text.begin() + point + 1, text.end(), IsDigit))
    text.resize(point);
  if (DATE date; DateOfText(text, date)) return DatabaseDate{isUtc ? LocalTimeOfUtc(date) : date};
  return std::nullopt;
}

// Answers a value of the column's kind where the characters are one, else their text in the buffer.
DatabaseValue ValueOfText(std::string_view characters, Kind kind, std::u16string& buffer) {
  if (kind == Kind::Integer || kind == Kind::Number) {
    if (const auto number = NumberOf(characters)) return *number;
  }
  FromUtf8(characters, buffer);
  std::optional<DatabaseValue> value;
  if (kind == Kind::Boolean) value = BooleanOfText(buffer);
  if (kind == Kind::Date || kind == Kind::Time) value = DateOf(buffer);
  return value.value_or(std::u16string_view(buffer));
}

// Answers the number that the fewest digits stand for: 19.99, not 19.9899997711182.
double DoubleOf(float number) {
  char digits[32];
  const char* const end = std::to_chars(digits, std::end(digits), number).ptr;
  double value = 0;
  std::from_chars(digits, end, value);
  return value;
}

// SQLite's driver writes bytes as X'4142' where a column has not declared them.
bool ReadBytesLiteral(std::string_view characters, std::vector<std::byte>& bytes) {
  if (!characters.starts_with("X'") || !characters.ends_with('\'')) return false;
  const auto digits = characters.substr(2, characters.size() - 3);
  if (digits.size() % 2) return false;
  bytes.clear();
  for (std::size_t i = 0; i < digits.size(); i += 2) {
    const int high = HexDigit(digits[i]), low = HexDigit(digits[i + 1]);
    if (high < 0 || low < 0) return false;
    bytes.push_back(static_cast<std::byte>(16 * high + low));
  }
  return true;
}

}  // namespace

// Holds a column's values in the rows fetched last.
struct DatabaseRows::Column {
  Kind kind;
  SQLSMALLINT type;     // The driver delivers the values in this C type.
  std::size_t width;    // Each value has so many bytes of room.
  bool isLong = false;  // The values may have any size, and are read one by one.
  std::vector<std::byte> values{};
  std::vector<SQLLEN> sizes{};
  std::vector<std::byte> longValue{};  // The current value is here when it is read by itself.
  std::u16string text{};  // The current value's text is here when it can't be read in place.
  std::vector<std::byte> bytes{};  // The same holds for its bytes.

  std::size_t EndMarkSize() const { return type == SQL_C_WCHAR ? 2 : type == SQL_C_CHAR; }
};

DatabaseRows::DatabaseRows(std::unique_ptr<OdbcHandle> statement, DriverTraits traits)
    : statement_(std::move(statement)), traits_(traits) {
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
  constexpr std::size_t kLongestBound = 1000, kStep = 4096, kMostDigits = 48;
  const auto number = static_cast<SQLUSMALLINT>(index + 1);
  SQLSMALLINT length, type, digits, nullable;
  SQLULEN size;
  if (statement_->isNarrow) {
    char name[1024] = "";
    statement_->Check(SQLDescribeCol(*statement_, number, Narrow(name), sizeof name, &length, &type,
                                     &size, &digits, &nullable));
    names_.push_back(FromUtf8(name));
    size = 0;  // SQLite keeps to no size.
  } else {
    char16_t name[1024] = u"";
    statement_->Check(SQLDescribeColW(*statement_, number, Wide(name), std::size(name), &length,
                                      &type, &size, &digits, &nullable));
    names_.push_back(name);
  }
  const Kind kind = KindOf(type, digits);
  const bool isLong = size == 0 || size > kLongestBound;
  // SQLite keeps any text in any column, and its driver changes or drops what it can't convert.
  const bool isLooselyTyped = statement_->isNarrow && kind != Kind::Text && kind != Kind::Bytes;
  const bool isWritten = isLooselyTyped || (kind == Kind::Date && traits_.hasTextDates) ||
                         (kind == Kind::Time && traits_.hasTextTimes);
  if (isWritten) return {kind, SQL_C_CHAR, kMostDigits};
  switch (kind) {
    case Kind::Integer: return {kind, SQL_C_CHAR, kMostDigits};
    case Kind::Number:
      if (type == SQL_REAL) return {kind, SQL_C_FLOAT, sizeof(float)};
      return {kind, SQL_C_DOUBLE, sizeof(double)};
    case Kind::Boolean: return {kind, SQL_C_UTINYINT, 1};  // Some drivers fail at SQL_C_BIT.
    case Kind::Date: return {kind, SQL_C_TYPE_TIMESTAMP, sizeof(SQL_TIMESTAMP_STRUCT)};
    case Kind::Time: return {kind, SQL_C_TYPE_TIME, sizeof(SQL_TIME_STRUCT)};
    case Kind::Guid: return {kind, SQL_C_GUID, sizeof(GUID)};
    case Kind::Bytes: return {kind, SQL_C_BINARY, isLong ? kStep : size, isLong};
    case Kind::Text: break;
  }
  // No character takes more than four bytes, in either encoding.
  const SQLSMALLINT characters = traits_.isUtf8 ? SQL_C_CHAR : SQL_C_WCHAR;
  return {kind, characters, isLong ? kStep : 4 * (size + 1), isLong};
}

// Rows come in blocks, unless there are long values: not every driver finds those in a block.
// SQLite may have them in any column.
void DatabaseRows::Bind() {
  constexpr std::size_t kBlockSize = 1 << 18, kMostRows = 1000;
  std::size_t rowSize = 0;
  for (const Column& column : columns_) rowSize += column.width;
  const bool hasLong = statement_->isNarrow || std::ranges::any_of(columns_, &Column::isLong);
  const auto rows = hasLong ? 1 : std::clamp<std::size_t>(kBlockSize / rowSize, 1, kMostRows);
  SQLSetStmtAttr(*statement_, SQL_ATTR_ROW_ARRAY_SIZE, reinterpret_cast<void*>(rows), 0);
  SQLSetStmtAttr(*statement_, SQL_ATTR_ROWS_FETCHED_PTR, &fetchedRows_, 0);
  for (std::size_t i = 0; i < columns_.size(); ++i) {
    auto& [kind, type, width, isLong, values, sizes, longValue, text, bytes] = columns_[i];
    sizes.resize(rows);
    if (isLong) continue;
    values.resize(rows * width);
    statement_->Check(SQLBindCol(*statement_, static_cast<SQLUSMALLINT>(i + 1), type, values.data(),
                                 static_cast<SQLLEN>(width), sizes.data()));
  }
}

// --- rows ------------------------------------------------------------------------------------

bool DatabaseRows::Next() {
  if (columns_.empty()) return false;
  if (++row_ < fetchedRows_) return true;
  const PlainLocale plain;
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
    if (columns_[i].isLong) columns_[i].sizes[0] = ReadLongValue(i);
  }
  return true;
}

std::ptrdiff_t DatabaseRows::ReadLongValue(std::size_t index) {
  Column& column = columns_[index];
  auto& bytes = column.longValue;
  bytes.resize(std::max(bytes.size(), column.width));
  const std::size_t endMark = column.EndMarkSize();
  for (std::size_t size = 0;;) {
    const std::size_t room = bytes.size() - size;
    SQLLEN rest = 0;
    const auto result = SQLGetData(*statement_, static_cast<SQLUSMALLINT>(index + 1), column.type,
                                   bytes.data() + size, static_cast<SQLLEN>(room), &rest);
    statement_->Check(result);
    if (result == SQL_NO_DATA) return size;
    if (rest == SQL_NULL_DATA) return SQL_NULL_DATA;
    if (rest >= 0 && rest + endMark <= room) return size + rest;
    size += room - endMark;
    bytes.resize(rest < 0 ? 2 * bytes.size() : bytes.size() + rest - room + 2 * endMark);
  }
}

// Drivers guess a size for columns that have none, and their values may be longer.
std::optional<std::span<const std::byte>> DatabaseRows::ValueBytes(std::size_t index) {
  Column& column = columns_[index];
  SQLLEN size = column.sizes[row_];
  if (size == SQL_NULL_DATA) return std::nullopt;
  if (!column.isLong) {
    const std::byte* const value = column.values.data() + row_ * column.width;
    if (column.type != SQL_C_BINARY && column.EndMarkSize() == 0) return {{value, column.width}};
    if (size >= 0 && size + column.EndMarkSize() <= column.width) return std::span(value, size);
    const PlainLocale plain;
    if (fetchedRows_ > 1) {
      statement_->Check(SQLSetPos(*statement_, row_ + 1, SQL_POSITION, SQL_LOCK_NO_CHANGE));
    }
    size = ReadLongValue(index);
    if (size == SQL_NULL_DATA) return std::nullopt;
  }
  return std::span(column.longValue.data(), size);
}

DatabaseValue DatabaseRows::Value(std::size_t index) {
  Column& column = columns_[index];
  const auto bytes = ValueBytes(index);
  if (!bytes) return {};
  const std::byte* const value = bytes->data();
  const std::string_view characters(reinterpret_cast<const char*>(value), bytes->size());
  const auto read = [value]<class T>(T result) {
    std::memcpy(&result, value, sizeof result);
    return result;
  };
  if (statement_->isNarrow && column.kind != Kind::Bytes) {
    if (ReadBytesLiteral(characters, column.bytes)) return std::span<const std::byte>(column.bytes);
    return ValueOfText(characters, column.kind, column.text);
  }
  switch (column.kind) {
    case Kind::Bytes: return *bytes;
    case Kind::Number: return column.type == SQL_C_FLOAT ? DoubleOf(read(float())) : read(double());
    case Kind::Boolean: return read(std::uint8_t()) != 0;
    case Kind::Date:
      if (column.type == SQL_C_CHAR) return DateOfDriver(characters);
      return DateOf(read(SQL_TIMESTAMP_STRUCT()));
    case Kind::Integer:
      if (const auto number = NumberOf(characters)) return *number;
      break;
    case Kind::Time: {
      if (column.type == SQL_C_CHAR) return TimeOfDriver(characters, column.text);
      const auto time = read(SQL_TIME_STRUCT());
      return DatabaseDate{(time.hour * 3600 + time.minute * 60 + time.second) / 86400.0};
    }
    case Kind::Guid: column.text = TextOfGuid(read(GUID())); return column.text;
    case Kind::Text: break;
  }
  if (column.type == SQL_C_WCHAR) {
    return std::u16string_view(reinterpret_cast<const char16_t*>(value), bytes->size() / 2);
  }
  FromUtf8(characters, column.text);
  return column.text;
}

}  // namespace platform
