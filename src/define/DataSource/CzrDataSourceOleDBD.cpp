/*
 * Fetches data through the platform's database class. FetchData connects, splits the query where
 * the database takes one statement at a time, and sends each through Run, which puts in the
 * parameters. The first result that has columns goes to TakeRows, wrapped in FetchedRows. The two
 * visitors turn a database value into a field's content or a variant, one overload for each type a
 * value can have.
 */
#include "define/DataSource/CzrDataSourceOleDBD.h"

#include "Reuse/Messages/Messages.h"
#include "Reuse/ZRDataSource/ConnectionMessages.h"
#include "Reuse/ZRDataSource/SqlBatch.h"
#include "Reuse/ZRDataSource/TextOfBytes.h"
#include "define/Recordset/CZRField.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"

namespace ZRDefine {
namespace {

using platform::DatabaseDate;
using platform::Variant;
using Bytes = std::span<const std::byte>;

struct ValueIntoField {
  CZRField& field;

  // A null value leaves the field untouched.
  void operator()(std::monostate) const {}
  void operator()(std::int64_t value) const { field.PutInteger(value); }
  void operator()(double value) const { field.PutFloat(value); }
  void operator()(bool value) const { field.PutBoolean(value); }
  void operator()(DatabaseDate value) const { field.PutDateTime(value.date); }
  void operator()(platform::DatabaseDuration value) const {
    // A text field shows the duration as the database wrote it, and other fields take it as a
    // number of days.
    if (field.FieldType() == zrftString) return field.PutString(value.text);
    field.PutDateTime(value.days);
  }
  void operator()(std::u16string_view value) const { field.PutDataText(value); }
  void operator()(Bytes value) const {
    if (field.FieldType() == zrftBinary) return field.PutBytes(value);
    // Bytes for a field that isn't binary are decoded as text.
    field.PutString(
        ZRReuse::TextOfBytes({reinterpret_cast<const char*>(value.data()), value.size()}));
  }
};

struct ValueAsVariant {
  Variant operator()(std::monostate) const { return Variant::Null(); }
  Variant operator()(DatabaseDate value) const { return Variant::Date(value.date); }
  Variant operator()(platform::DatabaseDuration value) const { return value.text; }
  Variant operator()(Bytes value) const { return Variant::Bytes(value.data(), value.size()); }
  // Takes the types without an overload of their own, such as numbers and booleans. An exact
  // overload above wins over this template.
  Variant operator()(auto value) const { return Variant(value); }
};

// Only borrows the rows, so they must outlive it. FetchData keeps both within one turn of its
// loop.
class FetchedRows final : public QueryRows {
 public:
  explicit FetchedRows(platform::DatabaseRows& rows) : rows_(rows) {}

  std::vector<platform::Text> ColumnNames() const override {
    return {rows_.ColumnNames().begin(), rows_.ColumnNames().end()};
  }
  bool Next() override { return rows_.Next(); }

  void PutValue(std::size_t column, CZRField& field) override {
    std::visit(ValueIntoField{field}, rows_.Value(column));
  }

  platform::Variant Value(std::size_t column) override {
    return std::visit(ValueAsVariant(), rows_.Value(column));
  }

 private:
  platform::DatabaseRows& rows_;
};

}  // namespace

void CzrDataSourceOleDBD::FetchData() {
  constexpr std::u16string_view kPrefix = u"OLEDB;";
  // This is a view into request_, so cutting off the prefix leaves the request itself unchanged.
  std::u16string_view connection = request_.connection;
  if (platform::StartsWithName(connection, kPrefix)) {
    connection.remove_prefix(kPrefix.size());
  }
  // Being optional lets the connection be made inside its own try block and used after it, so a
  // failed connection and a failed query get different messages.
  std::optional<platform::Database> database;
  try {
    database.emplace(connection);
  } catch (const platform::DatabaseError& error) {
    ZRReuse::ShowConnectionFailure(connection, DataSourceTargetLabel(), error.reason);
    throw ZRReuse::CZRException::AlreadyShown();
  }
  try {
    const auto statements = database->TakesOneStatement() ? ZRReuse::SplitSqlBatch(request_.query)
                                                          : std::vector{request_.query};
    bool hasResult = false;
    for (const auto& statement : statements) {
      const auto rows = Run(*database, statement);
      // Later statements still run for their effects, but their rows are ignored. In "insert;
      // select a; select b" the insert has no columns and is passed over, select a fills the
      // report, and select b only runs.
      if (hasResult || rows->ColumnNames().empty()) continue;
      hasResult = true;
      FetchedRows fetched(*rows);
      TakeRows(fetched);
    }
  } catch (const platform::DatabaseError& error) {
    throw ZRReuse::CZRException(
        ZRReuse::FormatQueryFailure(request_.query, DataSourceTargetLabel(), error.reason));
  }
}

std::unique_ptr<platform::DatabaseRows> CzrDataSourceOleDBD::Run(
    platform::Database& database, std::u16string_view statement) const {
  // Without a colon there is no parameter to put in, so the statement goes out exactly as written.
  if (statement.find(u':') == statement.npos) return database.Run(statement);
  const bool escapes = database.BackslashEscapes();
  std::u16string sql(statement);
  // Comments go before the parameters are looked for, so a colon in a comment is not taken for a
  // reference.
  if (database.HasHashComments()) sql = ZRReuse::WithoutHashComments(sql, escapes);
  const auto query = RealizeQuery(sql, {.datesInHashes = database.DatesInHashes(),
                                        .datesAreTexts = database.DatesAreTexts(),
                                        .backslashEscapes = escapes});
  if (!query.values.empty()) {
    // A null answer means that the values were not bound, and the statement below then carries
    // them as literals.
    if (auto rows = database.RunWithValues(query.markedSql, query.values)) return rows;
  }
  return database.Run(query.sql);
}

}  // namespace ZRDefine
