// When its box cuts digits off, a figure still looks like one, and no reader can notice. So figures
// are shown whole, while other texts may be cut:
//
//   A box that shows all lines, and each word whole, stays as it is. Else a figure gets narrower
//   letters in one line, and a list of numbers wraps between them. A number of more than 15 digits
//   is a reference, such as an IBAN, and keeps its lines. So do a list without blanks, a code and
//   an address, unless slightly narrower letters keep their words whole.
//
// A line that is justified, as names in lists are, gets narrower letters too. Its characters are
// spread over the box, and in one that is too narrow they would stand on top of each other.
#pragma once

#include "Reuse/Draw/ShrinkToFit.h"

namespace ZRReuse {

// Most texts are far too short to be cut.
inline bool IsShort(std::u16string_view text, std::int32_t width, const Font* font) {
  return std::ssize(text) * font->EmPixels() <= width;
}

void ShrinkCutFigure(std::optional<ShrunkFontSelection>& shrunk, CDrawDevice& device,
                     CMarkupTextSource& source, Size box);

// Selects narrower or smaller letters for such a text that a box of that size would spoil. Other
// texts stay as they are, and so does what the reader can see to be cut. A long list ends in an
// ellipsis where only tiny letters would fit. One with tags ends where the box does.
inline void ShowFigureWhole(std::optional<ShrunkFontSelection>& shrunk, CDrawDevice& device,
                            CMarkupTextSource& source, Size box) {
  const auto& format = source.Format;
  const bool mayBeWider = format.HtmlTags || format.FontWidthRatio > 1 ||
                          format.CharacterSpacing > 0 || format.FirstCharIndent > 0;
  if (mayBeWider || !IsShort(source.Text, box.width, device.CurrentFont()))
    ShrinkCutFigure(shrunk, device, source, box);
}

}  // namespace ZRReuse
