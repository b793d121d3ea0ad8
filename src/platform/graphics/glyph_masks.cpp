#include "platform/graphics/glyph_masks.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <array>
#include <cmath>
#include <map>
#include <tuple>
#include <unordered_map>

namespace platform {
namespace {

constexpr std::size_t kMostBytes = 32 << 20;

// Thin strokes cover pixels only in part and would look grey; this gives them back some weight.
constexpr double kContrast = 1.35;

const std::array<std::uint8_t, 256>& Darkening() {
  static const auto table = [] {
    std::array<std::uint8_t, 256> values{};
    for (int i = 0; i < 256; ++i)
      values[i] = static_cast<std::uint8_t>(std::lround(255 * std::pow(i / 255.0, 1 / kContrast)));
    return values;
  }();
  return table;
}

FT_Fixed Fixed(double value) { return static_cast<FT_Fixed>(std::lround(value * 0x10000)); }
FT_F26Dot6 Pixels64(double value) { return static_cast<FT_F26Dot6>(std::lround(value * 64)); }

// The outline in the slot, at its size on the target but not yet turned.
bool LoadOutline(FT_Face face, const CharacterGlyph& glyph, double width, double height,
                 bool upright) {
  if (FT_Set_Char_Size(face, Pixels64(width), Pixels64(height), 72, 72)) return false;
  const FT_Int32 flags = FT_LOAD_NO_BITMAP | (upright ? FT_LOAD_TARGET_LIGHT : FT_LOAD_NO_HINTING);
  if (FT_Load_Glyph(face, glyph.glyph, flags)) return false;
  if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return false;

  FT_Outline* outline = &face->glyph->outline;
  if (glyph.embolden) FT_Outline_Embolden(outline, Pixels64(height * kSimulatedBoldness));
  if (glyph.slant) {
    const FT_Matrix shear{Fixed(1), Fixed(kSimulatedSlant), 0, Fixed(1)};
    FT_Outline_Transform(outline, &shear);
  }
  return true;
}

GlyphMask Render(const CharacterGlyph& glyph, const GlyphMatrix& matrix, int stepX, int stepY) {
  const FT_Face face = glyph.face->FreeType();
  const double width = std::hypot(matrix.xx, matrix.yx);
  const double height = std::hypot(matrix.xy, matrix.yy);
  const bool upright = matrix.yx == 0 && matrix.xy == 0 && matrix.xx > 0 && matrix.yy > 0;
  if (!LoadOutline(face, glyph, width, height, upright)) return {};

  FT_Outline* outline = &face->glyph->outline;
  if (!upright) {
    // FreeType's y counts upwards.
    const FT_Matrix turn{Fixed(matrix.xx / width), Fixed(-matrix.xy / height),
                         Fixed(-matrix.yx / width), Fixed(matrix.yy / height)};
    FT_Outline_Transform(outline, &turn);
  }
  FT_Outline_Translate(outline, stepX * 64 / kGlyphSteps, -stepY * 64 / kGlyphSteps);
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return {};

  const FT_Bitmap& bitmap = face->glyph->bitmap;
  GlyphMask mask{face->glyph->bitmap_left,
                 -face->glyph->bitmap_top,
                 static_cast<std::int32_t>(bitmap.width),
                 static_cast<std::int32_t>(bitmap.rows),
                 {}};
  mask.coverage.reserve(std::size_t(mask.width) * mask.height);
  for (unsigned row = 0; row < bitmap.rows; ++row) {
    const unsigned char* pixels = bitmap.buffer + std::ptrdiff_t(row) * bitmap.pitch;
    for (unsigned x = 0; x < bitmap.width; ++x) mask.coverage.push_back(Darkening()[pixels[x]]);
  }
  return mask;
}

// The masks of one face in one size and style.
struct MaskSet {
  std::unordered_map<std::uint32_t, GlyphMask> masks;  // by glyph and step
};
using SetKey = std::tuple<const FontFace*, bool, bool, GlyphMatrix>;

struct Cache {
  std::map<SetKey, MaskSet> sets;
  SetKey lastKey{};
  MaskSet* last = nullptr;
  std::size_t bytes = 0;

  MaskSet& SetOf(const SetKey& key) {
    if (bytes > kMostBytes) {
      sets.clear();
      last = nullptr;
      bytes = 0;
    }
    if (!last || key != lastKey) {
      last = &sets[key];
      lastKey = key;
    }
    return *last;
  }
};

}  // namespace

const GlyphMask& MaskOf(const CharacterGlyph& glyph, const GlyphMatrix& matrix, int stepX,
                        int stepY) {
  static Cache cache;
  MaskSet& set = cache.SetOf({glyph.face, glyph.embolden, glyph.slant, matrix});
  const std::uint32_t key = (glyph.glyph * kGlyphSteps + stepX) * kGlyphSteps + stepY;
  const auto [entry, isNew] = set.masks.try_emplace(key);
  if (isNew) {
    entry->second = Render(glyph, matrix, stepX, stepY);
    cache.bytes += sizeof(GlyphMask) + entry->second.coverage.size();
  }
  return entry->second;
}

}  // namespace platform
