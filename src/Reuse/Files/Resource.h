// Files of res/ that the build compiles into the engine.
#pragma once

#include <string_view>

namespace ZRReuse {

// Answers the content of res/NAME for a name such as "texts/zh-CN.txt". The data is null when there
// is no such file.
std::string_view Resource(std::string_view name);

}  // namespace ZRReuse
