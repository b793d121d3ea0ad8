// Fonts: what was asked for, and what it measures.
//
// A Font is immutable and there is one object per description, so that equal fonts have equal
// addresses. It lives as long as the process: a pointer to it never dangles, and a null one
// means "no font". All threads share the fonts.
//
// Everything measured here is in pixels at 96 dpi, in whole pixels per character and without
// kerning. Devices of any resolution scale the result; none measures for itself.
//
// A Font is a Typeface at one size. typeface.h finds the files behind a name, and glyph_line.h
// places the glyphs of a line for drawing.
#pragma once

#include <cstdint>
#include <string>

#include "platform/com/abi.h"
#include "platform/fonts/typeface.h"

namespace platform {

inline constexpr std::int32_t kLayoutDpi = 96;

struct FontDescription {
  std::u16string name;
  CY size{90000};             // The size is in points times 10000.
  std::int16_t weight = 400;  // 400 is regular and 700 bold.
  std::int16_t charset = 0;
  bool italic = false;
  bool underline = false;
  bool strikethrough = false;

  bool Bold() const { return weight > 550; }
  double Points() const { return static_cast<double>(size.units) / 10000; }
  bool operator==(const FontDescription&) const = default;
};

// The character widths of a typeface at one size.
class CharacterWidths {
 public:
  CharacterWidths(const Typeface& typeface, std::int32_t emPixels);

  std::int32_t Of(char32_t character) const {
    const std::uint16_t* const width = widths_.Find(character);
    return width ? *width : Load(character);
  }

 private:
  std::uint16_t Load(char32_t character) const;

  const Typeface& typeface_;
  std::int32_t emPixels_;
  CharacterTable<std::uint16_t> widths_;
};

class Font {
 public:
  static const Font* Get(const FontDescription& description);

  const FontDescription& Description() const { return description_; }
  const Typeface& Face() const { return typeface_; }

  std::int32_t EmPixels() const { return emPixels_; }
  std::int32_t Ascent() const { return ascent_; }
  std::int32_t Height() const { return height_; }  // A line's height is ascent plus descent.
  std::int32_t CharacterWidth(char32_t character) const { return widths_.Of(character); }

  // Answers the same font at another size (points times 10000).
  const Font* WithSize(CY size) const;

 private:
  explicit Font(const FontDescription& description);

  FontDescription description_;
  const Typeface& typeface_;
  std::int32_t emPixels_, ascent_, height_;
  const CharacterWidths& widths_;
};

// The first is the font of dialogs and captions. A new report starts with the second.
const Font* DefaultGuiFont();
const Font* DefaultReportFont();

inline const Font* FontOrDefault(const Font* font) { return font ? font : DefaultGuiFont(); }

}  // namespace platform
