/*
 * Turns texts into the bytes of a file and back. Writing puts a mark first where the chosen
 * encoding has one; reading looks for a mark, then tests for UTF-8, and falls back on the ANSI
 * code page.
 */
#include "Reuse/Files/TextFile.h"

#include "Reuse/Text/Utf8Test.h"
#include "platform/text/encoding.h"

namespace ZRReuse {
namespace {

std::string Utf16Bytes(std::u16string_view text) {
  std::string bytes(kUtf16Mark);
  bytes.reserve(2 + 2 * text.size());
  for (const char16_t c : text) {
    // The low byte goes first, as the mark FF FE announces: 4E2D becomes 2D 4E.
    bytes += static_cast<char>(c & 0xFF);
    bytes += static_cast<char>(c >> 8);
  }
  return bytes;
}

std::u16string DecodeByMark(std::string_view bytes) {
  if (bytes.starts_with(kUtf16Mark)) return TextOfUtf16(bytes.substr(kUtf16Mark.size()));
  if (bytes.starts_with(kUtf8Mark)) return platform::FromUtf8(bytes.substr(kUtf8Mark.size()));
  return platform::FromBytes(bytes, IsUtf8Text(bytes) ? platform::kUtf8 : platform::AnsiCodePage());
}

}  // namespace

std::string EncodeTextForFile(std::u16string_view text, ZRTextEncodeMode mode) {
  if (text.empty()) return {};
  switch (mode) {
    case zrtemUnicode: return Utf16Bytes(text);
    case zrtemUTF8: return std::string(kUtf8Mark) + platform::ToUtf8(text);
    case zrtemUTF8Pure: return platform::ToUtf8(text);
    default: return platform::ToBytes(text, platform::AnsiCodePage());
  }
}

std::u16string TextOfUtf16(std::string_view bytes) {
  // An odd byte at the end is dropped: 5 bytes give 2 units.
  std::u16string text(bytes.size() / 2, u'\0');
  for (std::size_t i = 0; i < text.size(); ++i) {
    // A plain char may be negative, and a low byte E9 would then turn the unit into FFE9.
    const auto low = static_cast<unsigned char>(bytes[2 * i]);
    const auto high = static_cast<unsigned char>(bytes[2 * i + 1]);
    text[i] = static_cast<char16_t>(high << 8 | low);
  }
  return text;
}

std::u16string DecodeTextBytes(std::string_view bytes) {
  std::u16string text = DecodeByMark(bytes);
  if (text.starts_with(u'\xFEFF')) text.erase(0, 1);  // Some writers mark a text twice.
  return text;
}

void SaveTextFileOrThrow(std::u16string_view text, ZRTextEncodeMode mode,
                         std::u16string_view path) {
  // The text is encoded completely before the writing begins.
  WriteFileOrThrow(path, EncodeTextForFile(text, mode));
}

}  // namespace ZRReuse
