// Texts are drawn as outlines, so that they turn, clip and join paths like every other shape.
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <utility>

#include "platform/imaging/metafile/player.h"
#include "platform/text/characters.h"
#include "platform/text/charsets.h"
#include "platform/text/encoding.h"

namespace platform::metafile {
namespace {

constexpr double kWorkPerGlyph = 20e3, kWorkPerBlock = 20e6;
constexpr std::size_t kLongestText = 4096;
constexpr std::u16string_view kAverageLetters = u"etaoin shrdl";

enum Align : std::uint32_t { AtPosition = 1, Right = 2, Center = 6, Bottom = 8, Baseline = 24 };

std::uint32_t CodePageOf(const TextFont& font) {
  // A font with an East Asian name often comes with the western charset.
  const bool isMislabelled =
      font.charset == 0 && std::ranges::any_of(font.name, [](char16_t c) { return c >= 0x80; });
  return isMislabelled ? AnsiCodePage() : CodePageOfCharset(font.charset).value_or(AnsiCodePage());
}

// In ems from the glyph's origin, y counting downwards.
Path OutlineOf(const CharacterGlyph& glyph) {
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
  static constexpr FT_Outline_Funcs kSteps{
      [](Point to, void* path) { return static_cast<Path*>(path)->Close().Move(real(to)), 0; },
      [](Point to, void* path) { return static_cast<Path*>(path)->Line(real(to)), 0; },
      [](Point control, Point to, void* user) {
        Path& path = *static_cast<Path*>(user);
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

// Null when the budget is used up. Typefaces load their characters by blocks, and keep them.
const CharacterGlyph* Player::FindGlyph(const Typeface& typeface, char32_t character) {
  const bool isNew = paidBlocks_.emplace(&typeface, character >> 8).second;
  return Spend(isNew ? kWorkPerBlock : kWorkPerGlyph) ? &typeface.GlyphOf(character) : nullptr;
}

void Player::DrawText(TextCall call, std::string_view bytes) {
  const std::uint32_t codePage = CodePageOf(state.font);
  call.text = FromBytes(bytes.substr(0, kLongestText), codePage);
  const std::vector<double> byByte = std::exchange(call.advances, {});
  for (std::size_t unit = 0, byte = 0; unit < call.text.size() && byte < byByte.size(); ++unit) {
    call.advances.push_back(byByte[byte++]);
    if (byte < byByte.size() && ToBytes({&call.text[unit], 1}, codePage).size() > 1)
      call.advances.back() += byByte[byte++];
  }
  DrawText(call);
}

void Player::DrawText(const TextCall& call) {
  const Brush background{Brush::Solid, state.backColor};
  if (call.options & TextCall::Opaque) Fill(Placed(Rectangle(call.box)), background);
  const TextFont& font = state.font;
  const Typeface& typeface = Typeface::Get(font.name, font.bold, font.italic);
  if (!FindGlyph(typeface, u' ')) return;
  const auto [ascent, descent] = typeface.Line();

  // Letters stand upright and keep their shape, however the page is flipped and stretched.
  const Transform page = PageToDevice();
  const double stretch = std::abs(page.xx / page.yy);
  const double em = font.height < 0   ? -font.height
                    : font.height > 0 ? font.height / (ascent + descent)
                                      : 12 / std::abs(page.yy);
  double average = 0;
  for (const char16_t letter : kAverageLetters)
    average += typeface.GlyphOf(letter).advance / double(kAverageLetters.size());
  const double wideEm = font.width ? std::abs(font.width) * stretch / average : em;

  Path letters;
  double width = 0;
  for (std::size_t unit = 0; unit < std::min(call.text.size(), kLongestText);) {
    const std::size_t first = unit;
    const CharacterGlyph* const glyph = FindGlyph(typeface, NextCharacter(call.text, unit));
    if (!glyph) return;
    letters.Add(OutlineOf(*glyph), {wideEm, 0, 0, em, width, 0});
    if (unit > call.advances.size()) {
      width += glyph->advance * wideEm;
    } else {
      for (std::size_t i = first; i < unit; ++i) width += call.advances[i] * stretch;
    }
  }

  const std::uint32_t across = state.textAlign & Center, down = state.textAlign & Baseline;
  const double left = across == Center ? -width / 2 : across == Right ? -width : 0;
  const double baseline = down == Baseline ? 0 : down == Bottom ? -descent * em : ascent * em;
  const RealPoint origin = state.textAlign & AtPosition ? state.position : call.origin;
  const Transform toLogical = Transform::Translation(left, baseline)
                                  .Then(Transform::Rotation(font.angle))
                                  .Then({std::copysign(1 / stretch, page.xx), 0, 0,
                                         std::copysign(1.0, page.yy), origin.x, origin.y});
  if (state.textAlign & AtPosition && across != Center)
    state.position = toLogical.Of(across == Right ? 0 : width, -baseline);
  if (inPath_) return Draw(Path().Add(letters, toLogical), Paint::Fill);

  const Transform toPixels = toLogical.Then(ToPixels());
  const auto band = [&](double top, double bottom) {
    return Path().Add(Rectangle({{0, top * em}, {width, bottom * em}}), toPixels);
  };
  const bool isClipped = call.options & TextCall::Clipped && Save();
  if (isClipped) ClipToBox(call.box, Combine::Intersect);
  if (state.backMode != State::kTransparent) Fill(band(-ascent, descent), background);
  FillLetters(Path().Add(letters, toPixels));
  if (font.underline) FillLetters(band(0.1, 0.16));
  if (font.strikethrough) FillLetters(band(-0.32, -0.26));
  if (isClipped) Restore(-1);
}

}  // namespace platform::metafile
