// Lays out a row of a rich text's table, or several rows that have cells joined across them.
#pragma once

#include "Reuse/RichText/ParagraphLayout.h"

namespace ZRReuse {

struct RichFill {
  platform::Rect Area;
  OLE_COLOR Color;
};

struct RichRows {
  std::vector<RichLine> Lines;  // The lines stand cell by cell, and there is at least one.
  std::vector<RichFill> Fills;  // The shadings come first, and then the borders.
  std::int32_t Bottom;          // The next row begins here.
  std::int32_t BorderBottom;    // The lowest border ends here, within the next row.
};

// The paragraphs are all those of the rows. A row that is wider than the width is narrowed.
RichRows LayOutRows(const RichContent& content, std::size_t firstParagraph,
                    std::size_t endParagraph, std::int32_t width, std::int32_t top);

}  // namespace ZRReuse
