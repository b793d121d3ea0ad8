#pragma once

#include <filesystem>
#include <span>
#include <string_view>

namespace platform {

// Writes a whole file so that a failure, which throws std::filesystem::filesystem_error, leaves
// the old content. The file keeps its mode, and a link stays a link. Only what no new file can
// replace (a device, a file in a folder closed to writing) is overwritten in place.
void ReplaceFile(const std::filesystem::path& file, std::string_view content);

struct NewContent {
  std::filesystem::path file;
  std::string_view content;
};
// Replaces files that belong together: none changes before all are on the disk.
void ReplaceFiles(std::span<const NewContent> files);

}  // namespace platform
