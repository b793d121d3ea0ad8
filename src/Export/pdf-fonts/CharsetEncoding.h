// The encodings by which readers of PDF find the characters of fonts that the document only names.
#pragma once

#include <cstdint>
#include <string>

#include "platform/fonts/signs.h"

struct _HPDF_Doc_Rec;

namespace ZRExport {

struct CharsetEncoding {
  std::int16_t charset;  // Fonts of this charset try the encoding first.
  std::uint32_t codePage;
  // Only the encodings for Chinese, Japanese and Korean have the next three; the others have one
  // byte for each character. The file gets the name, and libharu is asked by the libraryName. They
  // differ where libharu's form has Latin letters of half an em, and a yuan sign for the dollar.
  const char* name = nullptr;
  const char* libraryName = nullptr;
  unsigned long (*registration)(_HPDF_Doc_Rec*) = nullptr;

  bool IsEastAsian() const { return name; }
};

using platform::kSymbolCharset;

struct EncodedCharacter {
  const CharsetEncoding& encoding;
  std::string bytes;
};

// Encodes the character in the charset's own encoding, or else in the first one that has it. The
// bytes are empty when none has. Readers draw an East Asian encoding with an East Asian font,
// whatever the font is called, so a character that should not look so gets one only as a last
// resort.
EncodedCharacter Encode(char32_t character, std::int16_t charset, bool looksEastAsian);

}  // namespace ZRExport
