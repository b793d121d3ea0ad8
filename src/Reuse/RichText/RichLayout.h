// A rich text as lines of one width, and the parts of it that fit pages.
//
// A part reaches from one position up to another. Outside of tables these are the positions of
// lines' first characters. The lines of a row are numbered from the row's first position in their
// order from the top, so that a part can also end in the middle of a row, in all its cells at once.
#pragma once

#include "Reuse/RichText/TableLayout.h"

namespace ZRReuse {

class CDrawDevice;

class RichLayout {
 public:
  RichLayout(const RichContent& content, std::int32_t width);

  const std::int32_t Width;
  std::int32_t Height() const { return lines_.empty() ? 0 : lines_.back().bottom; }

  struct Part {
    std::size_t End;
    std::int32_t Height;
    bool IsLast;
  };
  // Gives the part from the position that fits the room. It ends between lines and between rows,
  // and within a row only when that is higher than a page. In a whole page's room it is never
  // empty.
  Part Fit(std::size_t first, std::int32_t room, std::int32_t pageHeight) const;

  // Draws those lines of the part that fit the rectangle, and the first one in any case. The
  // device's own text colour must be black, for no selection can lead back to that.
  void Draw(CDrawDevice& device, const platform::Rect& rect, std::size_t first, std::size_t end,
            OLE_COLOR usualColor) const;

 private:
  struct Line : RichLine {
    std::int32_t top;     // A part that begins with this line begins here.
    std::int32_t bottom;  // A part that ends with this line ends here.
    std::size_t block;
  };
  // A block is a line outside of tables, or the rows that belong together.
  struct Block {
    std::size_t firstLine, endLine;
    std::vector<RichFill> fills;
  };

  void AddRows(RichRows rows, std::size_t position, std::int32_t top);
  std::size_t LineAt(std::size_t position) const;
  std::size_t EndOfRoom(std::size_t firstLine, std::int32_t room) const;

  std::vector<Line> lines_;
  std::vector<Block> blocks_;
};

}  // namespace ZRReuse
