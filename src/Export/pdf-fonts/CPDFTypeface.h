// A typeface knows how the characters of one of the report's fonts are written in a PDF document.
// They may come from several fonts of the document. Each is looked up once, when it is first drawn.
#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "platform/fonts/typeface.h"

namespace ZRExport {

class CPDFFont;

struct CPDFCharacter {
  CPDFFont* Font = nullptr;
  std::uint16_t Width = 0;  // The unit is a thousandth of an em.
  bool Embolden = false, Slant = false;
  float Stretch = 1;  // The glyph of the font is made so many times as wide, to have Width.
  bool IsKnown = false;
  // The first Length bytes stand for the character in a page's string. With none it shows nothing.
  std::uint8_t Length = 0;
  std::array<char, 4> Bytes{};

  bool LooksLike(const CPDFCharacter& other) const {
    return Font == other.Font && Stretch == other.Stretch && Embolden == other.Embolden &&
           Slant == other.Slant;
  }
};

// Control characters have the glyph of the blank too.
inline bool IsDrawnAsBlank(const platform::CharacterGlyph& glyph,
                           const platform::Typeface& typeface) {
  const platform::CharacterGlyph& blank = typeface.GlyphOf(u' ');
  return glyph.face == blank.face && glyph.glyph == blank.glyph;
}

class CPDFTypeface {
 public:
  virtual ~CPDFTypeface() = default;

  const CPDFCharacter& Of(char32_t character) const {
    if (character > 0x10FFFF) character = 0xFFFD;
    auto& block = blocks_[character >> 8];
    if (!block) block = std::make_unique<Block>();
    CPDFCharacter& known = (*block)[character & 0xFF];
    if (!known.IsKnown) {
      known = Add(character);
      known.IsKnown = true;
    }
    return known;
  }

 private:
  using Block = std::array<CPDFCharacter, 256>;

  // Makes the character one of those that its font has in the document.
  virtual CPDFCharacter Add(char32_t character) const = 0;

  mutable std::array<std::unique_ptr<Block>, 0x1100> blocks_;
};

}  // namespace ZRExport
