// Texts in files: four encodings written, the encoding recognised when read.
#pragma once

#include <string>
#include <string_view>

#include "Reuse/Files/WholeFile.h"
#include "zregn6.h"

namespace ZRReuse {

// What marks the encoding at the start of a file.
inline constexpr std::string_view kUtf8Mark = "\xEF\xBB\xBF", kUtf16Mark = "\xFF\xFE";

// The bytes of a file with this text; an empty text gives none, not even a mark.
std::string EncodeTextForFile(std::u16string_view text, ZRTextEncodeMode mode);
// By its mark, else UTF-8 where the bytes allow it, else the ANSI code page.
std::u16string DecodeTextBytes(std::string_view bytes);
std::u16string TextOfUtf16(std::string_view bytes);  // without a mark, the low byte first

void SaveTextFileOrThrow(std::u16string_view text, ZRTextEncodeMode mode, std::u16string_view path);

}  // namespace ZRReuse
