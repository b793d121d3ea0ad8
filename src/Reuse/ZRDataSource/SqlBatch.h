// What some databases need done to the text of a query.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace ZRReuse {

// SQLite takes one statement at a time. Cuts at the semicolons outside quotes, comments and the
// bodies of triggers. Comments and empty statements are left out.
std::vector<std::u16string> SplitSqlBatch(std::u16string_view batch);

// With MySQL a comment may begin with "#", too. Leaves these comments out.
std::u16string WithoutHashComments(std::u16string_view query, bool backslashEscapes);

}  // namespace ZRReuse
