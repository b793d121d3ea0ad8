/*
 * Walks the tables of a report row by row and turns each row into calls to the derived class. The
 * constructor translates the export options into settings for the layout. WriteTables builds the
 * grid and sets the pointers that the accessors follow, so these work only during the walk. Cells
 * and bands are sorted by their first rows, so one pass over both is enough; what reaches down
 * from earlier rows is kept in lastBegunInColumn_, coveredRows_ and bandsInRow_.
 */
#include "Export/Cells/CE2CellWriter.h"

#include <algorithm>

#include "Reuse/Model/Backwards.h"
#include "Reuse/Model/ScopedValue.h"

namespace ZRExport {

static ZRPrint::TitleRepeats TitleRepeatsOf(const ZRDefine::CZRE2CellOption& option) {
  using ZRPrint::TitleRepeats;
  // This option goes before page breaks: with both set, titles never repeat.
  if (option.OnlyExportDetailGrid) return TitleRepeats::Never;
  return option.ExportPageBreak ? TitleRepeats::Everywhere : TitleRepeats::AboveGroups;
}

CE2CellWriter::CE2CellWriter(const ZRDefine::CZRE2CellOption& option, CellCapabilities capabilities,
                             Tolerances tolerances)
    : breaksPages_(option.ExportPageBreak), suppressesEmptyRows_(option.SupressEmptyLines) {
  Collection.Capabilities = capabilities;
  Collection.Tolerance = tolerances;
  Collection.OnlyPureText = option.OnlyExportPureText;
  Collection.OnlyGridColumns = option.ColumnAsDetailGrid;
  Collection.Layout = {.SameAsPrint = option.SameAsPrint != 0,
                       .BreaksPages = breaksPages_,
                       .HasPageSections = option.ExportPageHeaderFooter != 0,
                       .OnlyDetailGrid = option.OnlyExportDetailGrid != 0,
                       .Titles = TitleRepeatsOf(option),
                       .RichTexts = capabilities.Pictures && !option.OnlyExportPureText
                                        ? ZRPrint::RichTextForm::Picture
                                        : ZRPrint::RichTextForm::Text,
                       .HasColors = capabilities.Colors,
                       .HasLines = capabilities.Frames,
                       .ColumnTolerance = tolerances.Column,
                       .RowTolerance = tolerances.Row};
}

platform::Size CE2CellWriter::SizeOf(const CellRecord& cell) const {
  const Rect& place = cell.Place;
  return {grid_->WidthOf(place.left, place.right), table_->HeightOf(place.top, place.bottom)};
}

const CellPicture* CE2CellWriter::PictureOf(const CellRecord& cell) {
  if (cell.Kind != CellKind::Picture) return nullptr;
  return Collection.Pictures.GetPicture(cell.Picture, SizeOf(cell));
}

// --- the walk ----------------------------------------------------------------------------------

bool CE2CellWriter::WriteTables(const CellPages& pages) {
  // Without the styles, the heights of texts set no limit to the merging of rows. The records'
  // places are changed here even if the answer is false.
  const CCellGrid grid(pages.PageSet, Collection.Tolerance, Collection.OnlyGridColumns,
                       Collection.Capabilities.Pictures ? &Collection.Styles : nullptr);
  if (grid.ColumnCount() == 0) return false;
  const ZRReuse::ScopedValue walked(grid_, &grid);
  Prepare(pages);
  for (const CellTable& table : grid.Tables()) {
    // The break comes before table_ points to the next table, so PageBreak can't ask about that
    // one.
    if (breaksPages_ && &table != &grid.Tables().front()) PageBreak();
    const ZRReuse::ScopedValue current(table_, &table);
    WriteTable();
  }
  return true;
}

void CE2CellWriter::WriteTable() {
  coveredRows_ = 0;
  lastBegunInColumn_.assign(grid_->ColumnCount(), nullptr);
  bandsInRow_.clear();
  NextCell nextCell = table_->Cells.begin();
  auto nextBand = table_->Bands().begin();
  for (row_ = 0; row_ < table_->RowCount(); ++row_) {
    // Removal keeps the order, so the band that began last stays at the back, where InnermostBand
    // looks for it.
    std::erase_if(bandsInRow_, [&](const CellBand* band) { return band->Place.bottom <= row_; });
    for (; nextBand != table_->Bands().end() && nextBand->Place.top == row_; ++nextBand) {
      bandsInRow_.push_back(&*nextBand);
    }
    // A row in which a cell begins is always kept, so dropping a row never leaves nextCell behind.
    if (IsRowKept(nextCell)) WriteRow(nextCell);
  }
}

// The first row of a band without any cell is never suppressed: the band is there to keep a
// distance.
bool CE2CellWriter::IsRowKept(NextCell next) const {
  if (!suppressesEmptyRows_ || IsRowCovered()) return true;
  const std::int32_t nextRow = next == table_->Cells.end() ? INT32_MAX : (*next)->Place.top;
  const CellBand* const band = InnermostBand();
  // A band from row 4 up to row 7, with the next cell in row 9, keeps row 4 and loses rows 5 and
  // 6.
  return nextRow == row_ || (band && band->Place.top == row_ && nextRow >= band->Place.bottom);
}

void CE2CellWriter::WriteRow(NextCell& next) {
  const std::int32_t columns = grid_->ColumnCount();
  const auto beginsAt = [&](std::int32_t column) {
    return next != table_->Cells.end() && (*next)->Place.top == row_ &&
           (*next)->Place.left == column;
  };
  // The empty rows at the end of a page are not divided into the columns of the grid.
  const bool isTrailing = next == table_->Cells.end() && !IsRowCovered() &&
                          (table_->Bands().empty() || table_->Bands().back().Place.top < row_);
  BeginRow();
  // Say there are six columns, a cell from above takes 0 and 1, and a new one takes 3 and 4. Then
  // the calls are covered from 0 to 2, blank from 2 to 3, cell from 3 to 5, and blank from 5 to 6.
  for (std::int32_t column = 0; column < columns;) {
    if (beginsAt(column)) {
      CellRecord& cell = **next++;
      lastBegunInColumn_[column] = &cell;
      // This may give the cell another style, so it must come before WriteCell.
      AddLinesOfBands(cell);
      // A cell that takes only row 3 has its bottom at 4, so from here on IsRowCovered is true for
      // row 3 itself, and false again in row 4.
      coveredRows_ = std::max(coveredRows_, cell.Place.bottom);
      WriteCell(cell);
      column = cell.Place.right;
    } else if (const CellRecord* const cell = CellFromAbove(column)) {
      WriteCovered(*cell);
      column = cell->Place.right;
    } else {
      const std::int32_t first = column++;
      while (column < columns && !beginsAt(column) && !CellFromAbove(column)) ++column;
      WriteBlankRuns(first, column, !isTrailing);
    }
  }
  EndRow();
}

void CE2CellWriter::WriteCovered(const CellRecord& cell) {
  WriteBlankRuns(cell.Place.left, cell.Place.right, true);
}

void CE2CellWriter::WriteBlankRuns(std::int32_t first, std::int32_t end, bool endsAtCellEdges) {
  while (first < end) {
    const CellBand* const band = BandAt(first);
    std::int32_t edge = first + 1;
    // For columns 0 to 5 with a band from 0 to 3 and a cell edge at 2, the runs are 0 to 2, 2 to 3
    // and 3 to 5. Without the cell edges, the first two are one.
    while (edge < end && !(endsAtCellEdges && grid_->IsCellEdge(edge)) && BandAt(edge) == band) {
      ++edge;
    }
    WriteBlank(first, edge, band);
    first = edge;
  }
}

CellFrame CE2CellWriter::WithLinesOfBands(CellFrame frame, const Rect& place) const {
  for (const CellBand* const band : ZRReuse::Backwards(bandsInRow_)) {
    // The intersection equals the place only if the band holds all of it. A cell that reaches out
    // of a band gets none of its lines.
    if (band->Place.IntersectedWith(place) == place) {
      AddLinesOfBand(frame, place, band->Place, StyleOf(*band).Frame);
    }
  }
  return frame;
}

// With a single band, the cell has got its lines from the control.
void CE2CellWriter::AddLinesOfBands(CellRecord& cell) {
  if (!Collection.Capabilities.Frames || bandsInRow_.size() < 2) return;
  // Other cells may share the style, so a copy is changed and the cell gets the index of that one.
  CellStyle style = StyleOf(cell);
  const CellFrame frame = WithLinesOfBands(style.Frame, cell.Place);
  if (frame == style.Frame) return;
  style.Frame = frame;
  cell.Style = Collection.Styles.Cells.Add(style);
}

const CellRecord* CE2CellWriter::CellFromAbove(std::int32_t column) const {
  // Cells are entered under their left column only. This suffices because the walk jumps from
  // there to the cell's right side and never asks about the columns between.
  const CellRecord* const cell = lastBegunInColumn_[column];
  return cell && cell->Place.bottom > row_ ? cell : nullptr;
}

const CellBand* CE2CellWriter::BandAt(std::int32_t column) const {
  // An inner band stands behind the one around it, so the search from the back finds the inner one
  // first.
  const auto found =
      std::find_if(bandsInRow_.rbegin(), bandsInRow_.rend(), [&](const CellBand* band) {
        return band->Place.left <= column && column < band->Place.right;
      });
  return found == bandsInRow_.rend() ? nullptr : *found;
}

}  // namespace ZRExport
