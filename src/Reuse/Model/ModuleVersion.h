// Which engine this is. File and product have the version of the build.
#pragma once

#include <string>

namespace ZRReuse {

std::u16string GetModuleProductVersionText();  // four numbers: "6.0.0.1"
inline std::u16string GetModuleFileVersionText() { return GetModuleProductVersionText(); }
std::u16string GetBuildDateText();  // "2024/01/31"

}  // namespace ZRReuse
