/*
 * Reads and writes a colour in front of a text. The parsers are built from small steps that each
 * cut a matched piece off a view. They work on a copy of the view and hand back text and colour
 * after the last step has matched, which is what keeps a failed call without effect.
 */
#include "Reuse/Format/ColorTag.h"

#include "Reuse/Text/AppendInteger.h"
#include "platform/text/characters.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kTagStart = u"[_color#=";
constexpr std::u16string_view kColorStart = u"rgb(";

bool Take(std::u16string_view& text, std::u16string_view start) {
  if (!text.starts_with(start)) return false;
  text.remove_prefix(start.size());
  return true;
}

bool TakeColorPart(std::u16string_view& text, OLE_COLOR& part) {
  std::size_t digits = 0;
  for (part = 0; digits < text.size() && platform::IsDigit(text[digits]); ++digits) {
    part = part * 10 + (text[digits] - u'0');
    // Stopping here also keeps a long run of digits from overflowing.
    if (part > 255) return false;
  }
  text.remove_prefix(digits);
  return digits > 0;
}

}  // namespace

bool ParseRgbColor(std::u16string_view& text, OLE_COLOR& color) {
  auto rest = text;
  OLE_COLOR red, green, blue;
  if (!Take(rest, kColorStart) || !TakeColorPart(rest, red) || !Take(rest, u",") ||
      !TakeColorPart(rest, green) || !Take(rest, u",") || !TakeColorPart(rest, blue) ||
      !Take(rest, u")"))
    return false;
  // Red is the lowest byte: rgb(255,128,0) becomes 0x0080FF.
  color = red | green << 8 | blue << 16;
  text = rest;
  return true;
}

bool ParseColorTag(std::u16string_view& text, OLE_COLOR& color) {
  auto rest = text;
  OLE_COLOR parsed;
  if (!Take(rest, kTagStart) || !ParseRgbColor(rest, parsed) || !Take(rest, u"]")) return false;
  color = parsed;
  text = rest;
  return true;
}

std::u16string_view WithoutColorTag(std::u16string_view text) {
  OLE_COLOR color;
  // The answer can be ignored, since a text without a tag stays whole.
  ParseColorTag(text, color);
  return text;
}

// The tag goes to the end of the text, so it must be added before the characters that it colours.
void AppendColorTag(std::u16string& text, OLE_COLOR color) {
  text.append(kTagStart).append(kColorStart);
  AppendInteger(text, color & 0xFF);
  text += u',';
  AppendInteger(text, color >> 8 & 0xFF);
  text += u',';
  AppendInteger(text, color >> 16 & 0xFF);
  text.append(u")]");
}

}  // namespace ZRReuse
