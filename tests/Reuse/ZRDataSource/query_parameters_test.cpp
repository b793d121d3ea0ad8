#include <gtest/gtest.h>

#include "Reuse/ZRDataSource/QueryParameters.h"
#include "platform/text/encoding.h"

namespace ZRReuse {
namespace {

TEST(QueryParameters, AreFoundWhereTheyStand) {
  // Each reference becomes its name with the place: Q for the quote around it, R for a raw one.
  const auto valueOf = [](std::u16string_view name,
                          const SqlPlace& place) -> std::optional<QueryValue> {
    if (name == u"text" || name == u"Unknown") return std::nullopt;
    if (name == u"Debt") return QueryValue{u"-3"};
    std::u16string sql(name);
    if (place.quote) sql.append(u"/Q").append(1, place.quote);
    if (place.isRaw) sql += u"/R";
    return QueryValue{sql, name == u"T" ? std::optional<std::u16string>(u"value") : std::nullopt};
  };
  const struct {
    std::u16string_view query, sql, markedSql;
    std::size_t values = 0;
    bool backslashEscapes = false;
  } cases[] = {
      {u"select 1", u"select 1", u"select 1"},
      {u"a=:A", u"a=A", u"a=A"},
      {u"a-:Debt and b=:Debt", u"a- -3 and b=-3", u"a- -3 and b=-3"},
      {u"a=:单价+::B where t='10:30'", u"a=单价+B/R where t='10:30'",
       u"a=单价+B/R where t='10:30'"},
      {u"x::text :Unknown :", u"x::text :Unknown :", u"x::text :Unknown :"},
      {u"':A' \":A\" `::A` [::A] :A", u"'A/Q'' \"A/Q\"\" `A/Q`/R` [A/Q]/R] A",
       u"'A/Q'' \"A/Q\"\" `A/Q`/R` [A/Q]/R] A"},
      {u"'it''s \" :A' :A", u"'it''s \" A/Q'' A", u"'it''s \" A/Q'' A"},
      {u"'\\':A", u"'\\'A", u"'\\'A"},
      {u"'\\':A", u"'\\'A/Q'", u"'\\'A/Q'", 0, true},
      {u"-- don't :A\n:A /* ' :A */ :A /* :A", u"-- don't :A\nA /* ' :A */ A /* :A",
       u"-- don't :A\nA /* ' :A */ A /* :A"},
      {u"a#:A", u"a#A", u"a#A"},
      {u"a=:T and b=:A and c in (:T)", u"a=T and b=A and c in (T)", u"a=? and b=A and c in (?)", 2},
      {u"a ? :T", u"a ? T", u"a ? ?", 0},  // a mark of the query's own: nothing can be bound
  };
  for (const auto& [query, sql, markedSql, values, backslashEscapes] : cases) {
    SCOPED_TRACE(platform::ToUtf8(query));
    const auto realized =
        OLEDB_RealizeQuerySQL(query, {.backslashEscapes = backslashEscapes}, valueOf);
    EXPECT_EQ(realized.sql, sql);
    EXPECT_EQ(realized.markedSql, markedSql);
    EXPECT_EQ(realized.values.size(), values);
  }
}

}  // namespace
}  // namespace ZRReuse
