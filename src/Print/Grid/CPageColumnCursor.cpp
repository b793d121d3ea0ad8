/*
 * Sets the run's horizontal span to one page column at a time and takes the run back up for the
 * next one. BeginPage starts a page; Advance notes how far down a column reached before leaving
 * it, so that MoveBelowAll can pass the longest. Separators are drawn in pieces, each beginning
 * where the one before ended.
 */
#include "Print/Grid/CPageColumnCursor.h"

namespace ZRPrint {

void CPageColumnCursor::BeginPage() {
  Select(0);
  top_ = separatorsTop_ = run_.GetY();
  lowestBottom_ = 0;
}

void CPageColumnCursor::Select(std::int32_t column) {
  pages_.Current = column;
  const Rect page = run_.GetContentRect();
  const std::int32_t left =
      pages_.GetBounds(column, {page.left, page.right}).left + columns_.XShift;
  run_.Content = {left, left + columns_.GetGridWidth()};
  // A shared border line stands in the page column before.
  if (pages_.ShareBorders && column > 0) run_.Content.left -= columns_.LeftBorder();
}

void CPageColumnCursor::Advance() {
  NoteBottom(run_.GetY());
  Select(pages_.Current + 1);
  run_.ReturnTo(top_);
  run_.GiveBackRoom();
}

void CPageColumnCursor::UseWholePage() {
  const Rect content = run_.GetContentRect();
  run_.Content = {content.left, content.right};
}

void CPageColumnCursor::BeginInstanceColumns() {
  if (pages_.PerGroup) top_ = separatorsTop_ = run_.GetY();
}

void CPageColumnCursor::DrawSeparators() {
  if (!pages_.PerGroup) return;
  // The old top is taken first, because BeginInstanceColumns moves it to the present height, in
  // counting passes too.
  const std::int32_t width = columns_.LeftBorder(), top = separatorsTop_;
  BeginInstanceColumns();
  if (!run_.Drawing || width == 0 || run_.GetY() <= top) return;
  if (!run_.Prints(columns_.Grid.BorderPrintType)) return;
  const Rect content = run_.GetContentRect();
  const auto draw = [&](std::int32_t x) {
    const Rect line{x, top, x + width, run_.GetY()};
    run_.SetBand(line, line, false);
    run_.Device.DrawPenVLine(0, 0, line.Height(), *columns_.Grid.Border->Values().Pen);
  };
  for (std::int32_t column = 1; column < pages_.Count; ++column) {
    const std::int32_t left = pages_.GetBounds(column, {content.left, content.right}).left;
    draw(pages_.ShareBorders ? left - width : left);
    // With left at 300, a spacing of 20 and a width of 2, this line begins at 278 and ends where
    // the spacing begins.
    if (pages_.Spacing > 0) draw(left - pages_.Spacing - width);
  }
}

}  // namespace ZRPrint
