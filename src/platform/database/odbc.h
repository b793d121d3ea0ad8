// What the files of this folder share of ODBC; no other folder includes it.
#pragma once

#include <locale.h>
#include <sql.h>
#include <sqlext.h>

#include <string>
#include <string_view>

#include "platform/text/encoding.h"

namespace platform {

inline SQLWCHAR* Wide(const char16_t* text) {
  return reinterpret_cast<SQLWCHAR*>(const_cast<char16_t*>(text));
}
inline SQLCHAR* Narrow(const char* text) {
  return reinterpret_cast<SQLCHAR*>(const_cast<char*>(text));
}

// Drivers and their manager read numbers and compare names by the locale. While an object of this
// class lives, its thread has plain ones, whatever the host's process has. Only calls of drivers
// stand under it, never a host's handler.
class PlainLocale {
 public:
  PlainLocale();
  PlainLocale(const PlainLocale&) = delete;
  PlainLocale& operator=(const PlainLocale&) = delete;
  ~PlainLocale() { uselocale(before_); }

 private:
  const locale_t before_;
};

class OdbcHandle {
 public:
  // Throws DatabaseError.
  explicit OdbcHandle(SQLSMALLINT kind, const OdbcHandle* parent = nullptr);
  OdbcHandle(const OdbcHandle&) = delete;
  OdbcHandle& operator=(const OdbcHandle&) = delete;
  ~OdbcHandle();
  operator void*() const { return handle_; }

  // Throws what the driver says about the last call, unless that succeeded.
  void Check(SQLRETURN result) const;

  // Calls the narrow or the wide function with the text, whichever the driver has.
  template <class NarrowCall, class WideCall>
  SQLRETURN Call(NarrowCall narrowCall, WideCall wideCall, std::u16string_view text) const {
    if (isNarrow) return narrowCall(handle_, Narrow(ToUtf8(text).c_str()), SQL_NTS);
    return wideCall(handle_, Wide(std::u16string(text).c_str()), SQL_NTS);
  }

  bool isNarrow = false;  // The driver takes and gives no texts but UTF-8, as SQLite's does.

 private:
  const SQLSMALLINT kind_;
  void* handle_ = nullptr;
};

}  // namespace platform
