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
constexpr double kSmallEm = 18;  // A letter with fewer pixels to the em counts as small.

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

// Loads the outline into the face's glyph slot, at its size on the target but not yet turned.
bool LoadOutline(FT_Face face, const CharacterGlyph& glyph, double width, double height,
                 bool upright) {
  if (FT_Set_Char_Size(face, Pixels64(width), Pixels64(height), 72, 72)) return false;
  const auto load = [&](FT_Int32 hinting) {
    return FT_Load_Glyph(face, glyph.glyph, FT_LOAD_NO_BITMAP | hinting) == 0;
  };
  if (!load(FT_LOAD_NO_HINTING)) return false;
  // Fitting strokes to rows of pixels sharpens letters, but takes a comma's tail.
  const FT_Glyph_Metrics& extent = face->glyph->metrics;
  const bool isMark = extent.width < Pixels64(width / 4) && extent.height < Pixels64(height / 3);
  if (upright && !isMark && !load(FT_LOAD_TARGET_LIGHT)) return false;
  if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return false;

  FT_Outline* outline = &face->glyph->outline;
  if (glyph.embolden) {
    // Small letters only get wider strokes: higher ones would close the gaps between them.
    const FT_Pos wider = Pixels64(width * kSimulatedBoldness);
    const FT_Pos higher = height < kSmallEm ? 0 : Pixels64(height * kSimulatedBoldness);
    FT_Outline_EmboldenXY(outline, height < kSmallEm ? wider * 3 / 2 : wider, higher);
    FT_Outline_Translate(outline, -wider / 2, -higher / 2);
  }
  if (glyph.slant) {
    const FT_Matrix shear{Fixed(1), Fixed(kSimulatedSlant), 0, Fixed(1)};
    FT_Outline_Transform(outline, &shear);
  }
  return true;
}

// Answers the pixels that an outline touches.
Rect BoundsOf(const FT_Outline& outline) {
  FT_BBox box;
  FT_Outline_Get_CBox(&outline, &box);
  const auto floor = [](FT_Pos position) { return static_cast<std::int32_t>(position >> 6); };
  return {floor(box.xMin), floor(-box.yMax), floor(box.xMax + 63), floor(-box.yMin + 63)};
}

GlyphMask Render(const CharacterGlyph& glyph, const GlyphMatrix& matrix, int stepX, int stepY,
                 const Rect* window) {
  const FontLock lock;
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

  const Rect place = window ? BoundsOf(*outline).IntersectedWith(*window) : BoundsOf(*outline);
  if (place.IsEmpty()) return {};
  GlyphMask mask{place.left, place.top, place.Width(), place.Height(), {}};
  mask.coverage.resize(std::size_t(mask.width) * mask.height);
  FT_Bitmap bitmap{};
  bitmap.width = static_cast<unsigned>(bitmap.pitch = mask.width);
  bitmap.rows = static_cast<unsigned>(mask.height);
  bitmap.buffer = mask.coverage.data();
  bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
  FT_Outline_Translate(outline, FT_Pos{place.left} * -64, FT_Pos{place.bottom} * 64);
  if (FT_Outline_Get_Bitmap(face->glyph->library, outline, &bitmap)) return {};
  for (std::uint8_t& covered : mask.coverage) covered = Darkening()[covered];
  return mask;
}

// The masks of one face in one size and style.
struct MaskSet {
  // The key is made of the glyph and its steps.
  std::unordered_map<std::uint32_t, GlyphMask> masks;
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
  thread_local Cache cache;
  MaskSet& set = cache.SetOf({glyph.face, glyph.embolden, glyph.slant, matrix});
  const std::uint32_t key = (glyph.glyph * kGlyphSteps + stepX) * kGlyphSteps + stepY;
  const auto [entry, isNew] = set.masks.try_emplace(key);
  if (isNew) {
    entry->second = Render(glyph, matrix, stepX, stepY, nullptr);
    cache.bytes += sizeof(GlyphMask) + entry->second.coverage.size();
  }
  return entry->second;
}

GlyphMask PartOfMask(const CharacterGlyph& glyph, const GlyphMatrix& matrix, const Rect& window) {
  return Render(glyph, matrix, 0, 0, &window);
}

}  // namespace platform
