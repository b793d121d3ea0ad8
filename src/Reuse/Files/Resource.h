// Files of res/ that the build compiles into the engine.
#pragma once

#include <string_view>

namespace ZRReuse {

// The content of res/NAME, as in "texts/zh-CN.txt"; null data when there is no such file.
std::string_view Resource(std::string_view name);

}  // namespace ZRReuse
