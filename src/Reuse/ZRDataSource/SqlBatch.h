// Several statements in one query, for the embedded database, which takes one at a time.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace ZRReuse {

// Cuts at the semicolons outside quotes, comments and the bodies of triggers. Comments and empty
// statements are left out.
std::vector<std::u16string> SplitSqlBatch(std::u16string_view batch);

}  // namespace ZRReuse
