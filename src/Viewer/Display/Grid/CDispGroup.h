// The headers and footers of the detail grid's groups on screen.
#pragma once

#include <map>

#include "Viewer/Display/Grid/CDispColumns.h"

namespace ZRDisplay {

// A strip is a run of shown columns that stand side by side.
struct Strip {
  std::int32_t Left, Right;
  CDispColumn* Last;
};

// A section is as wide as all columns together, and scrolls with them.
class CDispGroupSection : public CDispCellRoot {
 public:
  CDispGroupSection(CDisplayHelper& helper, const CDispColumns& columns,
                    ZRDefine::CZRGroupSection& section);

  ZRDefine::CZRGroupSection& Section;
  // The section shows only over these strips, for headers may occupy the other columns.
  std::vector<Strip> Strips;

  // Gives the section's height for the current instance of its group, with the line below it.
  std::int32_t Measure();
  void PlaceOnRow(std::int32_t top, std::int32_t height);

 private:
  Rect RectAt(std::int32_t top, std::int32_t height) const;
  std::int32_t WidthChange() const;

  const CDispColumns& columns_;
  const std::int32_t designHeight_;
};

// A header that stands beside the rows of its group's instance, in place of some columns' cells.
class CDispOccupyColumnGroupHeader final : public CDispGroupSection {
 public:
  CDispOccupyColumnGroupHeader(CDisplayHelper& helper, const CDispColumns& columns,
                               ZRDefine::CZRGroupHeader& header, std::int32_t group);

  // Groups count from 0.
  const std::int32_t Group;
  const bool SameAsColumn, IncludeFooter;
  const ZROCGroupHeaderVAlign VAlign;

  struct Range {
    std::int32_t Instance, FirstRow, LastRow;
  };
  // A span is where a range of rows stands in the view. It may reach far above and below the view.
  struct Span {
    Range Rows;
    std::int32_t Top, Bottom;
  };
  std::vector<Span> Spans;

  void TakeRanges(const ZRDefine::CZRDetailGrid& grid);
  // Gives the ranges that end at that row or after it, in their order.
  std::span<const Range> RangesFrom(std::int32_t row) const;
  // Tells where a header of that height begins within the span, by its vertical alignment.
  std::int32_t TopIn(const Span& span, std::int32_t height) const;

 private:
  std::vector<Range> ranges_;
};

struct CDispGroup {
  CDispGroup(CDisplayHelper& helper, const CDispColumns& columns, ZRDefine::CZRGroup& group,
             std::int32_t index);

  const platform::ComPtr<ZRDefine::CZRGroup> Definition;
  std::unique_ptr<CDispGroupSection> Header;
  // This is the same object as Header where that occupies columns, and else null.
  CDispOccupyColumnGroupHeader* OccupyingHeader = nullptr;
  CDispGroupSection Footer;
};

// Gives each section of the groups its strips over the columns as they now stand. The outermost
// group is the first, and a page group is null.
void LayoutStrips(std::span<const std::unique_ptr<CDispGroup>> groups, const CDispColumns& columns);

}  // namespace ZRDisplay
