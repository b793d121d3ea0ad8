// Paths as the engine's texts hold them: "/" and "\" both separate, "/" is written.
#pragma once

#include <algorithm>
#include <filesystem>
#include <string_view>

#include "platform/text/encoding.h"

namespace platform {

inline std::filesystem::path NativePath(std::u16string_view text) {
  std::string path = ToUtf8(text);
  std::replace(path.begin(), path.end(), '\\', '/');
  return path;
}

inline std::u16string TextOfPath(const std::filesystem::path& path) {
  return FromUtf8(path.native());
}

}  // namespace platform
