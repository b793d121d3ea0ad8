// The user's own folders.
#pragma once

#include <filesystem>

namespace platform {

std::filesystem::path HomeFolder();  // It is "/" when the user has none.
std::filesystem::path DataFolder();  // Programs keep there what they remember.
std::filesystem::path DocumentsFolder();
std::filesystem::path NewTemporaryFolder();  // Makes a folder that nobody else can look into.

}  // namespace platform
