/*
 * Builds one path from the glyphs of a text, and decodes texts stored as bytes. Such a text has to
 * pass through DecodeText first, which fills in the units and advances that LettersOf reads.
 * LettersOf then pays for each character, fetches its outline in ems, scales it and sets it at the
 * width reached so far. When the budget runs out it gives no letters at all, rather than a part of
 * them.
 */
#include "platform/imaging/metafile/lettering.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <utility>

#include "platform/text/characters.h"
#include "platform/text/charsets.h"
#include "platform/text/encoding.h"

namespace platform::metafile {
namespace {

// A new block costs as much as 1000 glyphs from blocks already paid for.
constexpr double kWorkPerGlyph = 20e3, kWorkPerBlock = 20e6;
constexpr std::size_t kLongestText = 4096;
constexpr std::u16string_view kAverageLetters = u"etaoin shrdl";

std::uint32_t CodePageOf(const TextFont& font) {
  // A font with an East Asian name often comes with the western charset.
  const bool isMislabelled =
      font.charset == 0 && std::ranges::any_of(font.name, [](char16_t c) { return c >= 0x80; });
  return isMislabelled ? AnsiCodePage() : CodePageOfCharset(font.charset).value_or(AnsiCodePage());
}

// The outline is in ems from the glyph's origin, y counting downwards.
Path OutlineOf(const CharacterGlyph& glyph) {
  // The lock is held until the outline is copied, because a face has one glyph slot, which the
  // next load overwrites.
  const FontLock lock;
  const FT_Face face = glyph.face->FreeType();
  if (FT_Load_Glyph(face, glyph.glyph, FT_LOAD_NO_SCALE) ||
      face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
    return {};
  const double em = face->units_per_EM;
  if (glyph.embolden) FT_Outline_Embolden(&face->glyph->outline, FT_Pos(em * kSimulatedBoldness));

  using Point = const FT_Vector*;
  static constexpr auto real = [](Point point) {
    return RealPoint{double(point->x), double(point->y)};
  };
  // FreeType goes on only while the steps answer 0. It doesn't report the end of a contour, so
  // each move closes the one before, and the last is closed after the walk.
  static constexpr FT_Outline_Funcs kSteps{
      [](Point to, void* path) { return static_cast<Path*>(path)->Close().Move(real(to)), 0; },
      [](Point to, void* path) { return static_cast<Path*>(path)->Line(real(to)), 0; },
      [](Point control, Point to, void* user) {
        Path& path = *static_cast<Path*>(user);
        // A curve with one control point becomes one with two, each two thirds of the way from an
        // end to the old point. From 0 to 6 with the control at 3, they are 2 and 4.
        const auto handle = [middle = real(control)](RealPoint end) {
          return RealPoint{(end.x + 2 * middle.x) / 3, (end.y + 2 * middle.y) / 3};
        };
        return path.Curves({{handle(path.nodes.back().point), handle(real(to)), real(to)}}), 0;
      },
      [](Point first, Point second, Point to, void* path) {
        return static_cast<Path*>(path)->Curves({{real(first), real(second), real(to)}}), 0;
      },
      0,
      0};
  Path path;
  FT_Outline_Decompose(&face->glyph->outline, &kSteps, &path);
  return Path().Add(path.Close(), {1 / em, 0, glyph.slant ? kSimulatedSlant / em : 0, -1 / em});
}

}  // namespace

// Answers null when the budget is used up. Typefaces load their characters by blocks, and keep
// them.
const CharacterGlyph* Lettering::FindGlyph(const Typeface& typeface, char32_t character) {
  // The block is the character without its low 8 bits, so U+4E2D belongs to block 0x4E.
  const bool isNew = paidBlocks_.emplace(&typeface, character >> 8).second;
  return spend_(isNew ? kWorkPerBlock : kWorkPerGlyph) ? &typeface.GlyphOf(character) : nullptr;
}

void DecodeText(TextCall& call, std::string_view bytes, const TextFont& font) {
  const std::uint32_t codePage = CodePageOf(font);
  call.text = FromBytes(bytes.substr(0, kLongestText), codePage);
  const std::vector<double> byByte = std::exchange(call.advances, {});
  for (std::size_t unit = 0, byte = 0; unit < call.text.size() && byte < byByte.size(); ++unit) {
    call.advances.push_back(byByte[byte++]);
    // A letter of two bytes has two advances, which are added up: 7 and 6 become 13.
    if (byte < byByte.size() && ToBytes({&call.text[unit], 1}, codePage).size() > 1)
      call.advances.back() += byByte[byte++];
  }
}

std::optional<Letters> Lettering::LettersOf(const TextCall& call, const TextFont& font,
                                            const Transform& page) {
  const Typeface& typeface = Typeface::Get(font.name, font.bold, font.italic);
  // Paying for the space also covers the block with the average letters, which are fetched below
  // without asking the budget.
  if (!FindGlyph(typeface, u' ')) return std::nullopt;
  const auto [ascent, descent] = typeface.Line();

  const double stretch = std::abs(page.xx / page.yy);
  // The em follows from the line when the height is positive. With ascent 0.9 and descent 0.3, a
  // height of 24 gives an em of 20.
  const double em = font.height < 0   ? -font.height
                    : font.height > 0 ? font.height / (ascent + descent)
                                      : 12 / std::abs(page.yy);
  double average = 0;
  for (const char16_t letter : kAverageLetters)
    average += typeface.GlyphOf(letter).advance / double(kAverageLetters.size());
  // A width of 5 with letters 0.5 em wide on average gives 10, if the page isn't stretched.
  const double wideEm = font.width ? std::abs(font.width) * stretch / average : em;

  Path letters;
  double width = 0;
  for (std::size_t unit = 0; unit < std::min(call.text.size(), kLongestText);) {
    const std::size_t first = unit;
    const CharacterGlyph* const glyph = FindGlyph(typeface, NextCharacter(call.text, unit));
    if (!glyph) return std::nullopt;
    letters.Add(OutlineOf(*glyph), {wideEm, 0, 0, em, width, 0});
    // A character of two units needs both advances. If the second is lacking, the font's own
    // advance is used.
    if (unit > call.advances.size()) {
      width += glyph->advance * wideEm;
    } else {
      for (std::size_t i = first; i < unit; ++i) width += call.advances[i] * stretch;
    }
  }

  return Letters{std::move(letters), width, em, typeface.Line()};
}

}  // namespace platform::metafile
