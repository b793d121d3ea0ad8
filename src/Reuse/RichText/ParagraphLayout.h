// Breaks one paragraph of a rich text into lines. All places are layout pixels.
#pragma once

#include "Reuse/RichText/CRichText.h"

namespace ZRReuse {

// A stretch of a line in one style: some characters, the room of a tab, or a picture.
struct RichPiece {
  const RichStyle* Style;
  const platform::Font* Font;
  std::u16string_view Text;
  float Left, Width;
  std::int32_t Top, Height;  // The top counts from that of the line.
};

struct RichLine {
  std::size_t Position;  // The line begins at this position of the text.
  std::int32_t Top, Height;
  std::vector<RichPiece> Pieces{};
  // The shading of the paragraph reaches from the one edge to the other.
  OLE_COLOR Shading = kNoColor;
  std::int32_t Left = 0, Right = 0;
};

std::int32_t PixelsOfTwips(std::int32_t twips);
// Adds a height to a place. However long the text is, its places stay far below any overflow.
std::int32_t Below(std::int32_t y, std::int32_t height);

// Appends the paragraph's lines between those edges, and gives the place below its spacing.
std::int32_t LayOutParagraph(const RichContent& content, std::size_t paragraph, std::int32_t left,
                             std::int32_t right, std::int32_t top, std::vector<RichLine>& lines);

}  // namespace ZRReuse
