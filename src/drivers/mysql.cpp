// The driver library for MySQL and MariaDB (Reuse/ZRDataSource/DriverLibrary.h). A connection text
// is "MYSQL;Server=...;Port=...;Database=...;User=...;Password=...".
#include <mysql.h>

#include <charconv>
#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "Reuse/Format/DateTimeText.h"
#include "Reuse/ZRDataSource/TextOfBytes.h"
#include "platform/com/variant.h"
#include "platform/database/connection_text.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"

namespace {

using platform::Variant;
using Handle = std::intptr_t;

enum class Kind { Text, Bytes, Integer, Number, Bit, Date, Time };

Kind KindOf(const MYSQL_FIELD& column) {
  constexpr unsigned kBinaryCharacters = 63;
  switch (column.type) {
    case MYSQL_TYPE_TINY:
    case MYSQL_TYPE_SHORT:
    case MYSQL_TYPE_INT24:
    case MYSQL_TYPE_LONG:
    case MYSQL_TYPE_LONGLONG:
    case MYSQL_TYPE_YEAR: return Kind::Integer;
    case MYSQL_TYPE_FLOAT:
    case MYSQL_TYPE_DOUBLE: return Kind::Number;
    case MYSQL_TYPE_DECIMAL:
    case MYSQL_TYPE_NEWDECIMAL: return column.decimals == 0 ? Kind::Integer : Kind::Number;
    case MYSQL_TYPE_BIT: return column.length == 1 ? Kind::Bit : Kind::Bytes;
    case MYSQL_TYPE_DATE:
    case MYSQL_TYPE_DATETIME:
    case MYSQL_TYPE_TIMESTAMP: return Kind::Date;
    case MYSQL_TYPE_TIME: return Kind::Time;
    default: return column.charsetnr == kBinaryCharacters ? Kind::Bytes : Kind::Text;
  }
}

// Reads a date such as "2024-01-31 13:05:09", or a time such as "13:05:09".
std::optional<DATE> DateOf(std::string_view text, Kind kind) {
  if (kind == Kind::Time && text.starts_with('-')) return -*DateOf(text.substr(1), kind);
  int parts[6] = {};
  const char* at = text.data();
  const char* const end = at + text.size();
  for (int& part : parts) {
    if (at != end) at = std::from_chars(at, end, part).ptr;
    if (at != end) ++at;
  }
  if (kind == Kind::Time) return (parts[0] * 3600 + parts[1] * 60 + parts[2]) / 86400.0;
  return ZRReuse::MakeDateTime(parts[0], parts[1], parts[2], parts[3], parts[4], parts[5]);
}

class Query {
 public:
  // The result is null for a statement that selects nothing, such as an insert.
  explicit Query(MYSQL_RES* result) : result_(result) {
    if (!result) return;
    const MYSQL_FIELD* const columns = mysql_fetch_fields(result);
    for (unsigned i = 0; i < mysql_num_fields(result); ++i) {
      columns_.push_back({platform::FromUtf8(columns[i].name), KindOf(columns[i])});
    }
  }

  bool FetchRow() {
    if (!result_) return false;
    row_ = mysql_fetch_row(result_.get());
    sizes_ = mysql_fetch_lengths(result_.get());
    return row_;
  }

  std::int32_t FieldCount() const { return static_cast<std::int32_t>(columns_.size()); }
  const char16_t* FieldName(std::int32_t column) const { return columns_[column].name.c_str(); }

  std::string_view Bytes(std::int32_t column) const { return {row_[column], sizes_[column]}; }

  // A date that no calendar has, such as 0000-00-00, counts as null.
  bool IsNull(std::int32_t column) const {
    const Kind kind = columns_[column].kind;
    return !row_[column] || (kind == Kind::Date && !DateOf(Bytes(column), kind));
  }

  double Number(std::int32_t column) const {
    const auto bytes = Bytes(column);
    switch (const Kind kind = columns_[column].kind) {
      case Kind::Bit: return bytes == std::string_view("\1");
      case Kind::Date:
      case Kind::Time: return DateOf(bytes, kind).value_or(0);
      default: {
        double number = 0;
        std::from_chars(bytes.data(), bytes.data() + bytes.size(), number);
        return number;
      }
    }
  }

  // Answers nothing for more digits than 64 bits hold.
  std::optional<std::int64_t> WholeNumber(std::int32_t column) const {
    const auto digits = Bytes(column);
    std::int64_t integer;
    const auto result = std::from_chars(digits.data(), digits.data() + digits.size(), integer);
    return result.ec == std::errc() ? std::optional(integer) : std::nullopt;
  }

  std::int64_t Integer(std::int32_t column) const {
    if (columns_[column].kind == Kind::Integer) return WholeNumber(column).value_or(0);
    const double number = Number(column);
    return std::fabs(number) < 0x1p63 ? static_cast<std::int64_t>(number) : 0;
  }

  bool IsText(std::int32_t column) const { return columns_[column].kind == Kind::Text; }

  Variant Value(std::int32_t column) const {
    if (IsNull(column)) return Variant::Null();
    const auto bytes = Bytes(column);
    const double number = Number(column);
    switch (columns_[column].kind) {
      case Kind::Text: return platform::FromUtf8(bytes);
      case Kind::Bytes: return Variant::Bytes(bytes.data(), bytes.size());
      case Kind::Bit: return number != 0;
      case Kind::Date: return Variant::Date(number);
      case Kind::Time:
        // A duration may be negative or longer than a day, which no time of day can show.
        if (number < 0 || number >= 1) return platform::FromUtf8(bytes);
        return Variant::Date(number);
      case Kind::Integer:
        if (const auto integer = WholeNumber(column)) return *integer;
        return platform::FromUtf8(bytes);
      case Kind::Number: break;
    }
    return number;
  }

  // The text lasts until the column is asked for its next one.
  BSTR Text(std::int32_t column) {
    Variant& text = columns_[column].text;
    if (const Kind kind = columns_[column].kind; kind == Kind::Text) {
      platform::FromUtf8(Bytes(column), buffer_);
      text = buffer_;
    } else if (kind == Kind::Bytes) {
      text = ZRReuse::TextOfBytes(Bytes(column));
    } else {
      VariantChangeType(text, Value(column), VT_BSTR);
    }
    return text.bstr;
  }

 private:
  struct Column {
    std::u16string name;
    Kind kind;
    Variant text{};
  };

  struct ResultDeleter {
    void operator()(MYSQL_RES* result) const { mysql_free_result(result); }
  };
  std::unique_ptr<MYSQL_RES, ResultDeleter> result_;
  std::vector<Column> columns_;
  MYSQL_ROW row_ = nullptr;
  const unsigned long* sizes_ = nullptr;
  std::u16string buffer_;
};

thread_local std::u16string lastError;

void KeepError(MYSQL* connection) { lastError = platform::FromUtf8(mysql_error(connection)); }

Query& QueryOf(Handle handle) { return *reinterpret_cast<Query*>(handle); }

// Answers the value of the first item that has one of the names.
std::string Item(const std::vector<platform::ConnectionItem>& items,
                 std::initializer_list<std::u16string_view> names) {
  for (const auto& item : items) {
    for (const auto name : names) {
      if (platform::SameName(item.name, name)) return platform::ToUtf8(item.Value());
    }
  }
  return {};
}

}  // namespace

extern "C" {

Handle Connect(const char16_t* text) {
  const auto items = platform::ConnectionItems(text);
  const auto host = Item(items, {u"Server", u"Host", u"Data Source"});
  const auto port = Item(items, {u"Port"});
  const auto database = Item(items, {u"Database", u"Initial Catalog"});
  const auto user = Item(items, {u"User", u"UID", u"User ID"});
  const auto password = Item(items, {u"Password", u"PWD"});

  // The client library would start by itself, but not safely for several threads.
  lastError.clear();
  static const bool isStarted = mysql_library_init(0, nullptr, nullptr) == 0;
  MYSQL* const connection = isStarted ? mysql_init(nullptr) : nullptr;
  if (!connection) return 0;
  const unsigned readsLocalFiles = 0;  // A server must not get to read this machine's files.
  mysql_options(connection, MYSQL_OPT_LOCAL_INFILE, &readsLocalFiles);
  mysql_options(connection, MYSQL_SET_CHARSET_NAME, "utf8mb4");
  const unsigned connectLimit = 15;  // A server may take the connection and then say nothing.
  mysql_options(connection, MYSQL_OPT_CONNECT_TIMEOUT, &connectLimit);
  const unsigned portNumber = static_cast<unsigned>(std::atoi(port.c_str()));
  if (mysql_real_connect(connection, host.c_str(), user.c_str(), password.c_str(),
                         database.empty() ? nullptr : database.c_str(), portNumber, nullptr, 0)) {
    return reinterpret_cast<Handle>(connection);
  }
  KeepError(connection);
  mysql_close(connection);
  return 0;
}

void Disconnect(Handle connection) {
  if (connection) mysql_close(reinterpret_cast<MYSQL*>(connection));
}

// All rows are taken at once: FetchRow could not tell a failure on the way from their end.
Handle Open(Handle handle, const char16_t* text) {
  auto* const connection = reinterpret_cast<MYSQL*>(handle);
  const auto sql = platform::ToUtf8(text);
  const bool hasRun = mysql_real_query(connection, sql.data(), sql.size()) == 0;
  MYSQL_RES* const result = hasRun ? mysql_store_result(connection) : nullptr;
  KeepError(connection);
  if (!result && mysql_errno(connection) != 0) return 0;
  return reinterpret_cast<Handle>(new Query(result));
}

const char16_t* LastError() { return lastError.c_str(); }

void Close(Handle query) { delete &QueryOf(query); }
bool FetchRow(Handle query) { return QueryOf(query).FetchRow(); }
std::int32_t FieldCount(Handle query) { return QueryOf(query).FieldCount(); }
const char16_t* FieldName(Handle query, std::int32_t column) {
  return QueryOf(query).FieldName(column);
}
bool IsNull(Handle query, std::int32_t column) { return QueryOf(query).IsNull(column); }
bool IsText(Handle query, std::int32_t column) { return QueryOf(query).IsText(column); }
BSTR FieldAsBSTR(Handle query, std::int32_t column) { return QueryOf(query).Text(column); }
const std::byte* FieldAsBlob(Handle query, std::int32_t column, std::int32_t* size) {
  const auto bytes = QueryOf(query).Bytes(column);
  *size = static_cast<std::int32_t>(bytes.size());
  return reinterpret_cast<const std::byte*>(bytes.data());
}
VARIANT_BOOL FieldAsBoolean(Handle query, std::int32_t column) {
  return QueryOf(query).Number(column) != 0 ? -1 : 0;
}
DATE FieldAsDateTime(Handle query, std::int32_t column) { return QueryOf(query).Number(column); }
double FieldAsDouble(Handle query, std::int32_t column) { return QueryOf(query).Number(column); }
std::int64_t FieldAsInt64(Handle query, std::int32_t column) {
  return QueryOf(query).Integer(column);
}
void FieldAsVariant(Handle query, std::int32_t column, VARIANT* value) {
  *value = QueryOf(query).Value(column).Detach();
}

}  // extern "C"
