// Within a text, such as that of a memo box or of a chart's label, an expression stands between
// "[#" and "#]".
#pragma once

#include <string_view>

namespace ZRReuse {

inline constexpr std::u16string_view kOpeningMark = u"[#", kClosingMark = u"#]";

// Calls take(start, end, content) for each pair of marks. The places include the marks, and the
// content is what stands between them.
template <class Take>
void ForEachMarkedPiece(std::u16string_view text, Take take) {
  for (std::size_t start = 0; (start = text.find(kOpeningMark, start)) != text.npos;) {
    const std::size_t first = start + kOpeningMark.size(), last = text.find(kClosingMark, first);
    if (last == text.npos) return;
    const std::size_t end = last + kClosingMark.size();
    take(start, end, text.substr(first, last - first));
    start = end;
  }
}

}  // namespace ZRReuse
