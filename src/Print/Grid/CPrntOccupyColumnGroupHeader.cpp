#include "Print/Grid/CPrntOccupyColumnGroupHeader.h"

#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Utility/ScopedValue.h"
#include "Reuse/Utility/SplitText.h"

namespace ZRPrint {

using ZRReuse::ScopedValue;

CPrntOccupyColumnGroupHeader::CPrntOccupyColumnGroupHeader(CPrntGroup& group,
                                                           ZRDefine::CZRGroupHeader& definition)
    : CPrntGroupHeader(group, definition), header_(definition) {}

void CPrntOccupyColumnGroupHeader::OccupyColumns(
    std::vector<CPrntOccupyColumnGroupHeader*>& occupants) {
  for (const auto name : ZRReuse::SplitText(header_.OccupiedColumns, u";")) {
    const CPrntColumn* const column = Columns.FindColumn(name);
    if (!column) continue;
    const std::size_t index = column - Columns.Columns.data();
    if (std::exchange(occupants[index], occupants[index] ? occupants[index] : this)) continue;
    columns_.push_back({index});
  }
}

// --- a range of rows -------------------------------------------------------------------------

void CPrntOccupyColumnGroupHeader::BeginRange(const ZRDefine::OccupyColumnRange& range) {
  instance_ = range.record;
  firstRow_ = static_cast<std::int32_t>(range.firstRow);
  lastRow_ = static_cast<std::int32_t>(range.lastRow);
  lastShownRow_ = lastRow_;
  while (lastShownRow_ > firstRow_ && Grid.GetRowHeight(lastShownRow_) <= 0) --lastShownRow_;

  Grid.ShowInstance(Group, instance_);
  RunFormatScript();
  Measure();
  if (!Run.PageFresh && !FitsPage()) ForceNewPage();
  shownBefore_ = 0;
  for (Column& column : columns_) column.isDrawn = false;
  ContinueRange();
}

bool CPrntOccupyColumnGroupHeader::FitsPage() {
  if (BreaksPageBefore() && firstRow_ > 0) return false;
  if (!Grid.Content.HasRoomFor(lastRow_ - firstRow_ + 1)) return false;
  const bool isWhole = header_.GroupKeepTogether == zrgktsAll && firstRow_ > 0;
  const std::int32_t needed = isWhole ? std::max(Height, GetRowsHeight()) : Height;
  return needed <= GetHeightLimit();
}

std::int32_t CPrntOccupyColumnGroupHeader::GetRowsHeight() const {
  std::int32_t height = 0;
  for (std::int32_t row = firstRow_; row <= lastRow_; ++row) height += Grid.GetRowHeight(row);
  return height;
}

void CPrntOccupyColumnGroupHeader::ContinueRange() {
  if (!top_) top_ = Run.Y + Grid.GetPendingTopBorder();
}

std::int32_t CPrntOccupyColumnGroupHeader::GetHeightOfRow(std::int32_t row) const {
  if (row != lastShownRow_ || !top_) return 0;
  const std::int32_t shown = Run.Y + Grid.GetPendingTopBorder() - *top_;
  return Height - shown - (RepeatOnPage ? 0 : shownBefore_);
}

// --- measuring -------------------------------------------------------------------------------

// A header that looks like the columns has their contents.
void CPrntOccupyColumnGroupHeader::FitToContent() {
  if (!header_.SameAsColumn) {
    DefinitionHeight = GetDefinitionHeight();
    CPrntGroupHeader::FitToContent();
    for (Column& column : columns_) column.height = Height;
    return;
  }
  const std::int32_t rowHeight = Grid.Content.GetDesignHeight();
  Height = rowHeight;
  for (Column& column : columns_) {
    CPrntColumnCell& cell = Grid.Content.GetCell(column.index);
    column.height = rowHeight + cell.MeasureGrowth(0, rowHeight - Columns.RowLineWidth());
    Height = std::max(Height, column.height);
  }
}

// --- drawing ---------------------------------------------------------------------------------

void CPrntOccupyColumnGroupHeader::DrawPart(Part part) {
  const std::int32_t visible = Run.Y - *top_;
  if (Run.Drawing && visible > 0) {
    Shown shown{RepeatOnPage ? 0 : shownBefore_, 0, 0, part};
    shown.bottom = shown.top + visible;
    shown.wholeHeight =
        part == Part::Last || RepeatOnPage ? shown.bottom : std::max(GetRowsHeight(), shown.bottom);
    const Rect page{Run.Content.left, *top_, Run.Content.right, Run.Y};
    Run.SetBand({page.left, page.top - shown.top, page.right, page.bottom}, page, false);
    const ScopedValue row(Grid.Definition->CurrentRow, firstRow_);
    Grid.ShowInstance(Group, instance_);
    for (Column& column : columns_) DrawColumn(column, shown);
  }
  shownBefore_ += visible;
  top_.reset();
}

void CPrntOccupyColumnGroupHeader::DrawColumn(Column& column, const Shown& shown) {
  CPrntColumnCell& cell = Grid.Content.GetCell(column.index);
  const std::int32_t rowLine = Columns.RowLineWidth();
  Columns.ForEachPart(0, [&](const ColumnPart& part) {
    if (!part.Contains(column.index)) return;
    const ViewShift place(Run, {part.shift, 0});
    const Rect area = cell.GetPlace(shown.top, shown.bottom - rowLine);
    const OLE_COLOR background =
        header_.SameAsColumn ? cell.ColumnCell.BackColor : header_.BackColor;
    if (Run.Style != zrpgsOnlyContent) Run.Device.FillBackground(area, background);
    if (const auto top = PlaceContent(column, shown)) {
      const ZRReuse::ClipSelection clip(Run.Device, area);
      DrawContent(column, cell.GetPlace(*top, *top + column.height - rowLine));
    }
    Grid.Content.DrawCellBorder(area, cell, part);
  });
}

// Nothing when another page shows it.
std::optional<std::int32_t> CPrntOccupyColumnGroupHeader::PlaceContent(Column& column,
                                                                       const Shown& shown) const {
  const std::int32_t room = shown.bottom - shown.top, free = shown.wholeHeight - column.height;
  if (RepeatOnPage && room < Definition->Font->UsingFont()->Height()) return std::nullopt;
  if (header_.VAlign == zrbaTop) return 0;
  if (header_.VAlign == zrbaBottom) return free;
  // In the middle it is not cut: the page where it belongs shows all of it.
  const std::int32_t middle = free / 2 + column.height / 2;
  const bool belongsHere = middle >= shown.top && middle < shown.bottom && column.height <= room;
  const bool isLastChance = shown.part == Part::Last && !column.isDrawn;
  if (!belongsHere && !isLastChance) return std::nullopt;
  column.isDrawn = true;
  const std::int32_t lowest = shown.bottom - column.height;
  return belongsHere ? std::clamp(free / 2, shown.top, lowest) : lowest;
}

void CPrntOccupyColumnGroupHeader::DrawContent(const Column& column, const Rect& place) {
  if (!header_.SameAsColumn) return DrawCellAt(place.top);
  CPrntColumnCell& cell = Grid.Content.GetCell(column.index);
  cell.Layout(place.top, place.bottom, 0);
  if (cell.FreeCell) return cell.DrawCell();
  // A text stands in its cell as the header does in the range.
  constexpr std::int32_t kVertical =
      ZRReuse::kAlignTop | ZRReuse::kAlignMiddle | ZRReuse::kAlignBottom;
  const std::int32_t vertical = header_.VAlign == zrbaTop      ? ZRReuse::kAlignTop
                                : header_.VAlign == zrbaMiddle ? ZRReuse::kAlignMiddle
                                                               : ZRReuse::kAlignBottom;
  ZRTextAlign& align = cell.ColumnCell.TextAlign();
  const ScopedValue shown(align, static_cast<ZRTextAlign>((align & ~kVertical) | vertical));
  cell.DrawCell();
}

}  // namespace ZRPrint
