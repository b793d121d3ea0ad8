// What dividing a section over pages deals with: units that no end of a page may cut, and what has
// been decided for an occurrence of the section.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

namespace ZRPrint {

// Something that no end of a page may cut: a picture, or the lines of a text that can't grow. The
// heights count from the top of the section.
struct Unit {
  std::int32_t top, bottom;
  // The only control of a row's cell may move within that cell to get out of the way.
  struct Cell {
    std::int32_t top, bottom;
  };
  std::optional<Cell> cell;
};

// What the counting pass has decided for an occurrence that didn't fit its page: it has moved on,
// was divided, or both. The drawing pass goes by that. It decides anew only where a handler has
// changed the pages, so that the occurrence comes in another place than it was counted.
//
// An occurrence without a division stands whole where it comes, and so do most.
struct Division {
  // So many breaks, of pages and of page columns, come before the occurrence in the pass.
  std::int32_t place = 0;
  std::int32_t leftRoom = 0;  // If it has moved on, the page before had this room left for it.

  struct Piece {
    std::int32_t room;  // The piece's page had this room for it.
    std::int32_t height;
    std::int32_t end;  // The page ends here. It counts from the top of the section.
  };
  std::vector<Piece> pieces;  // There are none when the section stands whole.
};

}  // namespace ZRPrint
