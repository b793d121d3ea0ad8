// The version and the date of this build of the engine. File and product have the same version.
#pragma once

#include <string>

namespace ZRReuse {

std::u16string GetModuleProductVersionText();  // It has four numbers, as in "6.0.0.1".
inline std::u16string GetModuleFileVersionText() { return GetModuleProductVersionText(); }
std::u16string GetBuildDateText();  // It has the form "2024/01/31".

}  // namespace ZRReuse
