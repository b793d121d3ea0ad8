// Texts as bytes of a code page and back.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace platform {

inline constexpr std::uint32_t kUtf8 = 65001;

// The ANSI code page is that of texts which name none. It is 936 until the host sets another.
// Answers false and changes nothing for an unknown code page.
bool SetAnsiCodePage(std::uint32_t codePage);
std::uint32_t AnsiCodePage();

// Characters that the code page lacks become "?", bytes that mean nothing in it U+FFFD. Code
// page 0 is the ANSI one; an unknown one converts every text to nothing.
std::string ToBytes(std::u16string_view text, std::uint32_t codePage);
std::u16string FromBytes(std::string_view bytes, std::uint32_t codePage);
// Answers false when a character has no place in the code page.
bool Encodable(std::u16string_view text, std::uint32_t codePage);

inline std::string ToUtf8(std::u16string_view text) { return ToBytes(text, kUtf8); }
inline std::u16string FromUtf8(std::string_view bytes) { return FromBytes(bytes, kUtf8); }
// Answers as many whole characters from the front of a UTF-8 text as fit into so many bytes.
std::string_view FrontOfUtf8(std::string_view utf8, std::size_t mostBytes);
// This form reuses the memory of the result, for converting many texts.
void FromUtf8(std::string_view bytes, std::u16string& result);

}  // namespace platform
