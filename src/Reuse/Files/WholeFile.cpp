/*
 * Reads and writes files whole and turns file system exceptions into codes, or into a CZRException
 * with a text for the user. Each throwing function passes its code to ThrowFileError, the one
 * place where a code becomes a message, and which returns quietly on Success. Writing first makes
 * the folder of the path and then replaces the file. Errors of the disk itself are told apart from
 * a file that could not be opened.
 */
#include "Reuse/Files/WholeFile.h"

#include <cerrno>
#include <new>
#include <vector>

#include "Reuse/Files/FolderPaths.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Messages/ShownLocation.h"
#include "platform/files/path.h"
#include "platform/files/read_file.h"
#include "platform/files/replace_file.h"
#include "user_texts.h"

namespace ZRReuse {
namespace {

// These codes choose between two messages: with one of them the reading or writing itself failed,
// and with any other the file counts as not opened.
bool IsDiskError(const std::error_code& error) {
  for (const int code : {ENOSPC, EDQUOT, EFBIG, EIO}) {
    if (error.value() == code) return true;
  }
  return false;
}

// An address such as "ftp://host/a" is no path, though the system would take it for one and make a
// folder "ftp:". A single letter before the colon is a drive.
bool IsAddress(std::u16string_view path) {
  const std::size_t end = path.find(u"://");
  return end != path.npos && end > 1 && path.find_first_of(u"/\\") > end;
}

FileErrorCode CreateFolderOf(std::u16string_view path) {
  if (path.empty()) return FileErrorCode::NoFileName;
  if (IsAddress(path)) return FileErrorCode::NotOpenedForWriting;
  const std::u16string_view folder = GetFolderOfPath(path);
  return folder.empty() || CreateFolderTree(folder) ? FileErrorCode::Success
                                                    : FileErrorCode::NotOpenedForWriting;
}

FileErrorCode CodeOfWriting(const std::filesystem::filesystem_error& error) {
  return IsDiskError(error.code()) ? FileErrorCode::NotWritten : FileErrorCode::NotOpenedForWriting;
}

}  // namespace

FileErrorCode ReadWholeFile(std::u16string_view path, std::string& bytes) {
  if (path.empty()) return FileErrorCode::NoFileName;
  try {
    // When ReadFile throws, the assignment does not happen and the caller's bytes keep what they
    // held.
    bytes = platform::ReadFile(platform::NativePath(path));
    return FileErrorCode::Success;
  } catch (const std::filesystem::filesystem_error& error) {
    return IsDiskError(error.code()) ? FileErrorCode::NotRead : FileErrorCode::NotOpenedForReading;
  } catch (const std::bad_alloc&) {
    return FileErrorCode::NoMemory;
  }
}

FileErrorCode WriteBytesToFile(std::u16string_view path, std::string_view bytes) {
  const FileErrorCode code = CreateFolderOf(path);
  if (code != FileErrorCode::Success) return code;
  try {
    platform::ReplaceFile(platform::NativePath(path), bytes);
    return FileErrorCode::Success;
  } catch (const std::filesystem::filesystem_error& error) {
    return CodeOfWriting(error);
  }
}

std::string ReadFileOrThrow(std::u16string_view path) {
  std::string bytes;
  ThrowFileError(ReadWholeFile(path, bytes), path);
  return bytes;
}

void WriteFileOrThrow(std::u16string_view path, std::string_view bytes) {
  ThrowFileError(WriteBytesToFile(path, bytes), path);
}

void WriteFilesOrThrow(std::span<const FileBytes> files) {
  std::vector<platform::NewContent> contents;
  for (const auto& [path, bytes] : files) {
    // The folders for all of the paths are made before any file is replaced, so a bad path ends
    // the call while the old contents are untouched. Folders made by then remain.
    ThrowFileError(CreateFolderOf(path), path);
    contents.push_back({platform::NativePath(path), bytes});
  }
  try {
    platform::ReplaceFiles(contents);
  } catch (const std::filesystem::filesystem_error& error) {
    // The batch has many paths, so the message names the one that the exception carries.
    ThrowFileError(CodeOfWriting(error), platform::TextOfPath(error.path1()));
  }
}

void ThrowFileError(FileErrorCode code, std::u16string_view path) {
  const std::u16string shown = ShownLocation(path);
  switch (code) {
    case FileErrorCode::Success: return;
    case FileErrorCode::NoFileName: throw CZRException(TextId::NoFileName);
    case FileErrorCode::NotOpenedForReading:
      throw CZRException(TextId::FileNotOpenedForReading, {shown});
    case FileErrorCode::NotRead: throw CZRException(TextId::FileNotRead, {shown});
    case FileErrorCode::NotOpenedForWriting:
      throw CZRException(TextId::FileNotOpenedForWriting, {shown});
    case FileErrorCode::NotWritten: throw CZRException(TextId::FileNotWritten, {shown});
    case FileErrorCode::NoMemory: throw CZRException(TextId::OutOfMemory);
  }
}

}  // namespace ZRReuse
