// The user's own folders.
#pragma once

#include <filesystem>

namespace platform {

std::filesystem::path HomeFolder();  // "/" when the user has none
std::filesystem::path DataFolder();  // where programs keep what they remember
std::filesystem::path DocumentsFolder();
std::filesystem::path NewTemporaryFolder();  // that nobody else can look into

}  // namespace platform
