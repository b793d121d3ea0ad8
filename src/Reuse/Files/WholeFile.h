// Files read and written in one go, with failures that the user can understand.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace ZRReuse {

enum class FileErrorCode : std::int32_t {
  Success = 0,
  NoFileName = 2,
  NotOpenedForReading = 3,
  NotRead = 4,
  NotOpenedForWriting = 5,  // A folder that could not be created counts too.
  NotWritten = 6,
  NoMemory = 7,
};

FileErrorCode ReadWholeFile(std::u16string_view path, std::string& bytes);
// Creates the folders on the way. The old content stays whole until the new one is.
FileErrorCode WriteBytesToFile(std::u16string_view path, std::string_view bytes);

// These two throw a CZRException that names the file.
std::string ReadFileOrThrow(std::u16string_view path);
void WriteFileOrThrow(std::u16string_view path, std::string_view bytes);

struct FileBytes {
  std::u16string path;
  std::string_view bytes;
};
// Writes all of the files, or none when one fails.
void WriteFilesOrThrow(std::span<const FileBytes> files);

// It throws nothing for Success.
void ThrowFileError(FileErrorCode code, std::u16string_view path);

}  // namespace ZRReuse
