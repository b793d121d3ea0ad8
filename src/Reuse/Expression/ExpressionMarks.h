// Within a text, such as that of a memo box or of a chart's label, an expression stands between
// "[#" and "#]".
#pragma once

#include <algorithm>
#include <string_view>

namespace ZRReuse {

inline constexpr std::u16string_view kOpeningMark = u"[#", kClosingMark = u"#]";

// Calls take(start, end, content) for each pair of marks. The places include the marks, and the
// content is what stands between them. An opening mark without a closing one within the longest
// length is plain text.
template <class Take>
void ForEachMarkedPiece(std::u16string_view text, Take take,
                        std::size_t longest = std::u16string_view::npos) {
  for (std::size_t start = 0; (start = text.find(kOpeningMark, start)) != text.npos;) {
    const std::size_t first = start + kOpeningMark.size();
    const std::size_t room = std::min(longest, text.size() - start);
    const std::size_t last = text.substr(0, start + room).find(kClosingMark, first);
    if (last == text.npos) {
      if (room < longest) return;
      start = first;
      continue;
    }
    const std::size_t end = last + kClosingMark.size();
    take(start, end, text.substr(first, last - first));
    start = end;
  }
}

// Answers the place of the colon between an expression and its format, or npos. The content is what
// stands between the marks. A colon in brackets belongs to a name.
inline std::size_t FindFormatColon(std::u16string_view content) {
  for (std::size_t i = 0; (i = content.find_first_of(u"[:", i)) != content.npos; ++i) {
    if (content[i] == u':') return i;
    const std::size_t close = content.find(u']', i);
    if (close != content.npos) i = close;
  }
  return content.npos;
}

}  // namespace ZRReuse
