// Paths and web addresses in messages.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

// Asterisks take the place of the password in "https://user:password@host/".
inline std::u16string ShownLocation(std::u16string_view location) {
  std::u16string shown(location);
  const auto scheme = location.find(u"://");
  if (scheme == location.npos) return shown;
  const auto server = location.substr(0, location.find_first_of(u"/?#", scheme + 3));
  const auto colon = server.find(u':', scheme + 3), end = server.rfind(u'@');
  if (end != server.npos && colon < end) shown.replace(colon + 1, end - colon - 1, u"***");
  return shown;
}

}  // namespace ZRReuse
