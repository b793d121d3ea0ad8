#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

// Turns "(01)12345678901231(10)AB(21)7" into the identifiers and their data without parentheses.
// The separator ends each field whose length readers don't know. The result is empty unless the
// text begins with an identifier.
std::string ParseGS1Text(std::string_view text, char separator);

}  // namespace ZRReuse
