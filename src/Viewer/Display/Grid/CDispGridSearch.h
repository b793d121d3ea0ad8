// Finds a text in the grid's cells. A search goes once around: from its start to the end of the
// grid, and from the beginning back to its start. A group's header or footer counts as one cell.
#pragma once

#include <optional>
#include <string>

#include "platform/com/text.h"

namespace ZRDisplay {

class CDispDetailGrid;

struct SearchRequest {
  std::u16string Text;
  bool MatchCase = false, WholeWord = false, Backward = false;
  bool operator==(const SearchRequest&) const = default;
};

struct GridCell {
  std::int32_t Row = 0, Column = 0;
  bool operator==(const GridCell&) const = default;
};

class CDispGridSearch {
 public:
  explicit CDispGridSearch(CDispDetailGrid& grid) : grid_(grid) {}

  // Prepares a search. Unless it starts from the selection, it starts at the first cell, or at the
  // last when it goes backward.
  void InitSearch(const SearchRequest& request, bool fromSelection);
  // The cell that is found comes into view. After a failure the next call starts over.
  bool SearchNext();
  bool HasText() const { return !request_.Text.empty(); }
  bool IsFor(const SearchRequest& request) const { return Normalized(request) == request_; }

  const std::optional<GridCell>& Hit() const { return hit_; }
  void ClearHit();

 private:
  static SearchRequest Normalized(SearchRequest request);
  GridCell Clamped(GridCell cell) const;
  // Moves on by one cell, and answers false on arriving at the start.
  bool StepSearchCell(GridCell& cell) const;
  bool Matches(const GridCell& cell);
  bool MatchText(std::u16string_view text);
  bool FindFrom(GridCell& cell);

  CDispDetailGrid& grid_;
  // The request's text is in lower case unless the case must match.
  SearchRequest request_;
  GridCell start_;
  std::optional<GridCell> hit_;
  bool restarts_ = true;
  // These two buffers hold the text of one cell after the other.
  platform::Text shown_;
  std::u16string lowered_;
};

}  // namespace ZRDisplay
