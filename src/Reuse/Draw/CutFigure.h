// When its box cuts digits off, a figure still looks like one, and no reader can notice. So a
// figure is shown whole, while other texts may be cut.
//
// So is a line that is justified, as names in lists are. Its characters are spread over the box,
// and in one that is too narrow they would stand on top of each other.
#pragma once

#include "Reuse/Draw/ShrinkToFit.h"

namespace ZRReuse {

// Answers whether all lines of a text that wraps are shown in the box.
bool ShowsAllLines(std::u16string_view text, Size box, const CTextFormatData& format,
                   const Font* font);

// Most texts are far too short to be cut.
inline bool IsShort(std::u16string_view text, std::int32_t width, const Font* font) {
  return std::ssize(text) * font->EmPixels() <= width;
}

void ShrinkCutFigure(std::optional<ShrunkFontSelection>& shrunk, CDrawDevice& device,
                     CMarkupTextSource& source, Size box);

// Selects narrower or smaller letters for such a text that a box of that size would spoil, and
// makes it one line. Other texts stay as they are, and so does what the reader can see to be cut. A
// list of figures keeps its lines, and ends in an ellipsis where only tiny letters would fit.
inline void ShowFigureWhole(std::optional<ShrunkFontSelection>& shrunk, CDrawDevice& device,
                            CMarkupTextSource& source, Size box) {
  const auto& format = source.Format;
  const bool isWidened =
      format.FontWidthRatio > 1 || format.CharacterSpacing > 0 || format.FirstCharIndent > 0;
  if (isWidened || !IsShort(source.Text, box.width, device.CurrentFont()))
    ShrinkCutFigure(shrunk, device, source, box);
}

}  // namespace ZRReuse
