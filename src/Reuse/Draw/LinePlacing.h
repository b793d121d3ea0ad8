// How the lines of a text stand: one below the other, and each in its width.
#pragma once

#include <algorithm>
#include <cmath>

#include "Reuse/Draw/CLineBreaker.h"
#include "Reuse/Draw/CTextFormatData.h"
#include "Reuse/Draw/CTextRules.h"
#include "Reuse/Draw/PixelLimits.h"

namespace ZRReuse {

inline CLineRules LineRulesOf(const CTextFormatData& format, double width) {
  return {.Width = width,
          .FirstIndent = static_cast<double>(format.FirstCharIndent),
          .CharacterSpacing = LimitedDistance(format.CharacterSpacing),
          .Wrap = format.WordWrap != 0};
}

struct LineSteps {
  // The step leads from the top of one line to that of the next, and is at least a pixel.
  double line;
  double paragraph;  // This step follows the last line of a paragraph.

  LineSteps(const CTextFormatData& format, double lineHeight)
      : line(std::max(LimitedDistance(format.LineSpacing) + lineHeight, 1.0)),
        paragraph(format.ParagraphSpacing > 0
                      ? LimitedDistance(format.ParagraphSpacing) + lineHeight
                      : line) {}

  double After(const CLineRecord& record) const {
    return record.LastInParagraph ? paragraph : line;
  }
};

// Answers whether the line's characters are spread over the whole width.
inline bool FillsWidth(const CLineRecord& line, std::int32_t align) {
  if (!TextRules().TextWrapToJustify) return false;
  return align & kAlignJustify || (align & kAlignLeft && !line.LastInParagraph);
}

inline double AlignedLeft(std::int32_t align, double left, double width, double lineWidth) {
  if (align & (kAlignLeft | kAlignJustify)) return left;
  const double free = width - lineWidth;
  return std::floor(left + (align & kAlignCenter ? free / 2 : free));
}

inline double FirstIndentOf(const CLineRecord& line, const CTextFormatData& format) {
  const bool indents = line.FirstInParagraph && format.TextAlign & (kAlignLeft | kAlignJustify);
  return indents ? format.FirstCharIndent : 0;
}

}  // namespace ZRReuse
