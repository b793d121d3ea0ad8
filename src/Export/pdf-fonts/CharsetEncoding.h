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
};

// The charset's own encoding, else the first one that has the character, and its bytes there.
// A character that none has becomes "?".
const CharsetEncoding& FindEncoding(char32_t character, std::int16_t charset, std::string& bytes);

}  // namespace ZRExport
