#include "Reuse/Messages/ShownLocation.h"

#include <algorithm>

#include "platform/text/locale.h"

namespace ZRReuse {

bool IsSecretName(std::u16string_view name) {
  constexpr std::u16string_view kEnds[] = {u"password", u"passwd", u"pwd",       u"pass", u"token",
                                           u"secret",   u"key",    u"signature", u"sig"};
  return std::ranges::any_of(kEnds, [&](std::u16string_view end) {
    return name.size() >= end.size() &&
           platform::SameName(name.substr(name.size() - end.size()), end);
  });
}

static std::u16string WithoutPassword(std::u16string_view location) {
  std::u16string shown(location);
  const auto scheme = location.find(u"://");
  if (scheme == location.npos) return shown;
  const auto server = location.substr(0, location.find_first_of(u"/?#", scheme + 3));
  const auto colon = server.find(u':', scheme + 3), end = server.rfind(u'@');
  if (end != server.npos && colon < end) shown.replace(colon + 1, end - colon - 1, u"***");
  return shown;
}

std::u16string ShownLocation(std::u16string_view location) {
  std::u16string shown = WithoutPassword(location);
  if (shown.find(u"://") == shown.npos) return shown;
  for (auto mark = shown.find(u'?'); mark != shown.npos; mark = shown.find_first_of(u"&;#", mark)) {
    const auto name = ++mark;
    const auto equals = shown.find_first_of(u"=&;#", name);
    if (equals == shown.npos || shown[equals] != u'=') continue;
    if (!IsSecretName(std::u16string_view(shown).substr(name, equals - name))) continue;
    const auto end = std::min(shown.find_first_of(u"&;#", equals), shown.size());
    if (end > equals + 1) shown.replace(equals + 1, end - equals - 1, kHiddenValue);
  }
  return shown;
}

std::u16string ShownData(std::u16string_view data) {
  constexpr std::size_t kMost = 1000;
  std::u16string shown(data.substr(0, kMost));
  return data.size() < kMost ? shown : shown + u"\r\n...";
}

}  // namespace ZRReuse
