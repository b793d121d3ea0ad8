/*
 * Shows a group header in grid columns beside the rows of an instance, one part for each page.
 * MeasureRange comes first, then BeginRange; at a page's end DrawPart shows what the rows have
 * covered, and ContinueRange goes on until a last part completes the range. While top_ is set,
 * rows are being placed beside the header, and shownBefore_, ends_ and the pending columns carry
 * its state from page to page. The content comes from the header's own cell or from the cells of
 * the records, whose layout is then changed here too.
 */
#include "Print/Grid/Sections/CPrntOccupyColumnGroupHeader.h"

#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Text/NameList.h"
#include "define/Group/AlignedInRange.h"
#include "platform/text/locale.h"

namespace ZRPrint {

using ZRReuse::ScopedValue;

CPrntOccupyColumnGroupHeader::CPrntOccupyColumnGroupHeader(CPrntGroup& group,
                                                           ZRDefine::CZRGroupHeader& definition)
    : CPrntGroupHeader(group, definition), header_(definition) {}

void CPrntOccupyColumnGroupHeader::OccupyColumns(
    std::vector<CPrntOccupyColumnGroupHeader*>& occupants) {
  const auto columnOf = [this](auto name) { return Columns.FindColumn(name); };
  for (const CPrntColumn* const column : ZRReuse::FindNamed(header_.OccupiedColumns, columnOf)) {
    const std::size_t index = column - Columns.Columns.data();
    // A column that the definition names twice is entered once, because the first time has put
    // this header there. The list needs a place for each column of the grid.
    if (occupants[index]) continue;
    occupants[index] = this;
    columns_.emplace_back().index = index;
  }
}

// A header that looks like the columns has their contents.
CPrntCellRoot& CPrntOccupyColumnGroupHeader::GetShownCell(const Column& column) const {
  return header_.SameAsColumn ? Grid.Content.GetCell(column.index) : *Cells.front();
}

// This must agree with GetShownCell, because texts are divided through the section that owns the
// cells.
CPrntDetailChildSectionBase& CPrntOccupyColumnGroupHeader::GetShownSection() {
  if (header_.SameAsColumn) return Grid.Content;
  return *this;
}

bool CPrntOccupyColumnGroupHeader::HasSubReport() const {
  return std::ranges::any_of(columns_, [this](const Column& column) {
    return std::ranges::any_of(GetShownCell(column).Controls(), [](const auto& control) {
      return control->Definition->ControlType == zrctSubReport;
    });
  });
}

// Nested content keeps the pieces that it had where the range began.
bool CPrntOccupyColumnGroupHeader::HasLongTexts() {
  return std::ranges::any_of(columns_, [this](const Column& column) {
    return std::ranges::any_of(GetShownCell(column).Controls(), [](const auto& control) {
      return control->SpansPages() && !control->HasNestedContent();
    });
  });
}

// If parts ended at 200 and 450 and the present one ends at 600, the answer is 200, 450 and 600. A
// header that repeats starts over on each page, so it gets only the 600. The texts are dropped
// first, so that an earlier division isn't used again.
std::vector<std::int32_t> CPrntOccupyColumnGroupHeader::GetEndsWith(std::int32_t bottom) {
  if (!HasLongTexts()) return {};
  for (const Column& column : columns_) GetShownCell(column).DropTexts(GetMeasureKey());
  auto ends = repeats_ ? std::vector<std::int32_t>{} : ends_;
  ends.push_back(bottom);
  return ends;
}

// --- a range of rows -------------------------------------------------------------------------

void CPrntOccupyColumnGroupHeader::MeasureRange(std::int32_t instance, std::int32_t firstRow) {
  // Both numbers are set before measuring, because GetMeasureKey is made from firstRow_. The data
  // must stand on the instance before the script runs.
  instance_ = instance;
  firstRow_ = firstRow;
  Grid.Rows.ShowInstance(Group.Index, instance);
  RunFormatScript();
  // Long texts are divided by the place where the range begins.
  for (const Column& column : columns_) {
    CPrntCellRoot& cell = GetShownCell(column);
    if (cell.Section.IsMeasuring()) cell.DropKeyState(GetMeasureKey());
    // A header in the middle or at the bottom is placed by its full height, so its texts stay
    // whole until BeginRange finds that no page holds them.
    cell.KeepsTextsWhole = header_.VAlign != zrbaTop;
  }
  MeasureContent();
}

void CPrntOccupyColumnGroupHeader::MeasureContent() {
  const auto textHeight = [&](const CPrntCellRoot& cell, std::int32_t height,
                              std::int32_t designed) {
    // Content that grew needs all of its height. Else only the text counts: with a design of 100,
    // a least height of 40 and a row line of 1, it is 41.
    if (height > designed) return height;
    return std::min(cell.GetLeastHeight() + Columns.RowLineWidth(), height);
  };
  if (!header_.SameAsColumn) {
    DefinitionHeight = GetDefinitionHeight();
    FitToContent();
    for (Column& column : columns_) column.height = Height;
    textHeight_ = textHeight(GetOwnCell(), Height, DefinitionHeight);
  } else {
    // Each column grows by itself from the designed height of a record. With a row of 20 and
    // growths of 0 and 35, the columns are 20 and 55 high, and the header is 55.
    const std::int32_t rowHeight = Grid.Content.FirstHeight;
    const std::int32_t bottom = rowHeight - Columns.RowLineWidth();
    Height = columns_.empty() ? rowHeight : 0;
    textHeight_ = 0;
    for (Column& column : columns_) {
      CPrntColumnCell& cell = Grid.Content.GetCell(column.index);
      cell.Layout(0, bottom, 0);
      column.height = rowHeight + cell.MeasureGrowth(0, bottom);
      Height = std::max(Height, column.height);
      textHeight_ = std::max(textHeight_, textHeight(cell, column.height, rowHeight));
    }
  }
  // Rows that share the height of a page may be lower than the header was designed.
  if (Grid.Content.SharesPage() && !columns_.empty()) Height = textHeight_;
}

// The middle or the bottom of a range can only be found from its full height. A header at the top
// doesn't need that, nor one that repeats, since it is aligned within each page's part.
bool CPrntOccupyColumnGroupHeader::NeedsRangeHeight() const {
  return KeepsAllTogether() || (header_.VAlign != zrbaTop && !RepeatOnPage);
}

void CPrntOccupyColumnGroupHeader::BeginRange(std::int32_t rangeHeight) {
  rangeHeight_ = rangeHeight;
  shownBefore_ = 0;
  ends_.clear();
  isComplete_ = false;
  // The range begins where it has most room, so no other page can hold the text either.
  const bool isHeld = textHeight_ <= GetHeightLimit();
  // With a limit of 700, a text 900 high neither repeats nor keeps its alignment; it starts at the
  // top and runs on over the pages.
  repeats_ = RepeatOnPage && isHeld;
  beginsAtTop_ = header_.VAlign == zrbaTop || !isHeld;
  for (Column& column : columns_) {
    column.isPending = !beginsAtTop_ && !repeats_;
    GetShownCell(column).KeepsTextsWhole = !beginsAtTop_;
  }
  // The texts may now be divided, so the heights measured while they were whole no longer hold.
  if (!isHeld) MeasureContent();
  ContinueRange();
}

// A text that goes on is divided anew, now that the rows have ended on the page before.
void CPrntOccupyColumnGroupHeader::ContinueRange() {
  // This does nothing while a part is open or after the last one, so BeginRange clears isComplete_
  // before it calls here.
  if (top_ || isComplete_) return;
  top_ = Run.GetY() + Grid.Frame.GetPendingTopBorder();
  room_ = GetHeightLimit() - Grid.Frame.GetPendingTopBorder();
  // Only a long text with something left to show is measured again; the first part was measured
  // before the range began.
  if (ends_.empty() || repeats_ || Height <= shownBefore_ || !HasLongTexts()) return;
  const CRowCursor::Excursion atFirstRow(Grid.Rows, firstRow_);
  Grid.Rows.ShowInstance(Group.Index, instance_);
  // The end of this part is foreseen from the room: after 450 shown and with room for 700, the
  // text is divided at 1150.
  const BesideRows divided(GetShownSection(), GetEndsWith(shownBefore_ + room_));
  MeasureContent();
}

// If 300 of 500 were shown before and the rows have taken 50 since top_, 150 is still to come.
// Content that waits for a page and fits this one counts with its full height, since it isn't cut.
// The answer is negative once the rows are higher than needed.
std::int32_t CPrntOccupyColumnGroupHeader::GetHeightToCome() const {
  if (!top_) return 0;
  std::int32_t height = repeats_ ? Height : Height - shownBefore_;
  for (const Column& column : columns_)
    if (column.isPending && column.height <= room_) height = std::max(height, column.height);
  return height - (Run.GetY() + Grid.Frame.GetPendingTopBorder() - *top_);
}

// --- drawing ---------------------------------------------------------------------------------

void CPrntOccupyColumnGroupHeader::DrawPart(Part part) {
  if (!top_) return;
  const std::int32_t visible = std::max(Run.GetY() - *top_, 0);
  if (visible > 0) {
    Shown shown{repeats_ ? 0 : shownBefore_, 0, 0, part};
    shown.bottom = shown.top + visible;
    // The true end is known at the last part; before that the foreseen height serves, but never
    // less than what is already covered.
    shown.wholeHeight =
        part == Part::Last || repeats_ ? shown.bottom : std::max(rangeHeight_, shown.bottom);
    // This is done also when nothing is drawn, because it settles which columns are still pending.
    for (Column& column : columns_) column.top = PlaceContent(column, shown);
    if (Run.Drawing) DrawShownColumns(shown);
    shownBefore_ += visible;
    // The end is noted after drawing, since GetEndsWith adds the present one itself.
    ends_.push_back(shownBefore_);
  }
  top_.reset();
  isComplete_ = part == Part::Last;
}

void CPrntOccupyColumnGroupHeader::DrawShownColumns(const Shown& shown) {
  const Rect page{Run.Content.left, *top_, Run.Content.right, Run.GetY()};
  // The band starts above the page by what was shown before, so that places count from the
  // beginning of the range: with shown.top at 450 and the page part at 100, the band starts at
  // -350.
  Run.SetBand({page.left, page.top - shown.top, page.right, page.bottom}, page, Columns.IsCutOff());
  // The rows have moved on by now, so the data goes back to the first row before the header is
  // drawn.
  const CRowCursor::Excursion atFirstRow(Grid.Rows, firstRow_);
  Grid.Rows.ShowInstance(Group.Index, instance_);
  const BesideRows divided(GetShownSection(), GetEndsWith(shown.bottom));
  for (const Column& column : columns_) DrawColumn(column, shown);
}

void CPrntOccupyColumnGroupHeader::DrawColumn(const Column& column, const Shown& shown) {
  CPrntColumnCell& cell = Grid.Content.GetCell(column.index);
  const std::int32_t rowLine = Columns.RowLineWidth();
  Columns.ForEachPart(0, [&](const ColumnPart& part) {
    if (!part.Contains(column.index)) return;
    const ViewShift place(Run, {part.shift, 0});
    const Rect area = cell.GetPlace(shown.top, shown.bottom - rowLine);
    // This leaves only the present part; a column that stands in several parts is written in each.
    if (Run.Cells) return ExportColumn(column, shown);
    const OLE_COLOR background =
        header_.SameAsColumn ? cell.ColumnCell.BackColor : header_.BackColor;
    if (Run.Style != zrpgsOnlyContent) Run.Device.FillBackground(area, background);
    // Background and border are drawn on each page, even where the content stands on another one.
    if (const auto top = column.top) {
      const ZRReuse::ClipSelection clip(Run.Device, area);
      DrawContent(column, cell.GetPlace(*top, *top + column.height - rowLine));
    }
    Grid.Content.DrawCellBorder(area, cell, part);
  });
}

// In a file of cells the header is one cell beside all of the rows that the page shows.
void CPrntOccupyColumnGroupHeader::ExportColumn(const Column& column, const Shown& shown) {
  CPrntColumnCell& cell = Grid.Content.GetCell(column.index);
  Rect area = cell.GetPlace(shown.top, shown.bottom);
  area.left -= Columns.ColLineWidth();
  const ZRReuse::ClipSelection clip(Run.Device, area);
  const auto& shownSection = header_.SameAsColumn ? *Grid.Content.Definition : *Definition;
  Run.Cells->AddBandRecord({shownSection, area, &Columns.Grid, Grid.Content.GetGridPens(),
                            /*IsBesideRows=*/true});
  const Rect place = cell.GetPlace(0, shown.wholeHeight - Columns.RowLineWidth());
  // Only one of the pages has the content, unless that repeats or is divided.
  const std::int32_t middle = column.top.value_or(shown.bottom) + column.height / 2;
  // Content from 120 with a height of 100 has its middle at 170, so a part from 0 to 300 has it.
  // Without a top the middle falls at the end of the part or below, and so is not here.
  const bool isHere = GetShownCell(column).SingleControlSpansPages() ||
                      (middle >= shown.top && middle < shown.bottom);
  if (header_.SameAsColumn) {
    return isHere ? DrawContent(column, place) : cell.ExportEmptyCell(place.Height());
  }
  if (!isHere) return;

  CPrntCellRoot& own = GetOwnCell();
  // The layout stretches the cell over the whole range, not only over the part on this page.
  const ScopedValue height(Height, shown.wholeHeight);
  LayoutCells();
  const auto& name = Columns.Columns[column.index].Definition->Name;
  const auto isAligned = [&](const auto& control) {
    return platform::SameName(control->Definition->AlignColumn, name) ||
           platform::SameName(control->Definition->AlignColumnEx, name);
  };
  // A single control for this column fills the whole height. Several would cover each other, so
  // they keep their places.
  if (std::ranges::count_if(own.Controls(), isAligned) == 1) {
    Rect& rect = (*std::ranges::find_if(own.Controls(), isAligned))->Rectangle;
    rect.top = place.top;
    rect.bottom = place.bottom;
  }
  const ZRReuse::FontSelection font(Run.Device, GetFont());
  own.DrawCell();
}

std::optional<std::int32_t> CPrntOccupyColumnGroupHeader::PlaceContent(Column& column,
                                                                       const Shown& shown) {
  const std::int32_t room = shown.bottom - shown.top, free = shown.wholeHeight - column.height;
  CPrntCellRoot& cell = GetShownCell(column);
  // A page that is too low for a text that repeats has its first lines.
  if (repeats_ && !beginsAtTop_) cell.KeepsTextsWhole = column.height <= room;
  if (cell.SingleControlSpansPages()) return 0;
  // No page shows only a strip of the text.
  const std::int32_t line = Definition->Font->UsingFont()->Height();
  if (repeats_ && room < std::min(line, column.height)) return std::nullopt;
  if (beginsAtTop_) return 0;
  const std::int32_t top = header_.VAlign == zrbaMiddle ? free / 2 : free;
  // For a header that repeats, wholeHeight is the height of this part alone, and content higher
  // than that starts at its top.
  if (repeats_) return std::max(top, 0);
  // Other content is not cut. The page where it belongs shows all of it, or the next that can.
  const bool isDue =
      top + column.height / 2 < shown.bottom || shown.wholeHeight - shown.bottom < column.height;
  // In a range of 600, content of 100 in the middle has its top at 250. A part that ends at 280
  // doesn't reach its middle at 300, and the 320 left can hold it, so it waits. The last part
  // takes it in any case.
  const bool isHere = shown.part == Part::Last || (isDue && column.height <= room);
  if (!column.isPending || !isHere) return std::nullopt;
  column.isPending = false;
  // The content is moved into the part if it belongs partly outside. In a last part from 280 to
  // 600, the top of 250 becomes 280.
  return std::min(std::max(top, shown.top), shown.bottom - column.height);
}

void CPrntOccupyColumnGroupHeader::DrawContent(const Column& column, const Rect& place) {
  if (!header_.SameAsColumn) return DrawCellAt(place.top);
  CPrntColumnCell& cell = Grid.Content.GetCell(column.index);
  cell.Layout(place.top, place.bottom, 0);
  const auto isDivided = [](const auto& control) { return control->IsDivided(); };
  // A free cell and divided texts are drawn as they are laid out; for the others the text's own
  // alignment is combined with that of the header.
  if (cell.FreeCell || std::ranges::any_of(cell.Controls(), isDivided)) return cell.DrawCell();
  ZRTextAlign& align = cell.ColumnCell.TextAlign();
  // The column's cell prints the records too, so its alignment changes for this drawing only.
  const ScopedValue shown(align, ZRDefine::AlignedInRange(align, header_.VAlign));
  cell.DrawCell();
}

}  // namespace ZRPrint
