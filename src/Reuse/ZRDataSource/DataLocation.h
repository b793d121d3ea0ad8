// Data, templates and pictures are named by a location, which leads to a file or to a web server.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace ZRReuse {

struct DataLocation {
  std::u16string address;  // It is a path when the location is local, else a URL.
  bool isLocal = false;
  std::string method;  // Only a location such as "PUT::http://host/x" names one.

  std::string_view MethodOr(std::string_view usual) const {
    return method.empty() ? usual : method;
  }
};

// A location that begins with "http:" or "https:" lies on a server. Any other is a path, or a
// "file:" address of one. An empty location has no result.
std::optional<DataLocation> ResolveDataURL(std::u16string_view location);

}  // namespace ZRReuse
