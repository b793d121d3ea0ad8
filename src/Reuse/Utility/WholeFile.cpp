/*
 * Reads and writes whole files, and reports failures as codes or as exceptions. ReadWholeFile and
 * WriteBytesToFile turn file system exceptions into codes; the functions ending in OrThrow hand
 * these codes to ThrowFileError, which returns only on success.
 */
#include "Reuse/Utility/WholeFile.h"

#include <cerrno>
#include <new>

#include "Reuse/Utility/CZRException.h"
#include "Reuse/Utility/FolderPaths.h"
#include "platform/files/path.h"
#include "platform/files/read_file.h"
#include "platform/files/replace_file.h"

namespace ZRReuse {
namespace {

// A full disk, an exceeded quota, an oversized file and an I/O error count as trouble while
// reading or writing. Other errors are taken as a failure to open the file.
bool IsDiskError(const std::error_code& error) {
  for (const int code : {ENOSPC, EDQUOT, EFBIG, EIO}) {
    if (error.value() == code) return true;
  }
  return false;
}

}  // namespace

FileErrorCode ReadWholeFile(std::u16string_view path, std::string& bytes) {
  if (path.empty()) return FileErrorCode::NoFileName;
  try {
    // Assigned only once the file has been read, so after a failure the caller's bytes are as
    // before.
    bytes = platform::ReadFile(platform::NativePath(path));
    return FileErrorCode::Success;
  } catch (const std::filesystem::filesystem_error& error) {
    return IsDiskError(error.code()) ? FileErrorCode::NotRead : FileErrorCode::NotOpenedForReading;
  } catch (const std::bad_alloc&) {
    return FileErrorCode::NoMemory;
  }
}

FileErrorCode WriteBytesToFile(std::u16string_view path, std::string_view bytes) {
  if (path.empty()) return FileErrorCode::NoFileName;
  const std::u16string_view folder = GetFolderOfPath(path);
  // A bare file name has no folder, and nothing is created for it. Otherwise the folders must
  // exist before the file is written.
  if (!folder.empty() && !CreateFolderTree(folder)) return FileErrorCode::NotOpenedForWriting;
  try {
    platform::ReplaceFile(platform::NativePath(path), bytes);
    return FileErrorCode::Success;
  } catch (const std::filesystem::filesystem_error& error) {
    return IsDiskError(error.code()) ? FileErrorCode::NotWritten
                                     : FileErrorCode::NotOpenedForWriting;
  }
}

std::string ReadFileOrThrow(std::u16string_view path) {
  std::string bytes;
  // The argument is evaluated first, so the bytes are filled in when the code is checked.
  ThrowFileError(ReadWholeFile(path, bytes), path);
  return bytes;
}

void WriteFileOrThrow(std::u16string_view path, std::string_view bytes) {
  ThrowFileError(WriteBytesToFile(path, bytes), path);
}

// The numbers choose the message. The path goes along where the trouble lies with a certain file.
void ThrowFileError(FileErrorCode code, std::u16string_view path) {
  switch (code) {
    case FileErrorCode::Success: return;
    case FileErrorCode::NoFileName: throw CZRException(26020);
    case FileErrorCode::NotOpenedForReading: throw CZRException(26013, {path});
    case FileErrorCode::NotRead: throw CZRException(26033, {path});
    case FileErrorCode::NotOpenedForWriting: throw CZRException(26002, {path});
    case FileErrorCode::NotWritten: throw CZRException(26029, {path});
    case FileErrorCode::NoMemory: throw CZRException(26065);
  }
}

}  // namespace ZRReuse
