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
  std::u16string reason;  // in the driver's words
};

class Database {
 public:
  explicit Database(std::u16string_view connectionText);  // as OdbcConnectionText takes it
  ~Database();

  // Rows end before their database does.
  std::unique_ptr<DatabaseRows> Run(std::u16string_view sql);
  // The same with a value for each "?". Null, and nothing has run, when the database takes no
  // values in these places.
  std::unique_ptr<DatabaseRows> RunWithValues(std::u16string_view sql,
                                              const std::vector<std::u16string>& values);

  // How it reads texts and dates in SQL.
  bool BackslashEscapes();
  bool DatesInHashes();
  // The embedded database takes no batch of statements; whoever has one runs them in turn.
  bool TakesOneStatement() const;

 private:
  std::unique_ptr<OdbcHandle> environment_, connection_;
  bool isUtf8_ = false;
};

}  // namespace platform
