// How far apart the lines of a text stand.
#pragma once

#include <algorithm>

#include "Reuse/Draw/CLineBreaker.h"
#include "Reuse/Draw/CTextFormatData.h"

namespace ZRReuse {

struct LineSteps {
  double line;       // from the top of one line to that of the next, at least a pixel
  double paragraph;  // the same behind a paragraph's end

  LineSteps(const CTextFormatData& format, double lineHeight)
      : line(std::max(format.LineSpacing + lineHeight, 1.0)),
        paragraph(format.ParagraphSpacing > 0 ? format.ParagraphSpacing + lineHeight : line) {}

  double After(const CLineRecord& record) const {
    return record.LastInParagraph ? paragraph : line;
  }
};

}  // namespace ZRReuse
