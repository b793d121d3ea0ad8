#include "Reuse/ZRDataSource/DataLocation.h"

#include <algorithm>
#include <charconv>

#include "platform/text/encoding.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

bool IsDrivePath(std::u16string_view text) {
  return text.size() > 2 && text[1] == u':' && (text[2] == u'\\' || text[2] == u'/');
}

// Takes a method such as "PUT::" from the front of the location. Only letters make a method, so
// that nothing else gets into the first line of a request.
std::string TakeMethod(std::u16string_view& location) {
  const std::size_t end = location.find(u"::");
  if (end < 3 || end > 9) return {};
  const std::u16string_view method = location.substr(0, end);
  if (!std::all_of(method.begin(), method.end(), platform::IsAsciiLetter)) return {};
  location.remove_prefix(end + 2);
  return {method.begin(), method.end()};
}

// The address "file:///C:/a%20b" names the path "C:/a b", and "file:///a" names "/a".
std::u16string PathOfFileUrl(std::u16string_view url) {
  const std::string escaped = platform::ToUtf8(url.substr(5));
  std::string path;
  for (std::size_t i = 0; i < escaped.size(); ++i) {
    const std::string_view digits = std::string_view(escaped).substr(i + 1, 2);
    const char* end = digits.data() + digits.size();
    unsigned char byte = 0;
    if (escaped[i] == '%' && digits.size() == 2 &&
        std::from_chars(digits.data(), end, byte, 16).ptr == end) {
      path += static_cast<char>(byte);
      i += 2;
    } else {
      path += escaped[i];
    }
  }
  if (path.starts_with("//localhost/")) path.erase(2, 9);
  if (path.starts_with("//")) path.erase(0, 2);
  const std::u16string result = platform::FromUtf8(path);
  return result.starts_with(u'/') && IsDrivePath(result.substr(1)) ? result.substr(1) : result;
}

bool IsAbsoluteURL(std::u16string_view text) {
  return platform::StartsWithName(text, u"http:") || platform::StartsWithName(text, u"https:") ||
         platform::StartsWithName(text, u"file:");
}

}  // namespace

std::optional<DataLocation> ResolveDataURL(std::u16string_view location) {
  if (location.empty()) return {};
  std::u16string_view url = location;
  std::string method = TakeMethod(url);
  if (!IsAbsoluteURL(url)) return DataLocation{std::u16string(location), true, {}};
  const bool isFile = platform::StartsWithName(url, u"file:");
  return DataLocation{isFile ? PathOfFileUrl(url) : std::u16string(url), isFile, std::move(method)};
}

}  // namespace ZRReuse
