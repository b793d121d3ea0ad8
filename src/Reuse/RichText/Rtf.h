// Reads rich texts from RTF (RtfReader.cpp), and writes them as RTF (RtfWriter.cpp).
#pragma once

#include <string_view>

#include "Reuse/RichText/CRichText.h"

namespace ZRReuse {

// Reads any text. One that isn't RTF is shown as it is in the font, and RTF that is cut off or
// damaged as far as it makes sense. The font's name also stands in for fonts that the RTF lacks.
CRichText::Pointer ReadRtf(std::u16string_view text, const platform::Font& font);
CRichText::Pointer ReadRtf(std::string_view bytes, const platform::Font& font);

struct RtfExcerpt {
  std::string Bytes;
  std::size_t Start;  // The excerpt begins at this position of the whole text.
};
// Writes the paragraphs and rows that hold the part between these positions. Read again, they give
// the same lines.
RtfExcerpt WriteRtf(const RichContent& content, std::size_t first, std::size_t end);

}  // namespace ZRReuse
