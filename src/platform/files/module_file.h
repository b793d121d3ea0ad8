// Where the engine's own library lies: its companions are looked for beside it.
#pragma once

#include <filesystem>

namespace platform {

const std::filesystem::path& ModuleFile();

}  // namespace platform
