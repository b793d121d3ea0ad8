/*
 * Cuts paths into folder and file name, looks for and creates folders, and makes file names out of
 * free text. The functions that cut a path answer views into it, so its text must outlive them.
 */
#include "Reuse/Files/FolderPaths.h"

#include <algorithm>
#include <iterator>

#include "platform/files/path.h"
#include "platform/text/characters.h"
#include "platform/text/encoding.h"

namespace ZRReuse {

constexpr std::u16string_view kSeparators = u"/\\";

std::u16string_view GetFolderOfPath(std::u16string_view path) {
  const std::size_t separator = path.find_last_of(kSeparators);
  return separator == path.npos ? std::u16string_view() : path.substr(0, separator);
}

std::u16string_view GetFileNameOfPath(std::u16string_view path) {
  // Without a separator npos + 1 wraps to 0, and the whole path is the name.
  return path.substr(path.find_last_of(kSeparators) + 1);
}

bool HasFileExtension(std::u16string_view path) {
  const std::u16string_view name = GetFileNameOfPath(path);
  const std::size_t point = name.rfind(u'.');
  if (point == name.npos) return false;
  const std::u16string_view end = name.substr(point + 1);
  if (end.empty() || std::ranges::any_of(end, platform::IsWhiteSpace)) return false;
  const bool isSerialNumber = end.size() == 3 && std::ranges::all_of(end, platform::IsDigit);
  // A point between two digits belongs to a number, as in "Version 1.5", unless exactly three
  // digits end the name, as in "Scan2.001".
  const bool isInNumber = point > 0 && platform::IsDigit(name[point - 1]) &&
                          platform::IsDigit(end.front());
  return isSerialNumber || !isInNumber;
}

bool FileExists(std::u16string_view path) {
  std::error_code error;
  return std::filesystem::exists(platform::NativePath(path), error);
}

bool CreateFolderTree(std::u16string_view path) {
  std::error_code error;
  std::filesystem::create_directories(platform::NativePath(path), error);
  // create_directories answers false for a folder that was there before, so the result comes from
  // a look afterwards.
  return FileExists(path);
}

std::u16string KeepFileNameChars(std::u16string_view text) {
  std::u16string name;
  std::copy_if(text.begin(), text.end(), std::back_inserter(name), IsFileNameChar);
  return name;
}

std::u16string FileNameOfTitle(std::u16string_view title) {
  // The limit counts bytes, not characters: a Chinese character mostly takes three in UTF-8, so
  // about 66 of them remain.
  constexpr std::size_t kMostBytes = 200;  // File systems take 255.
  const std::string name = platform::ToUtf8(KeepFileNameChars(title));
  return platform::FromUtf8(platform::FrontOfUtf8(name, kMostBytes));
}

bool IsValidFilePath(std::u16string_view path) {
  return std::all_of(path.begin(), path.end(), IsPathChar);
}

}  // namespace ZRReuse
