#include "Reuse/ZRDataSource/DataLocation.h"

#include <algorithm>
#include <charconv>

#include "platform/text/encoding.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

constexpr auto npos = std::u16string_view::npos;

bool HasScheme(std::u16string_view text, std::u16string_view scheme) {
  return platform::SameName(text.substr(0, scheme.size()), scheme);
}

bool IsDrivePath(std::u16string_view text) {
  return text.size() > 2 && text[1] == u':' && (text[2] == u'\\' || text[2] == u'/');
}

bool IsLetter(char16_t c) {
  c |= 0x20;
  return c >= u'a' && c <= u'z';
}

// The method in front of "::", which leaves the location; only words can be methods.
std::string TakeMethod(std::u16string_view& location) {
  const std::size_t end = location.find(u"::");
  if (end == npos || end < 3 || end > 9) return {};
  const std::u16string_view method = location.substr(0, end);
  if (!std::all_of(method.begin(), method.end(), IsLetter)) return {};
  location.remove_prefix(end + 2);
  return {method.begin(), method.end()};
}

// A folder or file name never counts: "data.php" lies beside the page, "host.name/x" does not.
bool StartsWithHostName(std::u16string_view location) {
  const std::u16string_view first = location.substr(0, location.find(u'/'));
  if (first.size() == location.size()) return false;
  for (std::size_t i = 2; i + 1 < first.size(); ++i) {
    if (first[i] == u'.' && first[i - 1] != u'.' && first[i + 1] != u'.') return true;
  }
  return false;
}

// "file:///C:/a%20b" is C:/a b, "file:///a" is /a.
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

// "/x" lies at the root of the page's server or drive, "x" beside the page.
std::u16string ResolveAgainstFile(std::u16string_view location, const std::u16string& page) {
  if (location.starts_with(u'/')) return page.substr(0, IsDrivePath(page) ? 2 : 0).append(location);
  return page.substr(0, page.rfind(u'/') + 1).append(location);
}

std::u16string ResolveAgainstHostPage(std::u16string_view location, std::u16string_view page) {
  page = page.substr(0, page.find_first_of(u"?#"));
  const std::u16string scheme(page.substr(0, page.find(u':') + 1));
  if (location.starts_with(u"//")) return scheme + std::u16string(location);
  if (StartsWithHostName(location)) return (scheme + u"//").append(location);
  const std::size_t host = scheme.size() + 2;
  const std::size_t root = std::min(page.find(u'/', host), page.size());
  std::u16string result(page.substr(0, root));
  if (location.starts_with(u'/')) return result.append(location);
  if (root < page.size()) result = page.substr(0, page.rfind(u'/'));
  return (result + u'/').append(location);
}

}  // namespace

bool IsAbsoluteURL(std::u16string_view text) {
  return HasScheme(text, u"http:") || HasScheme(text, u"https:") || HasScheme(text, u"file:");
}

std::optional<DataLocation> ResolveDataURL(std::u16string_view location,
                                           std::u16string_view hostPage) {
  if (location.empty()) return {};
  const bool hosted = IsAbsoluteURL(hostPage) && !IsDrivePath(location);
  DataLocation result;
  std::u16string_view rest = location;
  std::string method = TakeMethod(rest);
  if (hosted || IsAbsoluteURL(rest)) {
    result.method = std::move(method);
    location = rest;
  }
  if (HasScheme(location, u"file:")) {
    result.address = PathOfFileUrl(location);
  } else if (!hosted || IsAbsoluteURL(location)) {
    result.address = location;
  } else if (HasScheme(hostPage, u"file:")) {
    result.address = ResolveAgainstFile(location, PathOfFileUrl(hostPage));
  } else {
    result.address = ResolveAgainstHostPage(location, hostPage);
  }
  result.isLocal = !IsAbsoluteURL(result.address);
  return result;
}

}  // namespace ZRReuse
