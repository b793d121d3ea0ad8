#include "Print/Recorders/CGridLines.h"

#include <algorithm>

namespace ZRPrint {

// A joined line takes the place of its last piece, so that lines of other colours cross it as
// they would cross the pieces.
void CGridLines::Add(Line line) {
  std::size_t& last =
      lastAt_.try_emplace(line.at * 2ll + line.isVertical, lines_.size()).first->second;
  if (last < lines_.size()) {
    Line& before = lines_[last];
    if (before.pen == line.pen && line.from <= before.to && before.from <= line.to) {
      line.from = std::min(line.from, before.from);
      line.to = std::max(line.to, before.to);
      before.to = before.from;
    }
  }
  last = lines_.size();
  lines_.push_back(line);
}

void CGridLines::Clear() {
  lines_.clear();
  lastAt_.clear();
}

}  // namespace ZRPrint
