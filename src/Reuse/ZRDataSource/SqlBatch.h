// SQLite takes one statement at a time, so a query that has several must be cut apart for it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace ZRReuse {

// Cuts at the semicolons outside quotes, comments and the bodies of triggers. Comments and empty
// statements are left out.
std::vector<std::u16string> SplitSqlBatch(std::u16string_view batch);

}  // namespace ZRReuse
