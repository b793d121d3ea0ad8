// The messages about connections and queries that have failed. They show no user and no password.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

// Answers the connection text with asterisks in place of users and passwords.
std::u16string MaskCredentials(std::u16string_view connectionText);

// The target says whose data were wanted, and the reason is the database's own. Both may be empty.
void ShowConnectionFailure(std::u16string_view connectionText, std::u16string_view target,
                           std::u16string_view reason);
std::u16string FormatQueryFailure(std::u16string_view query, std::u16string_view target,
                                  std::u16string_view reason);

}  // namespace ZRReuse
