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
  CTextLine Line;  // A run of text has its line.
  Rect Box;        // A picture or an icon has its box.
};

// A rule is an underline or a strike-out.
struct CMarkupRule {
  std::int32_t Y, Left, Right;
  OLE_COLOR Color;  // With 0 the rule has the colour of the text around the markup.
};

struct CPlacedMarkup {
  std::vector<CMarkupPiece> Pieces;
  std::vector<CMarkupRule> Rules;
};

// The text must be made from the source, and must outlive the pieces, which point into it.
CPlacedMarkup PlaceMarkupText(const CMarkupText& text, const CMarkupTextSource& source,
                              const Rect& rect, const Font* font, bool lastEndsParagraph);

// Answers the lines that the box shows, by their places in CMarkupText::Characters.
std::vector<CLineRecord> ShownMarkupLines(const CMarkupTextSource& source, Size box,
                                          const Font* font);

std::int32_t CalcMarkupTextHeight(const CMarkupTextSource& source, std::int32_t width,
                                  const Font* font);
// Answers how wide the text's widest line is when none is broken.
double MarkupLineWidth(const CMarkupTextSource& source, const Font* font);
// Answers the width that a box needs for that.
std::int32_t CalcMarkupTextWidth(const CMarkupTextSource& source, const Font* font);
// The length that fits counts from the source's Start.
CTextFit CalcMarkupTextFit(const CMarkupTextSource& source, Size box, const Font* font);

}  // namespace ZRReuse
