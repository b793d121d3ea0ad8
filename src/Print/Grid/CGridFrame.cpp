/*
 * Tracks the border around the rows from its top, kept in top_, to the run's present height, where
 * Close draws it. Begin and Close form a pair, and hasBegun_ makes a repeated call of either one
 * harmless. Between them the two extending methods add empty height below the rows. The height
 * moves on whether or not the run is drawing, so passes that only measure reach the same
 * positions. Where several page columns are drawn, each is selected in turn, and the first of them
 * stays selected at the end.
 */
#include "Print/Grid/CGridFrame.h"

#include <algorithm>

namespace ZRPrint {

CGridFrame::CGridFrame(CPrntColumnContent& content, CPageColumnCursor& pageColumn)
    : run_(content.Run),
      columns_(content.Columns),
      grid_(columns_.Grid),
      content_(content),
      pageColumn_(pageColumn) {}

std::int32_t CGridFrame::TopBorder() const {
  return ZRReuse::BorderTopWidth(grid_.Border->Values());
}

std::int32_t CGridFrame::BottomBorder() const {
  return ZRReuse::BorderBottomWidth(grid_.Border->Values());
}

// A border of 5 over a row line of 1 needs 4 more. A border thinner than the line needs nothing,
// and never a negative height.
std::int32_t CGridFrame::BottomBeyondLine() const {
  return std::max(BottomBorder() - columns_.RowLineWidth(), 0);
}

// The answer is 0 for a frame that has begun, so only its first section is moved down by the
// border.
std::int32_t CGridFrame::Begin() {
  if (hasBegun_) return 0;
  hasBegun_ = true;
  top_ = run_.BandOrigin().y + run_.VisibleBand().top;
  if (columns_.PageColumns.PerGroup) pageColumn_.SetTop(top_ + TopBorder());
  return TopBorder();
}

void CGridFrame::Close() {
  if (!hasBegun_) return;
  if (columns_.PageColumns.Count == 1) {  // The border takes the place of the last line.
    run_.Device.SuppressGridHLine(run_.GetY() - columns_.RowLineWidth());
  }
  // The height must move first, because Draw takes it as the lower edge of the frame.
  run_.MoveDown(BottomBeyondLine());
  if (run_.Drawing && run_.Prints(grid_.BorderPrintType)) Draw();
  hasBegun_ = false;
  top_ = 0;
  pageColumn_.NoteBottom(run_.GetY());
  pageColumn_.BeginInstanceColumns();
}

// Page columns that are filled across end together, and each has a frame of its own.
void CGridFrame::Draw() {
  const CPageColumns& pages = columns_.PageColumns;
  const bool drawsAll = pages.FillsAcross() && !pages.PerGroup;
  const std::int32_t first = drawsAll ? 0 : pages.Current;
  const std::int32_t end = drawsAll ? pages.Count : first + 1;
  for (std::int32_t column = first; column < end; ++column) {
    pageColumn_.Select(column);
    CBorderData border = grid_.Border->Values();
    if (pages.ShareBorders && column > 0) {  // The page column before has drawn the left line.
      border.Styles = static_cast<ZRBorderStyles>(border.Styles & ~zrbsDrawLeft);
      border.InnerStyles = static_cast<ZRBorderStyles>(border.InnerStyles & ~zrbsDrawLeft);
    }
    const Rect frame{run_.Content.left, top_, run_.Content.right, run_.GetY()};
    // The band moves the origin to the frame's corner, so the border is drawn from 0, 0.
    run_.SetBand(frame, frame, false);
    run_.Device.DrawBorder({0, 0, frame.Width(), frame.Height()}, border);
  }
  // When all columns were drawn this selects column 0, not the one that was current before.
  pageColumn_.Select(first);
}

// --- empty room ------------------------------------------------------------------------------

void CGridFrame::ExtendRows(std::int32_t height) {
  // The top is taken before the height moves, and lies on the line of the last row. At height 500
  // with a line of 1, 80 more give an area from 499 to 579.
  const std::int32_t top = run_.GetY() - columns_.RowLineWidth();
  run_.MoveDown(height);
  run_.NoteContentOnPage();
  if (!grid_.GrowToBottom || !hasBegun_) return pageColumn_.BeginInstanceColumns();
  if (run_.Drawing) DrawEmptyRows(top);
  pageColumn_.DrawSeparators();
}

void CGridFrame::DrawEmptyRows(std::int32_t top) {
  const CPageColumns& pages = columns_.PageColumns;
  if (pages.Count == 1) run_.Device.SuppressGridHLine(top);
  const std::int32_t bottom = run_.GetY() - columns_.RowLineWidth();
  const std::int32_t first = pages.Current, end = pages.EndTogether() ? pages.Count : first + 1;
  for (std::int32_t column = first; column < end; ++column) {
    pageColumn_.Select(column);
    const Rect area{run_.Content.left, top, run_.Content.right, bottom};
    run_.SetBand(area, area, false);
    content_.DrawEmptyRow(area.Height());
  }
  pageColumn_.Select(first);
}

void CGridFrame::ExtendRowsToFooter(std::int32_t height) {
  ExtendRows(height);
  if (!run_.Drawing || !grid_.GrowToBottom || !hasBegun_) return;
  // The line takes the last part of the new room, between the side borders, so the footer starts
  // right below it.
  if (!grid_.ShowRowLine || !run_.Prints(grid_.GridLinePrintType)) return;
  const Rect line{run_.Content.left + columns_.LeftBorder(), run_.GetY() - columns_.RowLineWidth(),
                  run_.Content.right - columns_.RightBorder(), run_.GetY()};
  run_.SetBand(line, line, false);
  run_.Device.DrawGridHLine(0, 0, line.Width(), grid_.RowLinePen->Values());
}

// --- trials ----------------------------------------------------------------------------------

void CGridFrame::Trial::Place(std::int32_t height) {
  // The height is added as it is, so it must already contain a top border that the section would
  // bring.
  frame_.run_.MoveDown(height);
  frame_.hasBegun_ = true;
}

void CGridFrame::Trial::Close() {
  if (frame_.hasBegun_) frame_.run_.MoveDown(frame_.BottomBeyondLine());
  frame_.hasBegun_ = false;
}

}  // namespace ZRPrint
