// The rows of the grid on screen: their heights, and the places of those in view.
//
// A row is measured when somebody first asks for its height, and only its height is kept. So
// nothing here costs more for a million rows than for ten. Measuring moves the report's data.
#pragma once

#include "Viewer/Display/Grid/CDispColumnContent.h"
#include "Viewer/Display/Grid/CDispGroup.h"

namespace ZRDisplay {

struct VisibleRow {
  std::int32_t Row, Top, Height;  // The height includes the line below the row.
  std::int32_t Bottom() const { return Top + Height; }
};

struct RowSpan {
  std::int32_t First = 0, End = 0;  // The end is the row after the last.
  std::int32_t Count() const { return End - First; }
};

class CDispRows {
 public:
  using OccupyingHeader = CDispOccupyColumnGroupHeader;

  CDispRows(CDisplayHelper& helper, const CDispColumns& columns);

  const CDispColumnContent Content;
  std::vector<std::unique_ptr<CDispGroup>> Groups;  // A page group has a null entry.
  std::vector<OccupyingHeader*> OccupyingHeaders;   // The outermost is the first.
  std::vector<VisibleRow> Visible;                  // They follow each other without a gap.

  void Reset();  // Takes the grid's row list as it is now.
  void ForgetHeights();
  std::int32_t Count() const { return static_cast<std::int32_t>(heights_.size()); }
  bool IsStale() const { return heights_.size() != grid_.RowList.size(); }
  bool IsContent(std::int32_t row) const;
  CDispGroupSection* SectionOf(std::int32_t row) const;  // null for a content row

  // These make the controls show the row, or the instance that has the range.
  void MoveToRow(std::int32_t row);
  void MoveToRange(const OccupyingHeader& header, const OccupyingHeader::Range& range);
  bool IsAlternateRow() const;  // of the current content row

  std::int32_t GetRowHeight(std::int32_t row);  // A row that is hidden has 0.
  // How many rows of the page fit the height, counted from one downwards (step 1) or upwards (-1).
  std::int32_t CountFitting(RowSpan page, std::int32_t from, std::int32_t step,
                            std::int32_t height);
  // Places what shows the header over that column, for the current range: the header itself, or
  // the column's content cell where the header looks like its columns.
  CDispCellRoot& PlaceHeader(OccupyingHeader& header, const OccupyingHeader::Span& span,
                             CDispColumn& column) const;

  void Layout(RowSpan page, std::int32_t firstRow, std::int32_t top, std::int32_t bottom);
  const VisibleRow* FindVisible(std::int32_t row) const;
  const VisibleRow* VisibleAt(std::int32_t y) const;

 private:
  // For each row of a range, and for the one after it, the height of the range's rows above it.
  using RunningHeights = std::vector<std::int64_t>;
  using RangeKey = std::pair<std::int32_t, std::int32_t>;  // the first and the last row
  using CutRanges = std::map<RangeKey, RunningHeights>;

  std::int32_t MeasureRow(std::int32_t row);
  std::int32_t MeasureHeader(OccupyingHeader& header) const;  // for the current range
  std::int32_t GrowForHeaders(std::int32_t row, std::int32_t height);
  void LayoutSpans(OccupyingHeader& header, RowSpan page, CutRanges& kept);
  const RunningHeights& RunningHeightsOf(RangeKey range, CutRanges& kept);

  CDisplayHelper& helper_;
  ZRDefine::CZRDetailGrid& grid_;
  std::vector<std::int32_t> heights_;  // -1 stands for a row that has not been measured.
  CutRanges cutRanges_;                // These are the ranges that reach beyond the view.
};

}  // namespace ZRDisplay
