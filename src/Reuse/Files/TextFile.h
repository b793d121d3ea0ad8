// Texts in files. They are written in one of four encodings, and reading recognises the encoding.
#pragma once

#include <string>
#include <string_view>

#include "Reuse/Files/WholeFile.h"
#include "zregn6.h"

namespace ZRReuse {

// These bytes at the start of a file mark its encoding.
inline constexpr std::string_view kUtf8Mark = "\xEF\xBB\xBF", kUtf16Mark = "\xFF\xFE";

// Answers the bytes of a file with this text. An empty text gives none, not even a mark.
std::string EncodeTextForFile(std::u16string_view text, ZRTextEncodeMode mode);
// A mark decides the encoding. Without one it is UTF-8 where the bytes allow that, else the ANSI
// code page.
std::u16string DecodeTextBytes(std::string_view bytes);
// The bytes have no mark, and the low one of each unit comes first.
std::u16string TextOfUtf16(std::string_view bytes);

void SaveTextFileOrThrow(std::u16string_view text, ZRTextEncodeMode mode, std::u16string_view path);

}  // namespace ZRReuse
