// Texts as bytes of a code page and back.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace platform {

inline constexpr std::uint32_t kUtf8 = 65001;

// The code page of texts that name none: 936 from the start, a setting of the host.
bool SetAnsiCodePage(std::uint32_t codePage);  // false, and unchanged, for an unknown one
std::uint32_t AnsiCodePage();

// Characters that the code page lacks become "?", bytes that mean nothing in it U+FFFD. Code
// page 0 is the ANSI one; an unknown one converts every text to nothing.
std::string ToBytes(std::u16string_view text, std::uint32_t codePage);
std::u16string FromBytes(std::string_view bytes, std::uint32_t codePage);
// False when a character has no place in the code page.
bool Encodable(std::u16string_view text, std::uint32_t codePage);

inline std::string ToUtf8(std::u16string_view text) { return ToBytes(text, kUtf8); }
inline std::u16string FromUtf8(std::string_view bytes) { return FromBytes(bytes, kUtf8); }
void FromUtf8(std::string_view bytes, std::u16string& result);  // for many texts: keeps its memory

}  // namespace platform
