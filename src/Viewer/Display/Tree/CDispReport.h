// The root of a display tree: the report's headers, below them its detail grid, and its footers.
//
// With a grid they all fit the viewport, and the grid scrolls. Headers and footers that are wider
// than the viewport follow its columns. The grid always has room for some rows; where the sections
// leave it less, the view scrolls all three, as it does for a report without a grid.
#pragma once

#include "Viewer/Display/Tree/CDispReportSection.h"

namespace ZRDisplay {

class CDispDetailGrid;

class CDispReport {
 public:
  explicit CDispReport(CDisplayHelper& helper);
  ~CDispReport();

  // This is the width of the report's paper between its margins.
  const std::int32_t Width;
  const std::unique_ptr<CDispDetailGrid> Grid;

  // A report that is not fitted to the viewport has its own width, and the view scrolls it.
  bool FitsViewport() const;
  void Layout();
  // Gives the height of all that the view scrolls, which is 0 for a report that fits.
  std::int32_t GetScrolledHeight() const;
  std::int32_t MeasureHeight(std::int32_t limit);
  // Moves the sections, because the view has scrolled to that position.
  void SetOffset(Point offset);
  void Draw(const CellPaint& paint);

  Point Offset() const { return offset_; }

  CDispReportSection* SectionFromPoint(Point point) const;
  // Gives the section or cell under the point. Where that belongs to a row of the grid, it is
  // placed on that row, and the row becomes the current one.
  CDispCellRoot* ObjectFromPoint(Point point) const;
  CDispControl* FindControl(const ZRDefine::CZRControl& definition) const;

 private:
  using Sections = std::vector<std::unique_ptr<CDispReportSection>>;
  using ShownSections = std::span<const std::unique_ptr<CDispReportSection>>;

  template <class Definitions>
  Sections CreateSections(const Definitions& definitions);
  ShownSections ShownHeaders() const;
  ShownSections ShownFooters() const;
  std::vector<CDispReportSection*> AllShown() const;

  std::int32_t SectionsHeight() const;
  void LayoutAroundGrid();
  void LayoutWithoutGrid();
  // Places the sections below one another, and gives the bottom of the last. The overflow grows to
  // the width by which any of them is wider than the viewport.
  std::int32_t LayoutBesideGrid(ShownSections sections, std::int32_t top, std::int32_t& overflow);
  std::int32_t CenteringShift() const;
  void DrawBackPicture(ZRReuse::CDrawDevice& device) const;
  void DrawSection(CDispReportSection& section, const CellPaint& paint);
  void DrawSurroundings(const CellPaint& paint) const;

  CDisplayHelper& helper_;
  const Sections headers_, footers_;
  // This area lies below the last footer.
  Rect emptyArea_;
  Point offset_;
};

}  // namespace ZRDisplay
