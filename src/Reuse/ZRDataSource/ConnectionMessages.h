// What users read about connections and queries that failed.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

// Asterisks take the place of users and passwords.
std::u16string MaskCredentials(std::u16string_view connectionText);

// Target says whose data were wanted and may be empty; the reason is the database's own.
void ShowConnectionFailure(std::u16string_view connectionText, std::u16string_view target,
                           std::u16string_view reason);
std::u16string FormatQueryFailure(std::u16string_view query, std::u16string_view target,
                                  std::u16string_view reason);

}  // namespace ZRReuse
