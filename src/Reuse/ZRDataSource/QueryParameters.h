// Puts the values of parameters into the text of a query. ":Name" stands for the value as an SQL
// literal, and "::Name" for its plain text.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ZRReuse {

struct SqlDialect {
  bool datesInHashes = false;     // A date is written #2024-01-31#, not '2024-01-31'.
  bool datesAreTexts = false;     // A date is compared as a text, without a time when it has none.
  bool backslashEscapes = false;  // A backslash in a text escapes the next character.
};

// Describes the place in a query where a value is to go.
struct SqlPlace {
  char16_t quote = 0;  // This character ends the quoted text or name around it; 0 outside.
  bool isRaw = false;  // The value goes in without quotes of its own.
  SqlDialect dialect{};
};

struct QueryValue {
  std::u16string sql;
  std::optional<std::u16string> text{};  // A database can bind this in place of the literal.
};
// When the callback answers no value, the reference stays in the query as it was written.
using ZRQueryParameterCallback =
    std::function<std::optional<QueryValue>(std::u16string_view name, const SqlPlace& place)>;

struct RealizedQuery {
  std::u16string sql;  // This form has all values as literals.
  // This form has a "?" for each of the values, for a database that can bind them. It must not be
  // used when there are no values.
  std::u16string markedSql;
  std::vector<std::u16string> values;
};
// References within comments are left alone.
RealizedQuery OLEDB_RealizeQuerySQL(std::u16string_view query, const SqlDialect& dialect,
                                    const ZRQueryParameterCallback& valueOf);

}  // namespace ZRReuse
