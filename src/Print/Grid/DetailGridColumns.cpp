// How the rows of the detail grid fill page columns: from the top of each to its bottom, across all
// of them, or divided among those that every instance of a group has.
#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;

void CPrntDetailGrid::SetPageColumn(std::int32_t column) {
  Columns.PageColumns.Current = column;
  Columns.SetPageColumnOrigin();
}

void CPrntDetailGrid::UseWholePage() {
  const Rect content = Run.GetContentRect();
  Run.Content = {content.left, content.right};
}

std::int32_t CPrntDetailGrid::CountRecordsFrom(std::int32_t row, std::int32_t atMost) const {
  std::int32_t count = 0;
  while (count < atMost && row < RowCount() && Rows[row++].kind == DetailRowKind::Content) ++count;
  return count;
}

void CPrntDetailGrid::PlaceBlankRows(std::int32_t height) {
  const CPageColumns& pages = Columns.PageColumns;
  if (!pages.IsFramedAsWhole()) return Content.OutputBlankRow(height);
  const std::int32_t top = Run.GetY() + GetPendingTopBorder(), rowsOnPage = Content.RowsOnPage;
  for (std::int32_t column = 0; column < pages.Count; ++column) {
    SetPageColumn(column);
    if (column > 0) Run.ReturnTo(top);
    Content.OutputBlankRow(height);
  }
  SetPageColumn(0);
  Content.RowsOnPage = rowsOnPage + pages.GetAcross();
  DrawSeparators();
}

void CPrntDetailGrid::LeavePageColumns() {
  if (FillsAcross()) {
    while (Columns.PageColumns.Current > 0) {
      Content.OutputBlankRow(acrossHeight_);
      EndAcrossRow();
    }
    acrossHeight_ = 0;
  } else if (PageColumnGroup) {
    LeaveInstanceColumns();
  }
  DrawSeparators();
}

// --- across ----------------------------------------------------------------------------------

// Rows that stand side by side are as high as the highest of them.
void CPrntDetailGrid::BeginAcrossRow() {
  const CPageColumns& pages = Columns.PageColumns;
  if (!FillsAcross() || pages.Current > 0) return;
  acrossHeight_ = 0;
  if (Content.SharesPage()) return;  // the first one finds its share
  const std::int32_t first = Definition->CurrentRow;
  const auto measure = [&, end = first + CountRecordsFrom(first, pages.Count)] {
    std::int32_t height = 0;
    for (std::int32_t row = first; row < end; ++row) height = std::max(height, GetRowHeight(row));
    return height;
  };
  if (!HasMostRoom() && measure() + GetPendingTopBorder() > Content.GetHeightLimit()) NewPage();
  acrossHeight_ = measure() / static_cast<std::int32_t>(Columns.Groups.size());
}

void CPrntDetailGrid::EndAcrossRow() {
  const CPageColumns& pages = Columns.PageColumns;
  if (!FillsAcross() || Content.GetHeight() <= 0) return;
  // The first one may have moved to another page.
  if (pages.Current == 0) acrossHeight_ = Content.GetOwnHeight();
  const std::int32_t top =
      Run.GetY() - acrossHeight_ * static_cast<std::int32_t>(Columns.Groups.size());
  const bool isComplete = pages.IsLast() || isRowInPieces_;
  SetPageColumn(isComplete ? 0 : pages.Current + 1);
  if (!isComplete) Run.ReturnTo(top);
}

// --- page columns of an instance -------------------------------------------------------------

// Unless each instance has pages of its own, where it fills one page column after the other.
bool CPrntDetailGrid::IsInstanceBalanced() const {
  if (!PageColumnGroup || FillsAcross()) return false;
  return Columns.PageColumns.Direction == zrpcdDownAcrossEqual ||
         !PageColumnGroup->HasPagesOfItsOwn();
}

bool CPrntDetailGrid::IsInstanceWithoutRows() const {
  return PageColumnGroup && rowsInColumn_ == 0 && Columns.PageColumns.Current == 0;
}

// After the first of its records on a page.
void CPrntDetailGrid::BalanceInstance() {
  if (!IsInstanceBalanced() || !IsInstanceWithoutRows()) return;
  const std::int32_t columns = Columns.PageColumns.Count;
  const std::int32_t moreThanFit = columns * Run.Layout.GetPageContentHeight();
  rowsPerColumn_ = (CountRecordsFrom(Definition->CurrentRow, moreThanFit) + columns - 1) / columns;
}

// Blank rows complete the shorter columns.
void CPrntDetailGrid::LeaveInstanceColumns() {
  const CPageColumns& pages = Columns.PageColumns;
  if (pages.Current > 0 || rowsInColumn_ > 0) {
    const std::int32_t height = Content.GetRecordHeight();
    const std::int32_t rowsOnPage = std::max(Content.RowsOnPage, rowsInLongestColumn_);
    const bool isFilled = IsInstanceBalanced() || Definition->AppendBlankRow;
    for (lowestY_ = std::max(lowestY_, Run.GetY());; SetPageColumn(pages.Current + 1)) {
      for (; isFilled && height > 0 && Run.GetY() < lowestY_; ++rowsInColumn_) {
        const std::int32_t room = lowestY_ - Run.GetY();
        Content.OutputBlankRow(room < 2 * height ? room : height);
      }
      if (pages.IsLast()) break;
      rowsInColumn_ = 0;
      Run.ReturnTo(columnsTop_);
    }
    Run.MoveDown(lowestY_ - Run.GetY());
    Run.NoteContentOnPage();
    Content.RowsOnPage = rowsOnPage;
    SetPageColumn(0);
  }
  rowsInColumn_ = rowsPerColumn_ = rowsInLongestColumn_ = 0;
}

void CPrntDetailGrid::MarkInstanceTop() {
  if (PageColumnGroup) instanceTop_ = columnsTop_ = Run.GetY();
}

// Between the page columns of an instance, down to here. They go on from here.
void CPrntDetailGrid::DrawSeparators() {
  if (!PageColumnGroup) return;
  const std::int32_t width = Columns.LeftBorder(), top = instanceTop_;
  MarkInstanceTop();
  if (!Run.Drawing || width == 0 || Run.GetY() <= top) return;
  if (!Run.Prints(Definition->BorderPrintType)) return;
  const CPageColumns& pages = Columns.PageColumns;
  const Rect content = Run.GetContentRect();
  const auto draw = [&](std::int32_t x) {
    const Rect line{x, top, x + width, Run.GetY()};
    Run.SetBand(line, line, false);
    Run.Device.DrawPenVLine(0, 0, line.Height(), *Definition->Border->Values().Pen);
  };
  for (std::int32_t column = 1; column < pages.Count; ++column) {
    const std::int32_t left = pages.GetBounds(column, {content.left, content.right}).left;
    draw(pages.ShareBorders ? left - width : left);
    if (pages.Spacing > 0) draw(left - pages.Spacing - width);
  }
}

// --- equal page columns ----------------------------------------------------------------------

// Divides what is left of the rows, or the records before the next break of the page.
void CPrntDetailGrid::BalancePage() {
  const CPageColumns& pages = Columns.PageColumns;
  if (PageColumnGroup || pages.Count < 2 || pages.Direction != zrpcdDownAcrossEqual) return;
  const std::int32_t height = Content.FirstHeight;
  const std::int32_t capacity = height > 0 ? pages.Count * (GetRemainingHeight() / height) : 0;
  const bool hasBreaks = std::ranges::any_of(Groups, [](const auto& group) {
    return group->IsOrdinary() &&
           (group->Header->BreaksPageBefore() || group->Footer->BreaksPageAfter());
  });
  std::int32_t rows = 0;
  for (std::int32_t row = GetComingRow(); row < RowCount() && rows <= capacity; ++row) {
    if (Rows[row].kind == DetailRowKind::Content || !hasBreaks) {
      ++rows;
    } else if (const auto& section = SectionOf(Rows[row]); rows > 0) {
      if (section.BreaksPageBefore() || section.BreaksPageAfter()) break;
    }
  }
  if (rows < capacity) Content.BalancedRows = (rows + pages.Count - 1) / pages.Count;
}

}  // namespace ZRPrint
