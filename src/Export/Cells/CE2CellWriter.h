// The base of the writers of files that consist of cells: CSV, text, HTML, RTF and workbooks.
//
// An export lays the report out once more, on a CzrCellDevice that fills the writer's Collection.
// WriteTables then makes a grid of those pages and walks it row by row. Between BeginRow and EndRow
// every column is told exactly once, from the left: as the first row of a cell, as covered by a
// cell from above, or as blank. A derived class turns these calls into its format.
#pragma once

#include "Export/Cells/CCellGrid.h"
#include "Export/Cells/CellCollection.h"
#include "Reuse/Files/CTaskMemBuffer.h"
#include "define/Export/ExportOptions.h"

namespace ZRExport {

// These are the pages of a report, with what the writers need to know of their run.
struct CellPages {
  const ZRDefine::CZRReport& Report;
  ZRPrint::CPageSet& PageSet;
};

class CE2CellWriter {
 public:
  virtual ~CE2CellWriter() = default;

  CellCollection Collection;

  // Only a workbook takes the pages of more than one report. Answers false when nothing stands on
  // them, and has written nothing then.
  bool WriteTables(const CellPages& pages);
  // Hands over the file, and after it those of its pictures if it has any.
  virtual void EndDocument(ZRReuse::CTaskMemBuffer& output) = 0;

 protected:
  CE2CellWriter(const ZRDefine::CZRE2CellOption& option, CellCapabilities capabilities,
                Tolerances tolerances);
  // Edges that are closer than some characters become one. In a small font they count as those of
  // the usual one, or the controls of an ordinary layout would each get columns of their own.
  static std::int32_t WidthForTolerances(std::int32_t averageCharWidth) {
    return std::max(averageCharWidth, 8);
  }
  static Tolerances UsualTolerances(std::int32_t averageCharWidth) {
    const std::int32_t width = WidthForTolerances(averageCharWidth);
    return {2 * width, 3 * width / 2};
  }

  // Prepare is called when the grid is built, before its first row.
  virtual void Prepare(const CellPages&) {}
  // PageBreak is called between two tables, if the option asks for breaks.
  virtual void PageBreak() {}
  virtual void BeginRow() {}
  virtual void WriteCell(const CellRecord& cell) = 0;
  // The cell began in a row above and reaches into this one. By default its columns count as blank.
  virtual void WriteCovered(const CellRecord& cell);
  // The columns from first up to end are empty and lie in one band, or in none. A run of them ends
  // at each cell edge of the grid, except in the empty rows at the end of a page.
  virtual void WriteBlank(std::int32_t first, std::int32_t end, const CellBand* band) = 0;
  virtual void EndRow() = 0;

  // --- where the walk stands -------------------------------------------------------------------

  const CCellGrid& Grid() const { return *grid_; }
  const CellTable& Table() const { return *table_; }
  std::int32_t Row() const { return row_; }
  std::int32_t RowHeight() const { return table_->HeightOf(row_, row_ + 1); }
  // Tells whether a cell that has been written reaches into the row. BeginRow may ask this.
  bool IsRowCovered() const { return coveredRows_ > row_; }
  // Answers the band that began last among those that reach the row, or null.
  const CellBand* InnermostBand() const {
    return bandsInRow_.empty() ? nullptr : bandsInRow_.back();
  }

  std::u16string_view TextOf(const CellRecord& cell) const { return table_->Page->TextOf(cell); }
  const CellStyle& StyleOf(const CellRecord& cell) const {
    return Collection.Styles.Cells[cell.Style];
  }
  const BandStyle& StyleOf(const CellBand& band) const {
    return Collection.Styles.Bands[band.Style];
  }
  // Answers the lines around blank columns of the row.
  CellFrame FrameOfBlank(std::int32_t first, std::int32_t end) const {
    return WithLinesOfBands({}, {first, row_, end, row_ + 1});
  }
  platform::Size SizeOf(const CellRecord& cell) const;
  // Answers null for a cell that is no picture, or whose picture can't be made.
  const CellPicture* PictureOf(const CellRecord& cell);

 private:
  using NextCell = std::vector<CellRecord*>::const_iterator;

  void WriteTable();
  bool IsRowKept(NextCell next) const;
  void WriteRow(NextCell& next);
  void WriteBlankRuns(std::int32_t first, std::int32_t end, bool endsAtCellEdges);
  // A place inside of several bands gets the lines of each one whose edge it reaches.
  CellFrame WithLinesOfBands(CellFrame frame, const Rect& place) const;
  void AddLinesOfBands(CellRecord& cell);
  const CellRecord* CellFromAbove(std::int32_t column) const;
  const CellBand* BandAt(std::int32_t column) const;

  const bool breaksPages_, suppressesEmptyRows_;

  const CCellGrid* grid_ = nullptr;
  const CellTable* table_ = nullptr;
  std::int32_t row_ = 0;
  std::int32_t coveredRows_ = 0;  // The cells so far reach down to this row.
  std::vector<const CellRecord*> lastBegunInColumn_;
  std::vector<const CellBand*> bandsInRow_;
};

}  // namespace ZRExport
