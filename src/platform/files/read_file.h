#pragma once

#include <filesystem>
#include <string>

namespace platform {

// Reads the whole file. Throws std::filesystem::filesystem_error, with the code EIO when the file
// was opened but not read, and std::bad_alloc for what memory can't hold and from 4 GiB on.
std::string ReadFile(const std::filesystem::path& file);

}  // namespace platform
