// The lines between the cells of a page. Pieces that touch become one line.
#pragma once

#include <unordered_map>
#include <vector>

#include "Print/Drawing.h"

namespace ZRPrint {

class CGridLines {
 public:
  struct Line {
    bool isVertical;
    std::int32_t at, from, to;  // at x from y to y, or the other way round
    CPenData pen;
  };

  void Add(Line line);
  // In the order of drawing; those that became part of another line are empty.
  const std::vector<Line>& Lines() const { return lines_; }
  void Clear();

 private:
  std::vector<Line> lines_;
  std::unordered_map<std::int64_t, std::size_t> lastAt_;
};

}  // namespace ZRPrint
