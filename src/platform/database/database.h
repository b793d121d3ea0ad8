// Queries on databases through ODBC. Failures throw DatabaseError.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/database/database_rows.h"

namespace platform {

class OdbcHandle;

struct DatabaseError {
  std::u16string reason;  // The reason is in the driver's words.
};

class Database {
 public:
  // The text is any that OdbcConnectionText takes.
  explicit Database(std::u16string_view connectionText);
  ~Database();

  // The rows must be destroyed before their database.
  std::unique_ptr<DatabaseRows> Run(std::u16string_view sql);
  // Runs the query with a value for each "?". When the database takes no values in these places,
  // nothing runs and the answer is null.
  std::unique_ptr<DatabaseRows> RunWithValues(std::u16string_view sql,
                                              const std::vector<std::u16string>& values);

  // These tell how the database reads texts and dates in SQL.
  bool BackslashEscapes();
  bool HasHashComments() const { return isMySql_; }
  bool DatesInHashes();
  bool DatesAreTexts() const;  // SQLite compares dates as texts.
  // SQLite takes no batch of statements; whoever has one runs them in turn.
  bool TakesOneStatement() const;

 private:
  std::unique_ptr<OdbcHandle> environment_, connection_;
  DriverTraits traits_;
  bool isMySql_ = false;
};

}  // namespace platform
