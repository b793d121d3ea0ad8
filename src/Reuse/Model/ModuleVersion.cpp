#include "Reuse/Model/ModuleVersion.h"

#include <cstdio>
#include <string_view>

#include "platform/text/encoding.h"

namespace ZRReuse {

std::u16string GetModuleProductVersionText() { return platform::FromUtf8(ZR_VERSION); }

std::u16string GetBuildDateText() {
  constexpr std::string_view built = __DATE__;  // It has the form "Jan  1 2024".
  constexpr std::string_view months = "JanFebMarAprMayJunJulAugSepOctNovDec";
  constexpr int month = static_cast<int>(months.find(built.substr(0, 3))) / 3 + 1;
  constexpr int day = (built[4] == ' ' ? 0 : built[4] - '0') * 10 + built[5] - '0';
  char text[sizeof "2024/01/31"];
  std::snprintf(text, sizeof text, "%.4s/%.2d/%.2d", built.data() + 7, month, day);
  return platform::FromUtf8(text);
}

}  // namespace ZRReuse
