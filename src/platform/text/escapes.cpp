/*
 * Rewrites a text character by character so that it fits on one line, and turns it back.
 */
#include "platform/text/escapes.h"

namespace platform {

std::u16string WithBackslashEscapes(std::u16string_view text) {
  std::u16string escaped;
  for (const char16_t c : text) {
    if (c == u'\n') {
      escaped += u"\\n";
    } else if (c == u'\\') {
      // Otherwise a backslash before an n would come back as a line feed.
      escaped += u"\\\\";
    } else {
      escaped += c;
    }
  }
  return escaped;
}

std::u16string WithoutBackslashEscapes(std::u16string_view text) {
  std::u16string plain;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // A backslash at the very end escapes nothing and stays.
    if (text[i] != u'\\' || i + 1 == text.size()) {
      plain += text[i];
    } else {
      const char16_t c = text[++i];
      plain += c == u'n' ? u'\n' : c == u'r' ? u'\r' : c == u't' ? u'\t' : c;
    }
  }
  return plain;
}

}  // namespace platform
