// Folders, file names and the characters that they allow. Both "/" and "\" separate.
#pragma once

#include <string>
#include <string_view>

namespace ZRReuse {

// The folder ends without a separator.
std::u16string_view GetFolderOfPath(std::u16string_view path);
std::u16string_view GetFileNameOfPath(std::u16string_view path);
// Answers whether the last point begins an extension. In "Invoice 31.12.2025" and "Meier & Co." it
// doesn't, but hosts use extensions of every kind, such as ".001".
bool HasFileExtension(std::u16string_view path);

bool FileExists(std::u16string_view path);        // A folder counts as a file.
bool CreateFolderTree(std::u16string_view path);  // Answers true when the folder exists afterwards.

constexpr bool IsPathChar(char16_t c) {
  return std::u16string_view(u"\"*,;<>?[]|").find(c) == std::u16string_view::npos;
}
constexpr bool IsFileNameChar(char16_t c) {
  return IsPathChar(c) && c != u'/' && c != u'\\' && c != u':';
}
std::u16string KeepFileNameChars(std::u16string_view text);
// The name leaves room for an extension, however long the title is.
std::u16string FileNameOfTitle(std::u16string_view title);
bool IsValidFilePath(std::u16string_view path);

}  // namespace ZRReuse
