#include "platform/database/odbc.h"

#include <dlfcn.h>

#include "platform/database/database.h"

namespace platform {

// The driver manager finds its settings at its first use, and does so without a lock. Drivers need
// its second library: without this, each connection of SQLite's would load and unload it.
static void UseManagerOnce() {
  static const bool isUsed [[maybe_unused]] = [] {
    dlopen("libodbcinst.so.2", RTLD_LAZY | RTLD_NODELETE);
    void* first = nullptr;
    return SQL_SUCCEEDED(SQLAllocHandle(SQL_HANDLE_ENV, nullptr, &first)) &&
           SQL_SUCCEEDED(SQLFreeHandle(SQL_HANDLE_ENV, first));
  }();
}

// Making a locale takes long, so all share one. The process's language stays, for the drivers'
// messages.
static locale_t ThePlainLocale() {
  static const locale_t plain = [] {
    const locale_t whole = duplocale(LC_GLOBAL_LOCALE);
    const locale_t changed = newlocale(LC_NUMERIC_MASK | LC_CTYPE_MASK, "C.UTF-8", whole);
    return changed ? changed : whole;
  }();
  return plain;
}

PlainLocale::PlainLocale() : before_(uselocale(ThePlainLocale())) {}

OdbcHandle::OdbcHandle(SQLSMALLINT kind, const OdbcHandle* parent)
    : isNarrow(parent && parent->isNarrow), kind_(kind) {
  UseManagerOnce();
  const auto result = SQLAllocHandle(kind, parent ? parent->handle_ : nullptr, &handle_);
  if (parent) parent->Check(result);
  if (kind == SQL_HANDLE_ENV) {
    SQLSetEnvAttr(handle_, SQL_ATTR_ODBC_VERSION, reinterpret_cast<void*>(SQL_OV_ODBC3), 0);
  }
}

OdbcHandle::~OdbcHandle() {
  if (kind_ == SQL_HANDLE_DBC) SQLDisconnect(handle_);
  SQLFreeHandle(kind_, handle_);
}

// The driver manager would translate the texts of a narrow driver by the process's locale.
void OdbcHandle::Check(SQLRETURN result) const {
  if (SQL_SUCCEEDED(result) || result == SQL_NO_DATA) return;
  SQLINTEGER code;
  SQLSMALLINT length;
  if (isNarrow) {
    char text[SQL_MAX_MESSAGE_LENGTH] = "";
    SQLCHAR state[6];
    SQLGetDiagRec(kind_, handle_, 1, state, &code, Narrow(text), sizeof text, &length);
    throw DatabaseError{FromUtf8(text)};
  }
  char16_t text[SQL_MAX_MESSAGE_LENGTH] = u"";
  SQLWCHAR state[6];
  SQLGetDiagRecW(kind_, handle_, 1, state, &code, Wide(text), std::size(text), &length);
  throw DatabaseError{text};
}

}  // namespace platform
