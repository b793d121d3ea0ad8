/*
 * Lays out, places and draws the one cell of a group header or footer. GetCellRect and
 * GetWidthChange turn the present columns into the cell's rectangle and its difference from the
 * design, and layout, measuring and drawing build on these two. A section in its own row ends with
 * AfterGenerate, while OutputRepeated places one at the edge of a page; isRepeating_ tells the two
 * apart and keeps their measures under different keys. DrawColumns either holds the cell at the
 * left or cuts it into the stretches that are free.
 */
#include "Print/Grid/Sections/CPrntGroupSection.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Model/ScopedValue.h"

namespace ZRPrint {

// Only a plain frame can end above a section and begin anew below it.
static bool HasPlainFrame(const CBorderData& border) {
  // An inner line whose pen has no width counts as none, so the frame stays plain.
  const bool hasInner = border.InnerStyles && border.InnerPen->Width != 0;
  return border.Styles && border.Pen->Width > 0 && !hasInner && !border.Shadow;
}

// A section prints the grid border where its definition asks for it, but also wherever the frame
// isn't plain, because such a frame can't end above it. Both layout flags must be set before
// GetCellRect is called in the body.
CPrntGroupSection::CPrntGroupSection(CPrntGroup& group, ZRDefine::CZRGroupSection& definition)
    : CPrntDetailChildSectionBase(group.Grid, definition),
      Group(group),
      RepeatOnPage(definition.RepeatOnPage && !Columns.IsPlainList),
      NewPageColumn(definition.NewPageColumn),
      printGridBorder_(definition.PrintGridBorder ||
                       !HasPlainFrame(group.Grid.Definition->Border->Values())),
      staysAtLeft_(definition.HNewPageFixed || Columns.Method == zrcpamWrapExcludeGroup),
      cell_(*this, definition, CPrntCellRoot::Extent::WholeSection) {
  NewPageStyle = definition.NewPage;
  if (group.IsPageGroup) {
    NewPageStyle = zrnpsNone;
    NewPageColumn = zrncsNone;
  }
  // Where an instance has page columns of its own, a break of the column becomes one of the page.
  if (Columns.PageColumns.PerGroup && NewPageColumn != zrncsNone) {
    // The cast needs both enums to number their styles alike. The column style is emptied in the
    // same step, so that one setting doesn't break twice.
    NewPageStyle = static_cast<ZRNewPageStyle>(std::exchange(NewPageColumn, zrncsNone));
  }
  cell_.CanGrow = definition.CanGrow;
  cell_.CanShrink = definition.CanShrink;
  cell_.CreateControls();
  const std::int32_t width = GetCellRect(0).Width();
  // The first width is the designed one. With columns designed 300 wide that now take 240, a
  // section in the frame has a change of -60, so its controls go from 300 to 240.
  cell_.NarrowControls(width - GetWidthChange(), width);
  Cells = {&cell_};
  ScanCacheFlags();
  LoadHeight();
  FirstHeight = Height;
}

bool CPrntGroupSection::BreaksColumn(ZRNewPageColumnStyle when) const {
  return NewPageColumn == when || NewPageColumn == zrncsBeforeAfter;
}

// A header that breaks before and takes a break after ends up with zrnpsBeforeAfter. The footer
// loses its whole style, also a break before it, since it has no place of its own to break at.
void CPrntGroupSection::TakeBreakAfter(CPrntGroupSection& footer) {
  if (footer.BreaksPageAfter() && !BreaksPageAfter()) {
    NewPageStyle = BreaksPageBefore() ? zrnpsBeforeAfter : zrnpsAfter;
  }
  footer.NewPageStyle = zrnpsNone;
}

void CPrntGroupSection::DropBreakIfRepeated() {
  if (RepeatOnPage) NewPageStyle = zrnpsNone;
}

bool CPrntGroupSection::IsPageRepeated() const { return RepeatOnPage || Group.IsPageGroup; }

// A header that repeats may also stand on the same page where another instance begins.
std::int32_t CPrntGroupSection::GetMeasureKey() const {
  // Rows have keys from 1 up and repeated sections have keys of 0 or less, so they can't meet: row
  // 4 has key 5, and a repetition at a page count of 3 has key -3.
  return isRepeating_ ? -Run.GetPagesInPass() : Grid.Rows.Current() + 1;
}

// The level is the number of groups further out that have a bookmark text. A group counts once
// even if its header and footer both have one.
std::int32_t CPrntGroupSection::GetBookmarkLevel() {
  std::int32_t level = 0;
  for (const auto& group : Grid.Groups) {
    if (group.get() == &Group) break;
    level += !group->Definition->Header->BookmarkText.empty() ||
             !group->Definition->Footer->BookmarkText.empty();
  }
  return level;
}

BandView CPrntGroupSection::GetBandView() const {
  const bool isInFrame = PrintsGridBorder() || Columns.IsCutOff();
  return {NeedsClip(), isInFrame ? 0 : kRoundingExcess};
}

// --- layout ----------------------------------------------------------------------------------

std::int32_t CPrntGroupSection::GetTierCount() const {
  return staysAtLeft_ ? 1 : Columns.GetTierCount();
}

// Inside the frame the cell leaves out the borders and the row line. Outside it takes the width of
// the borders too: with borders of 2 and columns of 300 it reaches from 2 to 302 inside, and from
// 0 to 304 outside.
Rect CPrntGroupSection::GetCellRect(std::int32_t height) const {
  Rect rect{Columns.LeftBorder(), 0, 0, height};
  rect.right = rect.left + Columns.GetTotalColumnsWidth();
  if (Columns.PageColumns.PerGroup) {
    rect.right = Run.Layout.GetContentWidth() - Columns.RightBorder();
  } else if (staysAtLeft_ && Columns.Wraps()) {
    rect.right = rect.left + Columns.GetAvailableWidth();
  }
  if (PrintsGridBorder()) {
    rect.bottom -= Columns.RowLineWidth();
  } else {
    rect.left = 0;
    rect.right += Columns.RightBorder();
  }
  return rect;
}

// Outside the frame the borders are taken off again, so columns that kept their designed width
// give 0: 304 - 300 - 4.
std::int32_t CPrntGroupSection::GetWidthChange() const {
  std::int32_t designWidth = 0;
  for (const CPrntColumn& column : Columns.Columns) designWidth += column.DesignWidth;
  const Rect rect = GetCellRect(0);
  return rect.Width() - designWidth -
         (PrintsGridBorder() ? 0 : Columns.LeftBorder() + Columns.RightBorder());
}

void CPrntGroupSection::LayoutCells() {
  cell_.LayoutControls(GetCellRect(Height), GetWidthChange(), Height - DefinitionHeight);
}

// Growth is measured from DefinitionHeight and not from the present Height, so that measuring
// again doesn't add it twice.
void CPrntGroupSection::FitToContent() {
  Height = DefinitionHeight + cell_.FitToContent(GetCellRect(DefinitionHeight), GetWidthChange());
  LayoutCells();
}

void CPrntGroupSection::DrawCellAt(std::int32_t top) {
  cell_.LayoutControls(GetCellRect(Height).MovedBy(0, top), GetWidthChange(),
                       Height - DefinitionHeight);
  const ZRReuse::FontSelection font(Run.Device, GetFont());
  cell_.DrawCell();
}

// --- placing ---------------------------------------------------------------------------------

void CPrntGroupSection::ForceNewPage() {
  if (Columns.PageColumns.PerGroup) {
    Grid.NewPage();
  } else {
    Grid.NextPageColumn();
  }
}

// On a fresh page another break would only leave that page empty. The height is measured anew,
// because it can depend on the place.
void CPrntGroupSection::Break() {
  if (Run.IsPageFresh()) return;
  ForceNewPage();
  DropMeasure();
  Measure();
}

// A section outside the frame ends it.
void CPrntGroupSection::BeforeBands() {
  if (!PrintsGridBorder() && IsShown()) Grid.Frame.Close();
}

void CPrntGroupSection::OutputRepeated() {
  // This must come before Measure, which would else use the key of the present row.
  const ZRReuse::ScopedValue repeating(isRepeating_, true);
  Format();
  // It is told before the return below, so that it hears of a hidden section as well.
  NoteVisibility();
  if (!IsVisible()) return;
  Measure();
  BeforeBands();
  if (GetHeight() > 0) {
    PlaceWhole();
    if (Run.Drawing && !Group.IsPageGroup) AddBookmark();
  }
  Grid.PageColumn.BeginInstanceColumns();
  if (Group.IsPageGroup) Grid.Content.CountGroupRow(*this);
}

void CPrntGroupSection::AfterGenerate() {
  Grid.PageColumn.BeginInstanceColumns();
  Grid.Content.CountGroupRow(*this);
  CPrntDetailChildSectionBase::AfterGenerate();
}

// After the last row only report footers can fill another page; without them the break would add
// an empty one.
bool CPrntGroupSection::AllowsNewPageAfter() {
  return !Grid.Rows.IsLast() || !Tree.ReportFooters().empty();
}

// --- drawing ---------------------------------------------------------------------------------

void CPrntGroupSection::DrawColumns(const ColumnPart& part) {
  const bool isMoved = part.first > 0 || Columns.RepeatsFixed;
  if (staysAtLeft_ && (isMoved || Columns.Wraps())) {
    return DrawAtLeft(part);
  }
  // The cell shows only between the columns that headers occupy beside this row.
  Grid.Ranges.ForEachFreeStretch(
      part, [&](const ColumnPart& free) { DrawSpan(free.first, free.last, part); });
}

HorizontalSpan CPrntGroupSection::GetExportSpan(const ColumnPart& part) const {
  if (!Columns.PageColumns.PerGroup) return CPrntDetailChildSectionBase::GetExportSpan(part);
  return {cell_.GetRect().left, cell_.GetRect().right};
}

// The cell is drawn only with the last part of a tier, and as far as the frame reaches.
void CPrntGroupSection::DrawAtLeft(ColumnPart part) {
  // The part is a copy, because endsAtBorder is changed below for this drawing only. The view
  // shift cancels that of the part, so the cell stays where the first columns stand.
  if (part.last != Columns.Groups[part.tier].last) return;
  const ViewShift unshifted(Run, {-part.shift, 0});
  Rect rect = cell_.GetRect();
  const std::int32_t border = PrintsGridBorder() ? Columns.RightBorder() : 0;
  rect.right = std::min(rect.right, Columns.GetGridWidth() - border);
  {
    const ZRReuse::ClipSelection clip(Run.Device, rect);
    cell_.DrawCell();
  }
  part.endsAtBorder = true;
  if (PrintsGridBorder()) DrawGridLines(rect, part.last, part);
}

void CPrntGroupSection::DrawSpan(std::size_t first, std::size_t last, const ColumnPart& part) {
  const Rect whole = cell_.GetRect();
  Rect rect = whole;
  if (first > 0) rect.left = Columns.Columns[first].Left;
  // The cell ends before an occupied column or with its tier. In a tier of columns 0 to 5, a part
  // 0 to 2 that is all free doesn't end it, so the width of the column line stays with the cell,
  // which goes on in the next part.
  const bool endsCell = last < part.last || last == Columns.Groups[part.tier].last;
  if (last + 1 < Columns.Columns.size() || (!part.endsAtBorder && PrintsGridBorder())) {
    const CPrntColumn& column = Columns.Columns[last];
    rect.right = column.Left + column.Width - (endsCell ? Columns.ColLineWidth() : 0);
  }
  std::optional<ZRReuse::ClipSelection> clip;
  if (rect != whole) clip.emplace(Run.Device, rect);
  cell_.DrawCell();
  // The clip ends first, since grid lines lie outside the rectangle and would be cut away.
  clip.reset();
  if (PrintsGridBorder()) DrawGridLines(rect, last, part, endsCell);
}

}  // namespace ZRPrint
