// The rows of the grid on screen: their heights, and the places of those in view.
//
// A row is measured when somebody first asks for its height, and only its height is kept. So
// nothing here costs more for a million rows than for ten. Measuring moves the report's data.
#pragma once

#include "Viewer/Display/Grid/CDispColumnContent.h"
#include "Viewer/Display/Grid/CDispGroup.h"

namespace ZRDisplay {

struct VisibleRow {
  // The height includes the line below the row.
  std::int32_t Row, Top, Height;
  std::int32_t Bottom() const { return Top + Height; }
};

struct RowSpan {
  // The end is the row after the last.
  std::int32_t First = 0, End = 0;
  std::int32_t Count() const { return End - First; }
};

class CDispRows {
 public:
  using OccupyingHeader = CDispOccupyColumnGroupHeader;

  CDispRows(CDisplayHelper& helper, const CDispColumns& columns);

  const CDispColumnContent Content;
  // A page group has a null entry.
  std::vector<std::unique_ptr<CDispGroup>> Groups;
  // The header of the outermost group is the first.
  std::vector<OccupyingHeader*> OccupyingHeaders;
  // The visible rows follow each other without a gap.
  std::vector<VisibleRow> Visible;

  // Takes the grid's row list as it is now.
  void Reset();
  void ForgetHeights();
  std::int32_t Count() const { return static_cast<std::int32_t>(heights_.size()); }
  bool IsStale() const { return heights_.size() != grid_.RowList.size(); }
  bool IsContent(std::int32_t row) const;
  // Gives the group's header or footer that the row shows, or null for a content row.
  CDispGroupSection* SectionOf(std::int32_t row) const;

  // These make the controls show the row, or the instance that has the range.
  void MoveToRow(std::int32_t row);
  void MoveToRange(const OccupyingHeader& header, const OccupyingHeader::Range& range);
  // Tells whether the current content row has the alternating colour.
  bool IsAlternateRow() const;

  // A hidden row has the height 0.
  std::int32_t GetRowHeight(std::int32_t row);
  // Tells how many rows of the page fit the height, counted from one downwards (step 1) or upwards
  // (step -1).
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
  // These hold for each row of a range, and for the one after it, the height of the range's rows
  // above it.
  using RunningHeights = std::vector<std::int64_t>;
  // A range is known by its first and its last row.
  using RangeKey = std::pair<std::int32_t, std::int32_t>;
  using CutRanges = std::map<RangeKey, RunningHeights>;

  std::int32_t MeasureRow(std::int32_t row);
  // Gives the header's height for the current range.
  std::int32_t MeasureHeader(OccupyingHeader& header) const;
  std::int32_t GrowForHeaders(std::int32_t row, std::int32_t height);
  void LayoutSpans(OccupyingHeader& header, RowSpan page, CutRanges& kept);
  const RunningHeights& RunningHeightsOf(RangeKey range, CutRanges& kept);

  CDisplayHelper& helper_;
  ZRDefine::CZRDetailGrid& grid_;
  // A row that has not been measured has the height -1.
  std::vector<std::int32_t> heights_;
  // The running heights are kept only for the ranges that reach beyond the view.
  CutRanges cutRanges_;
};

}  // namespace ZRDisplay
