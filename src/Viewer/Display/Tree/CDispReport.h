// The root of a display tree: the report's headers, below them its detail grid, and its footers.
// With a grid they all fit the viewport, and the grid scrolls; without one the view scrolls them.
#pragma once

#include "Viewer/Display/Tree/CDispCellRoot.h"
#include "define/Section/CZRReportSection.h"

namespace ZRDisplay {

class CDispDetailGrid;

class CDispReportSection final : public CDispCellRoot {
 public:
  CDispReportSection(CDisplayHelper& helper, ZRDefine::CZRReportSection& section);

  ZRDefine::CZRReportSection& Section;
  const std::int32_t DesignHeight;
  std::int32_t Height;

  // Grows for that left and right, and takes its place below the top of the rectangle.
  void Layout(const Rect& place, std::int32_t widthChange);
  void Offset(std::int32_t dx, std::int32_t dy);
  std::int32_t ControlsWidth() const;  // from its left to the rightmost control, as designed

 private:
  std::int32_t widthChange_ = 0;
};

class CDispReport {
 public:
  explicit CDispReport(CDisplayHelper& helper);
  ~CDispReport();

  const std::int32_t Width;  // of the printable part of the report's paper
  const std::unique_ptr<CDispDetailGrid> Grid;

  bool FitsViewport() const;  // If not, the report has its own size, and the view scrolls it.
  void Layout();
  std::int32_t SectionsHeight() const;
  void SetOffset(Point offset);  // The view has scrolled to that position.
  void Draw(const CellPaint& paint);

  CDispReportSection* SectionFromPoint(Point point) const;
  // The section or cell under the point. One of a row is placed on it, and that row becomes the
  // grid's current one.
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

  void LayoutAroundGrid();
  void LayoutWithoutGrid();
  std::int32_t LayoutBesideGrid(ShownSections sections, std::int32_t top);  // gives their bottom
  std::int32_t CenteringShift() const;
  void DrawBackPicture(ZRReuse::CDrawDevice& device) const;
  void DrawSection(CDispReportSection& section, const CellPaint& paint);
  void DrawSurroundings(const CellPaint& paint) const;

  CDisplayHelper& helper_;
  const Sections headers_, footers_;
  Rect emptyArea_;  // It lies below the last footer.
  Point offset_;
};

// Fills what lies between the two rectangles. White is filled too.
void FillAround(platform::DeviceContext& context, const Rect& inner, const Rect& outer,
                OLE_COLOR color);

}  // namespace ZRDisplay
