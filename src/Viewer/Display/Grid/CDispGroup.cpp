/*
 * Sizes and places the headers and footers of groups, and works out over which columns each may
 * show. A section is measured for the current instance of its group, so the data must have moved
 * there first. Headers beside rows claim their columns on construction, and LayoutStrips divides
 * the shown columns by these claims, so it must run after all groups exist.
 */
#include "Viewer/Display/Grid/CDispGroup.h"

#include "Reuse/Text/NameList.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

CDispGroupSection::CDispGroupSection(CDisplayHelper& helper, const CDispColumns& columns,
                                     ZRDefine::CZRGroupSection& section)
    : CDispCellRoot(helper, section),
      Section(section),
      columns_(columns),
      designHeight_(helper.PixelsOf(section.Height)) {}

Rect CDispGroupSection::RectAt(std::int32_t top, std::int32_t height) const {
  // The left edge is counted back from the last column and so follows scrolling: a right edge of
  // 500 and a total width of 600 give -100.
  const std::int32_t right = columns_.List.empty() ? 0 : columns_.List.back()->Right();
  return {right - columns_.TotalWidth(), top, right, top + height - columns_.RowLineWidth()};
}

std::int32_t CDispGroupSection::WidthChange() const {
  return columns_.TotalWidth() - columns_.TotalDesignWidth();
}

std::int32_t CDispGroupSection::Measure() {
  if (!HasGrowableContent) return designHeight_;
  return std::max(designHeight_ + MeasureGrowth(RectAt(0, designHeight_), WidthChange()), 0);
}

void CDispGroupSection::PlaceOnRow(std::int32_t top, std::int32_t height) {
  // The caller has set the height, so Measure runs only for its effect on the controls. With a
  // design height of 40 and a height of 55, PlaceControls gets a change of 15.
  Measure();
  PlaceControls(RectAt(top, height), WidthChange(), height - designHeight_);
}

// --- headers beside their rows -------------------------------------------------------------------

CDispOccupyColumnGroupHeader::CDispOccupyColumnGroupHeader(CDisplayHelper& helper,
                                                           const CDispColumns& columns,
                                                           ZRDefine::CZRGroupHeader& header,
                                                           std::int32_t group)
    : CDispGroupSection(helper, columns, header),
      Group(group),
      SameAsColumn(header.SameAsColumn),
      IncludeFooter(header.IncludeFooter),
      VAlign(header.VAlign) {
  const auto columnOf = [&](auto name) { return columns.FindColumnByName(name); };
  for (CDispColumn* const column : ZRReuse::FindNamed(header.OccupiedColumns, columnOf)) {
    // The first header to claim a column keeps it. CDispRows constructs the groups from the
    // outermost inwards, so an outer group wins.
    if (!column->Occupant) column->Occupant = this;
  }
}

void CDispOccupyColumnGroupHeader::TakeRanges(const ZRDefine::CZRDetailGrid& grid) {
  Spans.clear();
  ranges_.clear();
  for (const ZRDefine::OccupyColumnRange& range : grid.RangeList) {
    if (range.group != Group || range.firstRow > range.lastRow) continue;
    ranges_.push_back({range.record, static_cast<std::int32_t>(range.firstRow),
                       static_cast<std::int32_t>(range.lastRow)});
  }
}

auto CDispOccupyColumnGroupHeader::RangesFrom(std::int32_t row) const -> std::span<const Range> {
  // The search needs ascending last rows, and TakeRanges keeps the order of the grid's list. With
  // last rows 4, 9 and 15, row 4 gives three ranges and row 5 the last two.
  return {std::ranges::lower_bound(ranges_, row, {}, &Range::LastRow), ranges_.end()};
}

std::int32_t CDispOccupyColumnGroupHeader::TopIn(const Span& span, std::int32_t height) const {
  // A span from 100 to 200 and a height of 40 leave 60: the header begins at 160 for the bottom,
  // at 130 for the middle, and else at 100. One taller than its span begins at the top.
  const std::int32_t spare = std::max(span.Bottom - span.Top - height, 0);
  return span.Top + (VAlign == zrbaBottom ? spare : VAlign == zrbaMiddle ? spare / 2 : 0);
}

// --- groups --------------------------------------------------------------------------------------

CDispGroup::CDispGroup(CDisplayHelper& helper, const CDispColumns& columns,
                       ZRDefine::CZRGroup& group, std::int32_t index)
    : Definition(&group), Footer(helper, columns, *group.Footer) {
  if (group.Header->Visible && group.Header->OccupyColumn) {
    auto header =
        std::make_unique<CDispOccupyColumnGroupHeader>(helper, columns, *group.Header, index);
    OccupyingHeader = header.get();
    Header = std::move(header);
  } else {
    Header = std::make_unique<CDispGroupSection>(helper, columns, *group.Header);
  }
}

template <class Test>
static std::vector<Strip> StripsOf(const CDispColumns& columns, Test isIncluded) {
  std::vector<Strip> strips;
  bool continues = false;
  for (CDispColumn* const column : columns.Shown) {
    // A column that fails the test ends the strip. If A, B and D pass out of A to D, the strips
    // are A to B, and D alone.
    const bool wasIncluded = std::exchange(continues, isIncluded(*column));
    if (!continues) continue;
    if (!wasIncluded) strips.push_back({column->X, 0, nullptr});
    strips.back().Right = column->Right();
    strips.back().Last = column;
  }
  return strips;
}

void LayoutStrips(std::span<const std::unique_ptr<CDispGroup>> groups,
                  const CDispColumns& columns) {
  const auto freeOfGroupsBefore = [&](std::int32_t end) {
    return StripsOf(columns, [=](const CDispColumn& column) {
      return !column.Occupant || column.Occupant->Group >= end;
    });
  };
  std::int32_t index = 0;
  for (const auto& group : groups) {
    if (group) {
      const auto* const occupying = group->OccupyingHeader;
      const auto isOwn = [=](const CDispColumn& column) { return column.Occupant == occupying; };
      group->Header->Strips = occupying ? StripsOf(columns, isOwn) : freeOfGroupsBefore(index);
      // A header that includes the footer stands beside it too, so the footer leaves out that
      // header's columns as well: for group 1 the limit becomes 2.
      group->Footer.Strips = freeOfGroupsBefore(index + (occupying && occupying->IncludeFooter));
    }
    // Null page groups count too, so that the index agrees with the headers' Group numbers.
    ++index;
  }
}

}  // namespace ZRDisplay
