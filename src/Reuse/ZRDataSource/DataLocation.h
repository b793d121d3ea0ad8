// Where data, templates and pictures lie: in a file or on a web server.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace ZRReuse {

struct DataLocation {
  std::u16string address;  // a path when local, else a URL
  bool isLocal = false;
  std::string method;  // asked for by a location such as "PUT::http://host/x"; else empty

  std::string_view MethodOr(std::string_view usual) const {
    return method.empty() ? usual : method;
  }
};

// True for texts that start with "http:", "https:" or "file:".
bool IsAbsoluteURL(std::u16string_view text);

// None for an empty location. Relative ones are files; with a host page, the address of the web
// page that shows the report, they lie beside it.
std::optional<DataLocation> ResolveDataURL(std::u16string_view location,
                                           std::u16string_view hostPage = {});

}  // namespace ZRReuse
