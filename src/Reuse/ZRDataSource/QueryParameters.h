// Parameters in the text of a query: ":Name" stands for the value, "::Name" for its plain text.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ZRReuse {

struct SqlDialect {
  bool datesInHashes = false;     // #2024-01-31# for '2024-01-31'
  bool backslashEscapes = false;  // \\ and \' in texts
};

// Where a value goes in a query.
struct SqlPlace {
  char16_t quote = 0;  // ends the text or name that the place is in; 0 outside
  bool isRaw = false;  // goes in without quotes of its own
  SqlDialect dialect{};
};

struct QueryValue {
  std::u16string sql;
  std::optional<std::u16string> text{};  // the same as a value to be bound
};
// None leaves the reference as it stands.
using ZRQueryParameterCallback =
    std::function<std::optional<QueryValue>(std::u16string_view name, const SqlPlace& place)>;

struct RealizedQuery {
  std::u16string sql;  // complete by itself
  // The same for a database that takes values apart: "?" stands for each. Not without values.
  std::u16string markedSql;
  std::vector<std::u16string> values;
};
// References in comments stay.
RealizedQuery OLEDB_RealizeQuerySQL(std::u16string_view query, const SqlDialect& dialect,
                                    const ZRQueryParameterCallback& valueOf);

}  // namespace ZRReuse
