#include "platform/database/database.h"

#include <algorithm>
#include <clocale>
#include <mutex>
#include <optional>

#include "platform/database/connection_text.h"
#include "platform/database/odbc.h"

namespace platform {
namespace {

// Some drivers set the process's locale when they are loaded. Of threads that connect at the same
// time only the first one sees the host's, so it notes the locale for all of them.
class LocaleKeeper {
 public:
  LocaleKeeper() {
    const std::lock_guard lock(mutex_);
    if (keepers_++ == 0) locale_ = std::setlocale(LC_ALL, nullptr);
  }
  ~LocaleKeeper() {
    const std::lock_guard lock(mutex_);
    --keepers_;
    if (locale_ != std::setlocale(LC_ALL, nullptr)) std::setlocale(LC_ALL, locale_.c_str());
  }

 private:
  static inline std::mutex mutex_;
  static inline int keepers_ = 0;
  static inline std::string locale_;
};

bool FirstValueIs(DatabaseRows& rows, std::size_t column, std::u16string_view expected) {
  if (!rows.Next()) return false;
  const auto value = rows.Value(column);
  const auto* const text = std::get_if<std::u16string_view>(&value);
  return text && *text == expected;
}

}  // namespace

Database::Database(std::u16string_view connectionText)
    : environment_(std::make_unique<OdbcHandle>(SQL_HANDLE_ENV)),
      connection_(std::make_unique<OdbcHandle>(SQL_HANDLE_DBC, environment_.get())) {
  const PlainLocale plain;
  const auto text = OdbcConnectionText(connectionText);
  const LocaleKeeper keeper;
  connection_->isNarrow = text.starts_with(u"Driver={SQLite");
  const auto connect = [](auto function) {
    return [function](void* connection, auto* text, SQLSMALLINT length) {
      return function(connection, nullptr, text, length, nullptr, 0, nullptr, SQL_DRIVER_NOPROMPT);
    };
  };
  // A server that takes the connection and then says nothing counts as missing after so many
  // seconds. Not every driver heeds this; see CONN_TIMEOUT in connection_text.cpp.
  constexpr std::intptr_t kConnectLimit = 15;
  SQLSetConnectAttr(*connection_, SQL_ATTR_LOGIN_TIMEOUT, reinterpret_cast<void*>(kConnectLimit),
                    SQL_IS_UINTEGER);
  connection_->Check(
      connection_->Call(connect(SQLDriverConnect), connect(SQLDriverConnectW), text));

  char driver[256] = "";
  SQLGetInfo(*connection_, SQL_DRIVER_NAME, driver, sizeof driver, nullptr);
  const auto isDriver = [&](std::string_view name) {
    return std::string_view(driver).find(name) != std::string_view::npos;
  };
  connection_->isNarrow = isDriver("sqlite");
  isMySql_ = isDriver("maodbc") || isDriver("myodbc");
  // MariaDB's driver takes many times as long for UTF-16, and drops the sign of times. PostgreSQL's
  // gives the current date for an infinite one.
  traits_ = {.isUtf8 = connection_->isNarrow || isDriver("maodbc"),
             .hasTextTimes = isDriver("maodbc"),
             .hasTextDates = isDriver("psqlodbc")};
}

Database::~Database() = default;

std::unique_ptr<DatabaseRows> Database::Run(std::u16string_view sql) {
  const PlainLocale plain;
  auto statement = std::make_unique<OdbcHandle>(SQL_HANDLE_STMT, connection_.get());
  statement->Check(statement->Call(SQLExecDirect, SQLExecDirectW, sql));
  return std::make_unique<DatabaseRows>(std::move(statement), traits_);
}

std::unique_ptr<DatabaseRows> Database::RunWithValues(std::u16string_view sql,
                                                      const std::vector<std::u16string>& values) {
  const PlainLocale plain;
  auto statement = std::make_unique<OdbcHandle>(SQL_HANDLE_STMT, connection_.get());
  if (!SQL_SUCCEEDED(statement->Call(SQLPrepare, SQLPrepareW, sql))) return nullptr;

  struct BoundValue {
    std::string bytes;
    SQLLEN size;
  };
  std::vector<BoundValue> bound(values.size());
  for (std::size_t i = 0; i < values.size(); ++i) {
    auto& [bytes, size] = bound[i];
    if (statement->isNarrow) {
      bytes = ToUtf8(values[i]);
    } else {
      bytes.assign(reinterpret_cast<const char*>(values[i].data()), 2 * values[i].size());
    }
    size = static_cast<SQLLEN>(bytes.size());
    const auto result =
        SQLBindParameter(*statement, static_cast<SQLUSMALLINT>(i + 1), SQL_PARAM_INPUT,
                         statement->isNarrow ? SQL_C_CHAR : SQL_C_WCHAR,
                         statement->isNarrow ? SQL_VARCHAR : SQL_WVARCHAR,
                         std::max<std::size_t>(1, values[i].size()), 0, bytes.data(), size, &size);
    if (!SQL_SUCCEEDED(result)) return nullptr;
  }
  // Some drivers ask the database only when they have to know the columns.
  SQLSMALLINT columns;
  if (!SQL_SUCCEEDED(SQLNumResultCols(*statement, &columns))) return nullptr;
  statement->Check(SQLExecute(*statement));
  return std::make_unique<DatabaseRows>(std::move(statement), traits_);
}

bool Database::DatesAreTexts() const { return connection_->isNarrow; }
bool Database::TakesOneStatement() const { return connection_->isNarrow; }

bool Database::BackslashEscapes() {
  try {
    return FirstValueIs(*Run(u"select '\\\\'"), 0, u"\\");
  } catch (const DatabaseError&) {
    return false;
  }
}

bool Database::DatesInHashes() {
  constexpr std::size_t kLiteralPrefix = 3;
  const PlainLocale plain;
  auto statement = std::make_unique<OdbcHandle>(SQL_HANDLE_STMT, connection_.get());
  if (!SQL_SUCCEEDED(SQLGetTypeInfo(*statement, SQL_TYPE_TIMESTAMP))) return false;
  DatabaseRows types(std::move(statement), traits_);
  return FirstValueIs(types, kLiteralPrefix, u"#");
}

}  // namespace platform
