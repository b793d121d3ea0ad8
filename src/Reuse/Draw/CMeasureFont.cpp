/*
 * Sums character widths as whole numbers and applies the width ratio once, to the total; text of
 * several lines is split at its breaks and measured line by line.
 */
#include "Reuse/Draw/CMeasureFont.h"

#include <algorithm>
#include <cmath>

#include "Reuse/Draw/PixelLimits.h"
#include "platform/text/characters.h"

namespace ZRReuse {

double CMeasureFont::MeasureLine(std::u16string_view text) const {
  std::int64_t width = 0;
  for (std::size_t position = 0; position < text.size();)
    width += font_->CharacterWidth(platform::NextCharacter(text, position));
  return static_cast<double>(width) * widthRatio_;
}

platform::Size CMeasureFont::MeasureText(std::u16string_view text) const {
  if (text.empty()) return {};
  double widest = 0, lines = 1;
  std::size_t end;
  while ((end = text.find_first_of(u"\r\n")) != text.npos) {
    widest = std::max(widest, MeasureLine(text.substr(0, end)));
    // CR LF counts as one break. A break at the very end still adds an empty last line to the
    // height.
    text.remove_prefix(text.substr(end, 2) == u"\r\n" ? end + 2 : end + 1);
    ++lines;
  }
  widest = std::max(widest, MeasureLine(text));
  return {WholePixels(std::ceil(widest)), WholePixels(lines * TextHeight())};
}

}  // namespace ZRReuse
