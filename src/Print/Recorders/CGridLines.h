// Collects the lines between the cells of a page. Pieces that touch become one line.
#pragma once

#include <unordered_map>
#include <vector>

#include "Print/Drawing.h"

namespace ZRPrint {

class CGridLines {
 public:
  struct Line {
    bool isVertical;
    // A vertical line stands at this x and runs between two y; a horizontal one the other way
    // round.
    std::int32_t at, from, to;
    CPenData pen;
  };

  void Add(Line line);
  // The lines are in the order of drawing. One that became part of a later line has no length.
  const std::vector<Line>& Lines() const { return lines_; }
  void Clear();

 private:
  std::vector<Line> lines_;
  // For each direction and place, this has the index of the last line there.
  std::unordered_map<std::int64_t, std::size_t> lastAt_;
};

}  // namespace ZRPrint
