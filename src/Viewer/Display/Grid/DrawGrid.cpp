/*
 * Paints a detail grid in one pass: the background around the data, the titles, the visible rows,
 * then the headers that stand beside their rows, and last the preview line, the border and the
 * mouse marker. A painter serves one call and takes the client rectangle, the settings and the
 * selection colours once at its start. The rows share one set of cells, so a row must be moved to,
 * formatted, placed and drawn before the next one is begun.
 */
#include "Viewer/Display/Grid/DrawGrid.h"

#include "Reuse/Draw/ColorChannels.h"
#include "Reuse/Draw/ColorContrast.h"
#include "Reuse/Draw/ColorNames.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Model/ScopedValue.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "Viewer/Display/Tree/CDispTextBox.h"
#include "Viewer/Display/Tree/RowFormat.h"
#include "define/Group/AlignedInRange.h"

namespace ZRDisplay {

using namespace ZRReuse;

namespace {

// It keeps references to the grid and to the caller's paint, so it must not outlive the call that
// made it.
class GridPainter {
 public:
  GridPainter(CDispDetailGrid& grid, const CellPaint& paint)
      : grid_(grid), paint_(paint), device_(paint.Device) {}

  void Draw();

 private:
  using OccupyingHeader = CDispOccupyColumnGroupHeader;

  std::optional<SelectionColors> ColorsOfSelection() const;
  CellPaint PaintOf(std::int32_t row, const CDispColumn* column) const;
  Rect FrameRect() const;

  void DrawTitles();
  void DrawContentRow(const VisibleRow& row);
  void DrawGroupRow(const VisibleRow& row, CDispGroupSection& section);
  void DrawSpan(OccupyingHeader& header, const OccupyingHeader::Span& span);
  void DrawSpanOverColumn(OccupyingHeader& header, const OccupyingHeader::Span& span,
                          CDispColumn& column);
  void FillUnderLines(const Rect& place, OLE_COLOR color);
  void DrawCellFrame(const CDispColumnCell& cell, const Rect& place, const CDispColumn& last);
  void DrawCellGridLines(const Rect& place, const CDispColumn& last);
  void DrawPreviewLine();

  CDispDetailGrid& grid_;
  const CellPaint& paint_;
  CDrawDevice& device_;
  CDispRows& rows_ = grid_.Rows;
  const CDispColumns& columns_ = grid_.Columns;
  const DisplaySettings& settings_ = grid_.Helper.Settings;
  const Rect client_ = grid_.GetClientRect();
  // ColorsOfSelection reads grid_ and settings_, so this member must be declared after both.
  const std::optional<SelectionColors> selection_ = ColorsOfSelection();
};

void GridPainter::Draw() {
  const Rect frame = FrameRect();
  const Rect area = AroundBorder(client_, grid_.Definition->Border->Values());
  Rect covered = grid_.GetDataRect();
  // Whatever lies above the data, across their width, counts as covered, so the background colour
  // isn't laid there.
  covered.top = area.top;
  ZRViewer::FillAround(paint_.Context, covered, area, settings_.BackgroundColor);
  if (columns_.Shown.empty()) return;
  {
    const ClipSelection clip(device_, client_);
    DrawTitles();
    // The rows get a clip of their own, so that a row that is partly scrolled out can't paint over
    // the titles.
    const ClipSelection belowTitles(device_, grid_.GetRowsRect());
    for (const VisibleRow& row : rows_.Visible) {
      if (row.Height == 0) continue;
      // The data must stand on the row before its section is formatted and its cells are placed.
      rows_.MoveToRow(row.Row);
      if (rows_.IsContent(row.Row)) DrawContentRow(row);
      if (CDispGroupSection* const section = rows_.SectionOf(row.Row)) DrawGroupRow(row, *section);
    }
    // These headers wait until all rows are drawn, since a span may cover several rows and moves
    // the data to a range of its own.
    for (OccupyingHeader* const header : rows_.OccupyingHeaders) {
      for (const auto& span : header->Spans) DrawSpan(*header, span);
    }
  }
  // The loops above have moved the data from row to row. The early return needs no such step, as
  // nothing has moved by then.
  grid_.MoveToSelection();
  if (settings_.ShowPreviewLine) DrawPreviewLine();
  device_.DrawBorder(frame, grid_.Definition->Border->Values());
  ZRViewer::FillSolidRect(paint_.Context, grid_.Mouse.State().Marker().IntersectedWith(area),
                          ZRViewer::COLOR_WINDOWTEXT);
}

// The border hugs columns that are narrower than the grid, and the last row unless footers follow.
Rect GridPainter::FrameRect() const {
  Rect inner = client_;
  const Rect data = grid_.GetDataRect();
  // The border keeps to the client's right edge only in a main grid without an indent whose
  // RightGap isn't 0.
  const bool hugsRight = columns_.Indent() > 0 || !grid_.Helper.IsMain() || settings_.RightGap == 0;
  inner.left = data.left;
  if (hugsRight) inner.right = data.right;
  if (rows_.FindVisible(rows_.Count() - 1) && grid_.Helper.Report->ReportFooters->empty()) {
    inner.bottom = std::min(inner.bottom, rows_.Visible.back().Bottom() - columns_.RowLineWidth());
  }
  return AroundBorder(inner, grid_.Definition->Border->Values());
}

// --- colours -------------------------------------------------------------------------------------

std::optional<SelectionColors> GridPainter::ColorsOfSelection() const {
  const bool isHit = grid_.Search.Hit().has_value();
  const SelectionColors colors{
      ResolveSystemColor(isHit ? ZRViewer::COLOR_HIGHLIGHT : settings_.SelectionBackColor),
      ResolveSystemColor(isHit ? ZRViewer::COLOR_HIGHLIGHTTEXT : settings_.SelectionForeColor)};
  // Black on white would look like an unselected cell, so this pair counts as no selection.
  if (colors.Back == kWhite && colors.Fore == 0) return std::nullopt;
  // A search hit shows in full colours even without the focus.
  if (isHit || grid_.Helper.Host.HasFocus(grid_)) return colors;
  if (!settings_.AlwaysShowSelection) return std::nullopt;
  // Without the focus the ground gets lighter and the text darker, channel by channel. A ground
  // part of 100 becomes 150 and one of 230 stops at 255, while a text part of 200 becomes 160.
  // This may bring the two close together, so the text colour is then checked against the new
  // ground.
  SelectionColors paler{
      ChangeChannels(colors.Back, [](OLE_COLOR part) { return std::min(part + 50, 255U); }),
      ChangeChannels(colors.Fore, [](OLE_COLOR part) { return part * 80 / 100; })};
  paler.Fore = ZRReuse::ReadableColor(paler.Fore, 0, paler.Back);
  return paler;
}

// While a search has a hit, that cell is marked in place of the selection. A group's row has no
// column.
CellPaint GridPainter::PaintOf(std::int32_t row, const CDispColumn* column) const {
  const auto& hit = grid_.Search.Hit();
  const GridCell marked = hit.value_or(GridCell{grid_.Selection.Row(), grid_.Selection.Column()});
  // The bound is tested before List is read, since the marked column may lie beyond the last one.
  const bool isColumn = marked.Column < columns_.Count() && columns_.List[marked.Column] == column;
  CellPaint paint = paint_;
  // RowSelection marks every cell of the row, but a hit marks only its own. Cells that aren't
  // marked keep whatever selection the caller's paint came with.
  if (row == marked.Row && (!column || isColumn || (settings_.RowSelection && !hit))) {
    paint.Selection = selection_;
  }
  return paint;
}

// --- titles and rows -----------------------------------------------------------------------------

void GridPainter::DrawTitles() {
  if (grid_.Title.ShownCells().empty()) return;
  const RowFormat format(grid_.Helper, *grid_.Definition->ColumnTitle);
  // Where handlers format the report, the titles may have changed, so they are laid out anew
  // before the loop reads their places.
  if (grid_.Helper.HandlersFormat) grid_.Title.Layout(client_.top);
  for (CDispColumnTitleCell* const cell : grid_.Title.ShownCells()) {
    // The clip runs on to the client's right edge, because the line after the last column may
    // stand just outside the title's place.
    const ClipSelection clip(
        device_, Rect{cell->Place.left, cell->Place.top, client_.right, cell->Place.bottom});
    CellPaint paint = paint_;
    if (cell->Column) paint.SortsAscending = grid_.Sorting.IsAscending(*cell->Column);
    // Only a white title takes the button face. One with a colour of its own keeps it in 3D too.
    const bool isFace = settings_.GridTitle3D && cell->Title.BackColor == kWhite;
    const OLE_COLOR color =
        isFace ? ResolveSystemColor(ZRViewer::COLOR_BTNFACE) : cell->Title.BackColor;
    if (!cell->Title.BorderCustom()) FillUnderLines(cell->Place, color);
    cell->DrawContent(paint, color);
    if (settings_.GridTitle3D) {
      DrawEdge(paint_.Context, cell->Place, ZRViewer::Edge::RaisedInner);
    } else if (cell->Title.BorderCustom()) {
      device_.DrawBorder(cell->Place, cell->Title.Border()->Values());
    } else {
      // A title may span several columns. Its lines go by the last of them, or by the first when
      // the last isn't shown.
      const CDispColumn* const last = cell->Columns.back();
      DrawCellGridLines(cell->Place, last->IsShown ? *last : *cell->Columns.front());
    }
  }
}

void GridPainter::DrawContentRow(const VisibleRow& row) {
  const RowFormat format(grid_.Helper, rows_.Content.Section);
  if (!format.IsVisible()) return;
  const bool isAlternate = rows_.IsAlternateRow();
  for (CDispColumn* const column : columns_.Shown) {
    // A column with an occupant belongs to a header beside the rows, and DrawSpan fills it later.
    if (column->Occupant || column->Width == 0) continue;
    CDispColumnCell& cell = rows_.Content.PlaceCell(*column, row.Top, row.Height);
    const Rect place{column->X, row.Top, column->Right(), row.Bottom()};
    const CellPaint paint = PaintOf(row.Row, column);
    const OLE_COLOR color = rows_.Content.GetBackColor(cell, isAlternate);
    // A cell with a border of its own gets no grid lines from DrawCellFrame, so it needs no ground
    // under them.
    if (!cell.ColumnCell.BorderCustom()) {
      FillUnderLines(place, paint.Selection ? paint.Selection->Back : color);
    }
    cell.DrawContent(paint, color);
    DrawCellFrame(cell, place, *column);
  }
}

void GridPainter::DrawGroupRow(const VisibleRow& row, CDispGroupSection& section) {
  const RowFormat format(grid_.Helper, section.Section);
  if (!format.IsVisible()) return;
  section.PlaceOnRow(row.Top, row.Height);
  const CellPaint paint = PaintOf(row.Row, nullptr);
  for (const Strip& strip : section.Strips) {
    const Rect place{strip.Left, row.Top, strip.Right, row.Bottom()};
    FillUnderLines(place,
                   paint.Selection ? paint.Selection->Back : section.Definition->OwnerBackColor());
    DrawCellGridLines(place, *strip.Last);
    // The whole section is drawn once for each strip, and the clip lets through only the part
    // inside that strip. The lines come before the clip, because it leaves out their room.
    const ClipSelection clip(device_, columns_.WithoutLines(place, *strip.Last));
    section.DrawContent(paint);
  }
}

// --- headers beside their rows -------------------------------------------------------------------

void GridPainter::DrawSpan(OccupyingHeader& header, const OccupyingHeader::Span& span) {
  if (header.Strips.empty() || span.Bottom <= span.Top) return;
  // The data move to the span's rows before anything is formatted, so that the formats and the
  // placed header belong to these rows.
  rows_.MoveToRange(header, span.Rows);
  const RowFormat format(grid_.Helper, header.Section);
  // With SameAsColumn the content section is formatted as well, after the header's own. Both
  // formats last until all columns of the span are drawn.
  std::optional<RowFormat> contentFormat;
  if (header.SameAsColumn) contentFormat.emplace(grid_.Helper, rows_.Content.Section);
  for (CDispColumn* const column : columns_.Shown) {
    if (column->Occupant == &header) DrawSpanOverColumn(header, span, *column);
  }
}

void GridPainter::DrawSpanOverColumn(OccupyingHeader& header, const OccupyingHeader::Span& span,
                                     CDispColumn& column) {
  // A span may be millions of pixels high. What is filled and framed ends just outside the view.
  constexpr std::int32_t kBeyond = 64;
  // In a view from 0 to 800, a span from -5000 to 900000 is cut to -64 and 864, so the lines at
  // the cut ends fall out of sight. PlaceHeader still gets the full span.
  const Rect place{column.X, std::max(span.Top, client_.top - kBeyond), column.Right(),
                   std::min(span.Bottom, client_.bottom + kBeyond)};
  CDispCellRoot& shown = rows_.PlaceHeader(header, span, column);
  if (!column.ContentCell.ColumnCell.BorderCustom()) {
    FillUnderLines(place, shown.Definition->OwnerBackColor());
  }
  {
    const ClipSelection clip(device_, columns_.WithoutLines(place, column));
    // The ground is filled again inside the lines, since FillUnderLines does nothing for broken
    // lines and isn't called for a cell with its own border.
    device_.FillBackground(place, shown.Definition->OwnerBackColor());
    std::optional<ScopedValue<ZRTextAlign>> aligned;
    if (const CDispTextBox* const box = shown.FreeCell ? nullptr : shown.SingleTextBox()) {
      ZRTextAlign& align = box->Box.TextFormat->TextAlign;
      // This changes the definition of the text box itself, which other rows use too, so the
      // change must last only until the end of this block.
      aligned.emplace(align, ZRDefine::AlignedInRange(align, header.VAlign));
    }
    // The paint goes on as it came, without PaintOf, so the mark of the selected row doesn't reach
    // these headers.
    shown.DrawContent(paint_);
  }
  DrawCellFrame(column.ContentCell, place, column);
}

// --- lines ---------------------------------------------------------------------------------------

// On dense screens a line may be thinner than its room. Then it stands at the end of that room, and
// the cell's colour reaches up to it. A broken line stands on white.
void GridPainter::FillUnderLines(const Rect& place, OLE_COLOR color) {
  const ZRDefine::CZRDetailGrid& grid = *grid_.Definition;
  // One broken pen is enough to leave the place unfilled here. DrawContent fills the cell's own
  // rectangle later.
  const bool areSolid =
      grid.RowLinePen->Values().Style == zrpsSolid && grid.ColLinePen->Values().Style == zrpsSolid;
  if (areSolid) device_.FillBackground(place, color);
}

void GridPainter::DrawCellFrame(const CDispColumnCell& cell, const Rect& place,
                                const CDispColumn& last) {
  if (!cell.ColumnCell.BorderCustom()) return DrawCellGridLines(place, last);
  const CBorderData& border = cell.ColumnCell.Border()->Values();
  device_.DrawBorder(AroundBorder(columns_.WithoutLines(place, last, true), border), border);
}

// The gaps of a broken line show the white ground, for no cell is filled there.
void GridPainter::DrawCellGridLines(const Rect& place, const CDispColumn& last) {
  const ZRDefine::CZRDetailGrid& grid = *grid_.Definition;
  const Rect inner = columns_.WithoutLines(place, last);
  if (columns_.RowLineWidth() > 0) {
    device_.DrawRectSides(place, zrbsDrawBottom, grid.RowLinePen->Values());
  }
  const bool hasLastLine = grid_.Helper.IsMain() && grid_.Helper.Host.HasBorder();
  if (columns_.ColLineWidth() > 0 && (inner.right < place.right || hasLastLine)) {
    const std::int32_t right = inner.right + columns_.ColLineWidth();
    device_.DrawRectSides({place.left, place.top, right, place.bottom}, zrbsDrawRight,
                          grid.ColLinePen->Values());
  }
}

void GridPainter::DrawPreviewLine() {
  // This is where the first column starts, even when it is scrolled out. If the last column ends
  // at 900 and all are 1000 wide together, it is -100, and a page width of 700 puts the line at
  // 600.
  const std::int32_t left = columns_.List.back()->Right() - columns_.TotalWidth();
  const ClipSelection clip(device_, client_);
  device_.DrawPenVLine(left + grid_.Helper.GetPageWidth(), client_.top, client_.bottom,
                       {.Style = zrpsDot});
}

}  // namespace

void DrawGrid(CDispDetailGrid& grid, const CellPaint& paint) {
  // An empty grid is left alone before a painter exists, so its data don't move either.
  if (!grid.GetRect().IsEmpty()) GridPainter(grid, paint).Draw();
}

}  // namespace ZRDisplay
