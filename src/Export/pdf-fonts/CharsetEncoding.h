// By which bytes readers of PDF find the characters of fonts that the document only names.
#pragma once

#include <cstdint>
#include <string>

struct _HPDF_Doc_Rec;

namespace ZRExport {

struct CharsetEncoding {
  std::int16_t charset;  // of the fonts that use it first
  std::uint32_t codePage;
  // For Chinese, Japanese and Korean; others have one byte a character. libharu knows two of them
  // only with Latin letters of half an em, and with a yuan sign in place of the dollar.
  const char* name = nullptr;
  const char* libraryName = nullptr;
  unsigned long (*registration)(_HPDF_Doc_Rec*) = nullptr;

  bool IsEastAsian() const { return name; }
};

inline constexpr std::int16_t kSymbolCharset = 2;

struct EncodedCharacter {
  const CharsetEncoding& encoding;
  std::string bytes;
};

// In the charset's own encoding, else in the first one that has the character; the bytes are empty
// when none has. Readers draw an East Asian encoding with an East Asian font, whatever the font is
// called, so a character that should not look so gets one only for want of another.
EncodedCharacter Encode(char32_t character, std::int16_t charset, bool looksEastAsian);

}  // namespace ZRExport
