// The beginning of a connection text says which kind of data source it stands for.
#pragma once

#include <string_view>

#include "platform/text/locale.h"

namespace ZRReuse {

enum class ZRDataSourceKind { None, Database, DataText, MySqlLibrary, OracleLibrary };

inline ZRDataSourceKind DataSourceKindOf(std::u16string_view connection) {
  const auto startsWith = [&](std::u16string_view word) {
    return platform::StartsWithName(connection, word);
  };
  if (connection.empty()) return ZRDataSourceKind::None;
  if (startsWith(u"XML") || startsWith(u"TXT")) return ZRDataSourceKind::DataText;
  if (startsWith(u"MYSQL")) return ZRDataSourceKind::MySqlLibrary;
  if (startsWith(u"ORACL")) return ZRDataSourceKind::OracleLibrary;
  return ZRDataSourceKind::Database;
}

}  // namespace ZRReuse
