// The font files behind a family name.
//
// A family that is not installed is replaced (see typeface.cpp), and a character that a face
// lacks comes from a fallback face with its own width. Faces and typefaces live as long as the
// process, and all its threads share them.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/fonts/character_table.h"
#include "platform/fonts/symbol_fonts.h"

struct FT_FaceRec_;

namespace platform {

// The height above and below the baseline, in ems.
struct LineMetrics {
  double ascent = 0, descent = 0;
};

// One face of one font file.
class FontFace {
 public:
  FontFace(std::string path, int index, FT_FaceRec_* face);

  const std::string& Path() const { return path_; }
  int Index() const { return index_; }
  // Answers the whole file, as it was when the face was opened.
  std::string_view Bytes() const;
  // Whoever calls FreeType with it holds a FontLock.
  FT_FaceRec_* FreeType() const { return face_; }

  const LineMetrics& Line() const { return line_; }
  // PDF doesn't know the outlines of some variable fonts. Whoever asks holds a FontLock.
  bool HasPdfOutlines() const;

 private:
  std::string path_;
  int index_;
  FT_FaceRec_* face_;
  LineMetrics line_;
};

// Devices change the shapes of a face by these amounts when it lacks a style.
inline constexpr double kSimulatedSlant = 0.2126;       // This is the tangent of 12 degrees.
inline constexpr double kSimulatedBoldness = 1.0 / 28;  // Strokes gain so many ems.

// Says where a character is drawn from. Glyph 0 is the face's sign for a missing character.
struct CharacterGlyph {
  const FontFace* face = nullptr;
  std::uint32_t glyph = 0;
  float advance = 0;      // The advance is in ems.
  bool embolden = false;  // These two are set when the face lacks a style that was asked for.
  bool slant = false;
};

// This is thrown when a font is not at hand. The failure is not remembered: the next need tries
// again.
struct FontError {
  std::u16string name;  // It names the family, or the file that could not be opened.
};

class Typeface {
 public:
  // This and GlyphOf throw FontError.
  static const Typeface& Get(std::u16string_view family, bool bold, bool italic);

  const FontFace& MainFace() const { return *face_; }
  const LineMetrics& Line() const { return line_; }
  const CharacterGlyph& GlyphOf(char32_t character) const {
    const CharacterGlyph* const glyph = glyphs_.Find(character);
    return glyph ? *glyph : LoadGlyph(character);
  }

 private:
  Typeface(std::u16string_view family, bool bold, bool italic);
  const CharacterGlyph& LoadGlyph(char32_t character) const;
  CharacterGlyph FindGlyph(char32_t character) const;
  CharacterGlyph FindInAnyFace(char32_t character) const;

  const FontFace* face_;
  bool bold_, italic_;
  bool isInstalled_;  // The family is installed; otherwise the face stands in for it.
  std::span<const Symbol> symbols_;
  LineMetrics line_;
  bool embolden_, slant_;
  CharacterTable<CharacterGlyph> glyphs_;
};

}  // namespace platform
