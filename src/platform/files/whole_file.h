// Files read and written in one go.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace platform {

enum class FileResult { Done, NotOpened, Failed };

// Throws std::bad_alloc for a file that memory can't hold, and from 4 GiB on.
FileResult ReadFile(const std::filesystem::path& file, std::string& bytes);

// The old content stays whole until all the new one is on the disk. The file keeps its
// permissions and owner, and a link to it stays a link.
FileResult WriteFile(const std::filesystem::path& file, std::string_view bytes);

}  // namespace platform
