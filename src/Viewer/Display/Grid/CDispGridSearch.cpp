/*
 * Searches the text boxes of the grid's cells and sections in either direction, cell by cell, and
 * scrolls to the hit. InitSearch stores the request and the start; each SearchNext goes on after
 * the last hit, or from the start again when the last search found nothing. The search moves the
 * grid's current row along, and SearchNext returns it to the selection at the end.
 */
#include "Viewer/Display/Grid/CDispGridSearch.h"

#include "Reuse/Window/UserInterface.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "Viewer/Display/Tree/CDispTextBox.h"
#include "platform/text/letter_case.h"
#include "platform/text/locale.h"

namespace ZRDisplay {

namespace {

bool IsWordCharacter(char16_t character) {
  return platform::IsAsciiLetter(character) || platform::IsDigit(character) || character == u'_';
}

void Lower(std::u16string& text) {
  for (char16_t& character : text) character = platform::LowerCase(character);
}

}  // namespace

// The wanted text is lowered once here, and MatchText has to lower each cell's text in the same
// way.
SearchRequest CDispGridSearch::Normalized(SearchRequest request) {
  if (!request.MatchCase) Lower(request.Text);
  return request;
}

void CDispGridSearch::InitSearch(const SearchRequest& request, bool fromSelection) {
  request_ = Normalized(request);
  // SearchNext clamps these large numbers to the last row and column.
  start_ = request.Backward ? GridCell{INT32_MAX, INT32_MAX} : GridCell{};
  if (fromSelection) start_ = {grid_.Selection.Row(), grid_.Selection.Column()};
  // The first search then tests the start cell itself instead of stepping past it.
  restarts_ = true;
  ClearHit();
}

void CDispGridSearch::ClearHit() {
  if (std::exchange(hit_, std::nullopt)) grid_.Invalidate();
}

// Needs at least one row and one column, which SearchNext checks first.
GridCell CDispGridSearch::Clamped(GridCell cell) const {
  return {std::clamp(cell.Row, 0, grid_.Rows.Count() - 1),
          std::clamp(cell.Column, 0, grid_.Columns.Count() - 1)};
}

bool CDispGridSearch::StepSearchCell(GridCell& cell) const {
  const std::int32_t rows = grid_.Rows.Count(), lastColumn = grid_.Columns.Count() - 1;
  const std::int32_t step = request_.Backward ? -1 : 1;
  cell.Column += step;
  if (!grid_.Rows.IsContent(cell.Row) || cell.Column < 0 || cell.Column > lastColumn) {
    // Adding rows keeps the remainder from being negative: from row 0 of 10, a step back gives 9.
    // A section counts as one cell, so its row is left at once.
    cell = {(cell.Row + step + rows) % rows, request_.Backward ? lastColumn : 0};
  }
  // False means that the search has come round to its start; for a section, reaching its row is
  // enough.
  return cell.Row != start_.Row || (cell.Column != start_.Column && grid_.Rows.IsContent(cell.Row));
}

bool CDispGridSearch::MatchText(std::u16string_view text) {
  if (!request_.MatchCase) {
    Lower(lowered_.assign(text));
    text = lowered_;
  }
  const std::u16string_view wanted = request_.Text;
  // Going on at the next character finds later occurrences too: for the whole word "cat" in
  // "concat cat", the one at 3 is refused and the one at 7 accepted.
  for (auto at = text.find(wanted); at != text.npos; at = text.find(wanted, at + 1)) {
    const std::size_t end = at + wanted.size();
    const bool isInWord = (at > 0 && IsWordCharacter(text[at - 1])) ||
                          (end < text.size() && IsWordCharacter(text[end]));
    if (!request_.WholeWord || !isInWord) return true;
  }
  return false;
}

// The row must be the current one, as the column's cell is shared by all content rows. For a
// section the column is ignored.
bool CDispGridSearch::Matches(const GridCell& cell) {
  const CDispCellRoot* const root =
      grid_.Rows.IsContent(cell.Row) ? &grid_.Columns.List[cell.Column]->ContentCell
                                     : static_cast<CDispCellRoot*>(grid_.Rows.SectionOf(cell.Row));
  return root && std::ranges::any_of(root->Controls(), [this](const auto& control) {
           auto* const box = dynamic_cast<CDispTextBox*>(control.get());
           return box && MatchText(CDispTextBox::GetReadableText(box->Box, shown_));
         });
}

bool CDispGridSearch::FindFrom(GridCell& cell) {
  const ZRReuse::WaitCursor cursor;
  std::int32_t current = -1;
  do {
    // The row is changed once for all its cells; starting at -1 makes sure that the first one is
    // moved to as well.
    if (std::exchange(current, cell.Row) != cell.Row) grid_.Rows.MoveToRow(cell.Row);
    if (Matches(cell)) return true;
  } while (StepSearchCell(cell));
  return false;
}

bool CDispGridSearch::SearchNext() {
  if (!HasText() || grid_.Rows.Count() == 0 || grid_.Columns.List.empty()) return false;
  // Rows and columns may have gone since the last call, and a start among them is never reached.
  start_ = Clamped(start_);
  const bool continues = hit_ && !restarts_;
  GridCell cell = continues ? Clamped(*hit_) : start_;
  // A continued search first steps off the last hit. If that step already reaches the start,
  // nothing more is found.
  const bool isFound = (!continues || StepSearchCell(cell)) && FindFrom(cell);
  restarts_ = !isFound;
  if (isFound) {
    hit_ = cell;
    grid_.Scrolling.EnsureRowVisible(cell.Row);
    if (grid_.Rows.IsContent(cell.Row)) grid_.Scrolling.EnsureColumnVisible(cell.Column);
    grid_.Invalidate();
  }
  // This is needed without a hit too, since FindFrom has moved the current row.
  grid_.MoveToSelection();
  return isFound;
}

}  // namespace ZRDisplay
