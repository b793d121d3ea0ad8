/*
 * Turns font descriptions into shared Font objects measured in pixels. Font::Get looks in a map
 * under the font lock and builds what is missing; the constructor takes its measures from the
 * typeface and its width table from a second map. That table is filled by blocks when a character
 * is first asked for.
 */
#include "platform/fonts/font.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>
#include <utility>

namespace platform {
namespace {

constexpr std::int64_t kLargestSize = 7500 * 10000;  // That makes 10000 pixels.

// Fonts that differ only in underline, for instance, share one table. The map is guarded by the
// lock that Font::Get holds while it constructs a Font.
const CharacterWidths& WidthsOf(const Typeface& typeface, std::int32_t emPixels) {
  static std::map<std::pair<const Typeface*, std::int32_t>, std::unique_ptr<CharacterWidths>> all;
  auto& widths = all[{&typeface, emPixels}];
  if (!widths) widths = std::make_unique<CharacterWidths>(typeface, emPixels);
  return *widths;
}

std::int32_t Pixels(double ems, std::int32_t emPixels) {
  return static_cast<std::int32_t>(std::lround(ems * emPixels));
}

std::int32_t EmPixelsOf(double points) {
  // 12 points make 12 * 96 / 72 = 16 pixels. Size 0 still gives 1 pixel.
  return std::max(static_cast<std::int32_t>(std::lround(points * kLayoutDpi / 72)), 1);
}

auto KeyOf(const FontDescription& d) {
  // A field left out here would make fonts that differ in it share one object.
  return std::tie(d.name, d.size, d.weight, d.charset, d.italic, d.underline, d.strikethrough);
}
struct ByKey {
  bool operator()(const FontDescription& a, const FontDescription& b) const {
    return KeyOf(a) < KeyOf(b);
  }
};

}  // namespace

CharacterWidths::CharacterWidths(const Typeface& typeface, std::int32_t emPixels)
    : typeface_(typeface), emPixels_(emPixels) {}

std::uint16_t CharacterWidths::Load(char32_t character) const {
  return widths_.Load(character, [this](char32_t each) {
    return static_cast<std::uint16_t>(Pixels(typeface_.GlyphOf(each).advance, emPixels_));
  });
}

const Font* Font::Get(const FontDescription& description) {
  const FontLock lock;
  static std::map<FontDescription, std::unique_ptr<Font>, ByKey> fonts;
  if (description.size.units < 0 || description.size.units > kLargestSize) {
    FontDescription possible = description;
    possible.size.units = std::clamp<std::int64_t>(description.size.units, 0, kLargestSize);
    // This call takes the lock again in the same thread, so FontLock must allow that.
    return Get(possible);
  }
  auto& font = fonts[description];
  if (!font) font.reset(new Font(description));
  return font.get();
}

// Each initializer uses members before it, so their order in the class matters. Ascent and descent
// are rounded apart, which keeps the height their exact sum.
Font::Font(const FontDescription& description)
    : description_(description),
      typeface_(Typeface::Get(description.name, description.Bold(), description.italic)),
      emPixels_(EmPixelsOf(description.Points())),
      ascent_(Pixels(typeface_.Line().ascent, emPixels_)),
      height_(ascent_ + Pixels(typeface_.Line().descent, emPixels_)),
      widths_(WidthsOf(typeface_, emPixels_)) {}

const Font* Font::WithSize(CY size) const {
  FontDescription description = description_;
  description.size = size;
  return Get(description);
}

const Font* DefaultGuiFont() {
  // 9 points make 12 pixels.
  static const Font* const font = Font::Get({u"宋体", CY{90000}, 400, 134});
  return font;
}

const Font* DefaultReportFont() {
  // 10.5 points make 14 pixels.
  static const Font* const font = DefaultGuiFont()->WithSize(CY{105000});
  return font;
}

}  // namespace platform
