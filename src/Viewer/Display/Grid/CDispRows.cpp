/*
 * Measures the grid's rows on demand, keeps their heights, and lays out those in view with the
 * headers that stand beside them. Layout asks GetRowHeight for one row after the other, which
 * moves the data, measures the row and enlarges it where a header lacks room. LayoutSpans then
 * turns each header's ranges into places in the view. Heights and ranges go by row numbers, so
 * Reset must follow a change of the row list.
 */
#include "Viewer/Display/Grid/CDispRows.h"

#include <algorithm>

#include "Reuse/Model/Backwards.h"
#include "Viewer/Display/Tree/RowFormat.h"
#include "define/Grid/GroupInstances.h"

namespace ZRDisplay {

using ZRDefine::DetailRowKind;

CDispRows::CDispRows(CDisplayHelper& helper, const CDispColumns& columns)
    : Content(helper, columns), helper_(helper), grid_(columns.Grid) {
  for (const auto& definition : *grid_.Groups) {
    const auto index = static_cast<std::int32_t>(Groups.size());
    // The entry is added before the test for a page group, so that positions here match the group
    // numbers in the row list.
    auto& group = Groups.emplace_back();
    if (definition->PageGroup) continue;
    group = std::make_unique<CDispGroup>(helper, columns, *definition, index);
    if (group->OccupyingHeader) OccupyingHeaders.push_back(group->OccupyingHeader);
  }
  Reset();
}

void CDispRows::Reset() {
  Visible.clear();
  heights_.resize(grid_.RowList.size());
  ForgetHeights();
  for (OccupyingHeader* const header : OccupyingHeaders) header->TakeRanges(grid_);
}

void CDispRows::ForgetHeights() {
  std::ranges::fill(heights_, -1);
  // The running heights are sums of the heights just forgotten, so both must go together. Visible
  // keeps its old heights until the next Layout.
  cutRanges_.clear();
}

// --- the data ------------------------------------------------------------------------------------

bool CDispRows::IsContent(std::int32_t row) const {
  return static_cast<std::size_t>(row) < grid_.RowList.size() &&
         grid_.RowList[row].kind == DetailRowKind::Content;
}

CDispGroupSection* CDispRows::SectionOf(std::int32_t row) const {
  if (static_cast<std::size_t>(row) >= grid_.RowList.size()) return nullptr;
  const ZRDefine::DetailRowEntry entry = grid_.RowList[row];
  if (static_cast<std::size_t>(entry.group) >= Groups.size() || !Groups[entry.group])
    return nullptr;
  CDispGroup& group = *Groups[entry.group];
  return entry.kind == DetailRowKind::GroupHeader ? group.Header.get() : &group.Footer;
}

void CDispRows::MoveToRow(std::int32_t row) {
  grid_.CurrentRow = row;
  grid_.MoveToRow(row);
}

void CDispRows::MoveToRange(const OccupyingHeader& header, const OccupyingHeader::Range& range) {
  MoveToRow(range.FirstRow);
  if (auto* const instances = grid_.InstancesOfGroup(header.Group + 1)) {
    instances->MoveTo(range.Instance);
  }
}

// The colours begin anew with each instance of the innermost group.
bool CDispRows::IsAlternateRow() const {
  if (!Content.Alternates()) return false;
  const std::int32_t record = grid_.Recordset->RecordNo();
  for (const auto& group : ZRReuse::Backwards(Groups)) {
    auto* const instances = group ? group->Definition->_Dataset() : nullptr;
    if (!instances) continue;
    ZRDefine::MoveToInstanceOf(*instances, record);
    // In an instance that begins at record 11, the records 12 and 14 have the alternating colour.
    return (record - ZRDefine::FirstRecordOf(*instances)) % 2 != 0;
  }
  return record % 2 != 0;
}

// --- heights -------------------------------------------------------------------------------------

std::int32_t CDispRows::GetRowHeight(std::int32_t row) {
  if (row < 0 || row >= Count()) return 0;
  // GrowForHeaders may ask for the heights of rows above this one, never for this one or those
  // below, so the recursion comes to an end.
  if (heights_[row] < 0) heights_[row] = GrowForHeaders(row, MeasureRow(row));
  return heights_[row];
}

std::int32_t CDispRows::MeasureRow(std::int32_t row) {
  MoveToRow(row);
  if (IsContent(row)) {
    const RowFormat format(helper_, Content.Section);
    return format.IsVisible() ? Content.Measure(nullptr) : 0;
  }
  CDispGroupSection* const section = SectionOf(row);
  if (!section) return 0;
  const RowFormat format(helper_, section->Section);
  return format.IsVisible() ? section->Measure() : 0;
}

std::int32_t CDispRows::MeasureHeader(OccupyingHeader& header) const {
  return header.SameAsColumn ? Content.Measure(&header) : header.Measure();
}

CDispCellRoot& CDispRows::PlaceHeader(OccupyingHeader& header, const OccupyingHeader::Span& span,
                                      CDispColumn& column) const {
  const CDispColumnCell& cell = column.ContentCell;
  // A cell that fills its span leaves no spare height, so the vertical alignment has no effect on
  // it.
  const bool fillsSpan = header.SameAsColumn && (cell.CanGrow || cell.IsSingleFillControl());
  const std::int32_t height = fillsSpan ? span.Bottom - span.Top : MeasureHeader(header);
  const std::int32_t top = header.TopIn(span, height);
  if (header.SameAsColumn) return Content.PlaceCell(column, top, height);
  header.PlaceOnRow(top, height);
  return header;
}

// The last row of a range makes up for what the range lacks of its header's height. Only as many
// rows above it are measured as it takes to know that.
std::int32_t CDispRows::GrowForHeaders(std::int32_t row, std::int32_t height) {
  // Inner headers come first, so that an outer one adds only what is still lacking. Take rows 3 to
  // 5 of height 20 and a header of 75: row 5 leaves a lack of 55, row 4 of 35 and row 3 of 15, so
  // row 5 becomes 35 high.
  for (OccupyingHeader* const header : ZRReuse::Backwards(OccupyingHeaders)) {
    const auto ranges = header->RangesFrom(row);
    if (ranges.empty() || ranges.front().LastRow != row) continue;
    // Measuring the rows above for one header moves the data, so each header needs its own move
    // before it is measured.
    MoveToRange(*header, ranges.front());
    std::int32_t lack = MeasureHeader(*header) - height;
    for (std::int32_t above = row - 1; lack > 0 && above >= ranges.front().FirstRow; --above) {
      lack -= GetRowHeight(above);
    }
    height += std::max(lack, 0);
  }
  return height;
}

std::int32_t CDispRows::CountFitting(RowSpan page, std::int32_t from, std::int32_t step,
                                     std::int32_t height) {
  std::int32_t count = 0;
  for (std::int32_t row = from; row >= page.First && row < page.End; row += step, ++count) {
    height -= GetRowHeight(row);
    // Only whole rows count: a height of 50 takes two rows of 20. Hidden rows count without using
    // any height.
    if (height < 0) break;
  }
  return count;
}

// --- the rows in view ----------------------------------------------------------------------------

void CDispRows::Layout(RowSpan page, std::int32_t firstRow, std::int32_t top, std::int32_t bottom) {
  Visible.clear();
  for (std::int32_t row = std::max(std::min(firstRow, page.End - 1), page.First);
       row < page.End && top < bottom; ++row) {
    const VisibleRow placed{row, top, GetRowHeight(row)};
    Visible.push_back(placed);
    top = placed.Bottom();
  }
  // Only the running heights that this layout uses are kept, so scrolling through many ranges
  // doesn't pile them up.
  CutRanges kept;
  for (OccupyingHeader* const header : OccupyingHeaders) LayoutSpans(*header, page, kept);
  cutRanges_ = std::move(kept);
}

void CDispRows::LayoutSpans(OccupyingHeader& header, RowSpan page, CutRanges& kept) {
  header.Spans.clear();
  if (Visible.empty()) return;
  for (const OccupyingHeader::Range& range : header.RangesFrom(Visible.front().Row)) {
    if (range.FirstRow > Visible.back().Row) break;
    const std::int32_t first = std::max(range.FirstRow, page.First);
    const std::int32_t last = std::min(range.LastRow, page.End - 1);
    // Both lookups find a row, for the range overlaps the visible rows and these lie within the
    // page.
    const VisibleRow upper = *FindVisible(std::max(first, Visible.front().Row));
    const VisibleRow lower = *FindVisible(std::min(last, Visible.back().Row));
    OccupyingHeader::Span span{range, upper.Top, lower.Bottom()};
    if (upper.Row != first || lower.Row != last) {
      constexpr std::int64_t kFarthest = 1 << 28;  // Sums of such distances don't overflow.
      const RunningHeights& above = RunningHeightsOf({first, last}, kept);
      // Take a range of rows 10 to 50, rows 20 to 30 in view, and a height of 20 for each. The top
      // moves up by 200 for the rows 10 to 19, and the bottom down by 400 for the rows 31 to 50.
      span.Top -= std::min(above[upper.Row - first], kFarthest);
      span.Bottom += std::min(above.back() - above[lower.Row + 1 - first], kFarthest);
    }
    header.Spans.push_back(span);
  }
}

auto CDispRows::RunningHeightsOf(RangeKey range, CutRanges& kept) -> const RunningHeights& {
  // Two headers can have the same range. The second then finds the heights in kept already, and
  // inserting the empty node changes nothing.
  kept.insert(cutRanges_.extract(range));
  RunningHeights& heights = kept[range];
  if (!heights.empty()) return heights;
  // Rows of 20, 0 and 30 give 0, 20, 20 and 50. The leading 0 also marks the entry as filled.
  heights.push_back(0);
  for (std::int32_t row = range.first; row <= range.second; ++row) {
    heights.push_back(heights.back() + GetRowHeight(row));
  }
  return heights;
}

const VisibleRow* CDispRows::FindVisible(std::int32_t row) const {
  const bool isVisible =
      !Visible.empty() && row >= Visible.front().Row && row <= Visible.back().Row;
  return isVisible ? &Visible[row - Visible.front().Row] : nullptr;
}

const VisibleRow* CDispRows::VisibleAt(std::int32_t y) const {
  // The first bottom below the point decides, which passes over hidden rows. A point above the
  // first row fails the test of the top.
  const auto found = std::ranges::upper_bound(Visible, y, {}, &VisibleRow::Bottom);
  return found != Visible.end() && found->Top <= y ? &*found : nullptr;
}

}  // namespace ZRDisplay
