// Connection texts: items such as "Server=host;UID=report", of ODBC, OLE DB and ADO alike.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct ConnectionItem {
  std::u16string_view name;
  std::u16string_view written;  // This is the value with its quotes or braces.

  std::u16string Value() const;
};
// The items are views into the text. A piece without "=" is no item.
std::vector<ConnectionItem> ConnectionItems(std::u16string_view text);

// Answers the text by which ODBC reaches the database, with a driver that this system has. The path
// of a file stands for an SQLite database. Throws DatabaseError when no driver fits.
std::u16string OdbcConnectionText(std::u16string_view text);

}  // namespace platform
