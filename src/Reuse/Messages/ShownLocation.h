// Paths, web addresses and data as messages show them: without passwords, and not at any length.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

inline constexpr std::u16string_view kHiddenValue = u"******";

// Answers whether settings and arguments of this name hold a password or the like, such as
// "access_token" and "Database Password".
bool IsSecretName(std::u16string_view name);

// Asterisks take the place of the password in "https://user:password@host/", and of the arguments
// with secret names.
std::u16string ShownLocation(std::u16string_view location);

// Answers the first 1,000 characters.
std::u16string ShownData(std::u16string_view data);

}  // namespace ZRReuse
