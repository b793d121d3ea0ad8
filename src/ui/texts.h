// Converts the engine's texts to Qt's.
#pragma once

#include <QString>
#include <string_view>

#include "Reuse/Messages/Language.h"

inline QString ToQt(std::u16string_view text) {
  return QString::fromUtf16(text.data(), static_cast<qsizetype>(text.size()));
}
inline QString LanguageText(TextId id) { return ToQt(ZRReuse::GetLangString(id)); }

// Qt reads a tooltip that looks like HTML as HTML. This one shows the text as it stands.
inline QString PlainTooltip(std::u16string_view text) {
  if (text.empty()) return {};
  const char* const lines = text.size() > 60 ? "pre-wrap" : "pre";
  return QString("<p style='white-space:%1'>%2</p>").arg(lines, ToQt(text).toHtmlEscaped());
}
