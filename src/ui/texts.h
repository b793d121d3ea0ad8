#pragma once

#include <QString>
#include <string_view>

#include "Reuse/Utility/Language.h"

inline QString ToQt(std::u16string_view text) {
  return QString::fromUtf16(text.data(), static_cast<qsizetype>(text.size()));
}
inline QString LanguageText(std::uint32_t id) { return ToQt(ZRReuse::GetLangString(id)); }
