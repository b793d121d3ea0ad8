// Lays markup text out. Its lines break like those of formatted text, always wrapped, and are as
// high as the template's font wants them, or higher for larger fonts within.
#pragma once

#include <vector>

#include "Reuse/Draw/CMarkupText.h"
#include "Reuse/Draw/CMarkupTextSource.h"
#include "Reuse/Draw/TextLayout.h"

namespace ZRReuse {

struct CMarkupPiece {
  const CMarkupRun* Run;
  CTextLine Line;  // of a text
  Rect Box;        // of a picture or an icon
};

struct CMarkupRule {  // an underline or a strike-out
  std::int32_t Y, Left, Right;
  OLE_COLOR Color;  // 0: that of the text around the markup
};

struct CPlacedMarkup {
  std::vector<CMarkupPiece> Pieces;
  std::vector<CMarkupRule> Rules;
};

// The pieces point into the text, which is that of the source.
CPlacedMarkup PlaceMarkupText(const CMarkupText& text, const CMarkupTextSource& source,
                              const Rect& rect, const Font* font, bool lastEndsParagraph);

std::int32_t CalcMarkupTextHeight(const CMarkupTextSource& source, std::int32_t width,
                                  const Font* font);
// Lengths count from the source's start.
CTextFit CalcMarkupTextFit(const CMarkupTextSource& source, Size box, const Font* font);

}  // namespace ZRReuse
