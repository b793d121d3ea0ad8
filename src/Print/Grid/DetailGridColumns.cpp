// How the rows of the detail grid fill page columns: from the top of each to its bottom, across all
// of them, or divided among those that every instance of a group has.
#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Reuse/Draw/Selections.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;

bool CPrntDetailGrid::IsFramedAsWhole() const { return FillsAcross() || PageColumnGroup; }

void CPrntDetailGrid::SetPageColumn(std::int32_t column) {
  Columns.PageColumns.Current = column;
  Columns.SetPageColumnOrigin();
}

void CPrntDetailGrid::UseWholePage() {
  const Rect content = Run.GetContentRect();
  Run.Content = {content.left, content.right};
}

// --- across ----------------------------------------------------------------------------------

// Rows that stand side by side are as high as the highest of them.
void CPrntDetailGrid::BeginAcrossRow() {
  const CPageColumns& pages = Columns.PageColumns;
  if (!FillsAcross() || pages.Current > 0) return;
  acrossHeight_ = 0;
  std::int32_t height = 0;
  for (std::int32_t row = Definition->CurrentRow; row < Definition->CurrentRow + pages.Count;
       ++row) {
    if (row >= RowCount() || Rows()[row].kind != DetailRowKind::Content) break;
    height = std::max(height, GetRowHeight(row));
  }
  if (height > GetRemainingHeight() && !Run.PageFresh) NewPage();
  acrossHeight_ = height;
  acrossTop_ = Run.Y;
}

void CPrntDetailGrid::EndAcrossRow() {
  if (!FillsAcross()) return;
  const CPageColumns& pages = Columns.PageColumns;
  const bool isComplete = pages.IsLast();
  SetPageColumn(isComplete ? 0 : pages.Current + 1);
  if (!isComplete) Run.Y = acrossTop_;
}

void CPrntDetailGrid::PlaceBlankRow() {
  if (Columns.PageColumns.Current == 0) acrossTop_ = Run.Y;
  Content.OutputBlankRow();
  EndAcrossRow();
}

// --- page columns of an instance -------------------------------------------------------------

void CPrntDetailGrid::BalanceInstance(const CPrntGroup& group) {
  if (&group != PageColumnGroup || !IsInstanceBalanced()) return;
  std::int32_t records = 0;
  for (std::int32_t row = GetComingRow(); row < RowCount(); ++row) {
    const auto& entry = Rows()[row];
    if (entry.kind == DetailRowKind::Content) {
      ++records;
    } else if (entry.group <= static_cast<std::int32_t>(group.Index)) {
      break;
    }
  }
  rowsInColumn_ = 0;
  const std::int32_t columns = Columns.PageColumns.Count;
  rowsPerColumn_ = (records + columns - 1) / columns;
}

// Unless each instance has pages of its own, where it fills one page column after the other.
bool CPrntDetailGrid::IsInstanceBalanced() const {
  if (!PageColumnGroup) return false;
  return Columns.PageColumns.Direction == zrpcdDownAcrossEqual ||
         !PageColumnGroup->HasPagesOfItsOwn();
}

bool CPrntDetailGrid::IsInstanceWithoutRows() const {
  return IsInstanceBalanced() && rowsInColumn_ == 0 && Columns.PageColumns.Current == 0;
}

void CPrntDetailGrid::LeavePageColumns() {
  CPageColumns& pages = Columns.PageColumns;
  if (FillsAcross()) {
    while (pages.Current > 0) PlaceBlankRow();
    acrossHeight_ = 0;
    return;
  }
  if (!PageColumnGroup || (pages.Current == 0 && rowsInColumn_ == 0)) return;
  for (;; SetPageColumn(pages.Current + 1)) {
    while (rowsInColumn_ < rowsPerColumn_ && Content.GetHeightLimit() >= Content.GetHeight()) {
      PlaceBlankRow();
      ++rowsInColumn_;
    }
    lowestY_ = std::max(lowestY_, Run.Y);
    if (pages.IsLast()) break;
    rowsInColumn_ = 0;
    Run.Y = columnsTop_;
  }
  rowsInColumn_ = rowsPerColumn_ = 0;
  Run.Y = lowestY_;
  DrawSeparators();
  SetPageColumn(0);
}

void CPrntDetailGrid::DrawSeparators() {
  const auto& border = Definition->Border->Values();
  if (!Run.Drawing || Columns.LeftBorder() == 0 || !Run.Prints(Definition->BorderPrintType)) return;
  const CPageColumns& pages = Columns.PageColumns;
  const Rect content = Run.GetContentRect();
  const auto draw = [&](std::int32_t x) {
    const Rect line{x, instanceTop_, x + Columns.LeftBorder(), Run.Y};
    Run.SetBand(line, line, false);
    Run.Device.DrawPenVLine(0, 0, line.Height(), *border.Pen);
  };
  for (std::int32_t column = 1; column < pages.Count; ++column) {
    const auto bounds = pages.GetBounds(column, {content.left, content.right});
    draw(pages.ShareBorders ? bounds.left - Columns.LeftBorder() : bounds.left);
    if (pages.Spacing > 0) draw(bounds.left - pages.Spacing - Columns.LeftBorder());
  }
}

// --- equal page columns ----------------------------------------------------------------------

// Divides what is left of the rows, or what comes before the next break of the page.
void CPrntDetailGrid::BalancePage() {
  if (PageColumnGroup) return BalanceInstance(*PageColumnGroup);
  const std::int32_t columns = Columns.PageColumns.Count;
  if (columns < 2 || Columns.PageColumns.Direction != zrpcdDownAcrossEqual) return;
  const std::int32_t height = Content.GetDesignHeight();
  const std::int32_t capacity = height > 0 ? columns * (GetRemainingHeight() / height) : 0;
  std::int32_t rows = 0;
  const std::int32_t coming = GetComingRow();
  for (std::int32_t row = coming; row < RowCount() && rows <= capacity; ++row, ++rows) {
    if (Rows()[row].kind == DetailRowKind::Content) continue;
    const CPrntGroupSection& section = SectionOf(Rows()[row]);
    if (row > coming && section.BreaksPageBefore()) break;
    if (section.BreaksPageAfter()) break;
  }
  if (rows < capacity) Content.BalancedRows = (rows + columns - 1) / columns;
}

}  // namespace ZRPrint
