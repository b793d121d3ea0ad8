// The font that a text is measured with: all layout goes through it, whatever device draws.
//
// It is a small value, made where a text is measured; there is nothing to select and to restore.
// The width ratio narrows or widens every character; without one, widths are whole pixels. A ratio
// of 0 or less counts as 1.
#pragma once

#include <algorithm>
#include <string_view>

#include "platform/fonts/font.h"
#include "platform/graphics/geometry.h"

namespace ZRReuse {

class CMeasureFont {
 public:
  explicit CMeasureFont(const platform::Font* font, double widthRatio = 1.0)
      : font_(platform::FontOrDefault(font)),
        widthRatio_(widthRatio > 0 ? std::clamp(widthRatio, 0.01, 100.0) : 1.0) {}

  const platform::Font* Font() const { return font_; }
  double WidthRatio() const { return widthRatio_; }

  std::int32_t TextHeight() const { return font_->Height(); }
  double MeasureChar(char32_t character) const {
    return font_->CharacterWidth(character) * widthRatio_;
  }
  // Adds up the widths of all characters. A CR or LF is measured like any other.
  double MeasureLine(std::u16string_view text) const;
  // Answers the width of the widest line and the height of all lines. CR, LF or both together start
  // a new line.
  platform::Size MeasureText(std::u16string_view text) const;

 private:
  const platform::Font* font_;
  double widthRatio_;
};

}  // namespace ZRReuse
