// The root of the tree that a run keeps of its report: the sections on pages, and the order in
// which they fill them.
//
// Sections hold cells (CPrntCellRoot.h), and cells hold controls (CPrntControl.h). Every section
// goes through the steps of CPrntSectionRoot.h; a derived class overrides the steps that differ.
// Controls are placed by the rules of define/Placement/, which the grid on screen shares.
#pragma once

#include <memory>
#include <vector>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Print/PageTree/CPrntFloatSection.h"
#include "Print/PageTree/CPrntPageHeaderFooter.h"
#include "Print/PageTree/CPrntReportHeaderFooter.h"

namespace ZRPrint {

class CPrntReport final : public PageBody {
 public:
  explicit CPrntReport(CPageRun& run);

  CPageRun& Run;
  // Both are null when the report has no detail grid, or one without visible columns.
  std::unique_ptr<CPrntColumns> Columns;
  std::unique_ptr<CPrntDetailGrid> DetailGrid;

  // The run calls this once it has its layout.
  void BuildTree();
  void GeneratePass() override;
  void StartPage() override;
  void EndPage() override;

  using Headers = std::vector<std::unique_ptr<CPrntReportHeader>>;
  using Footers = std::vector<std::unique_ptr<CPrntReportFooter>>;
  const Headers& ReportHeaders() const { return reportHeaders_; }
  const Footers& ReportFooters() const { return reportFooters_; }
  bool HasDetailGrid() const { return Columns != nullptr; }
  bool HasSeveralPasses() const;  // The grid is drawn once for each group of its columns.
  // Tells whether something that stands on a page once, such as the page header, has texts for the
  // columns of later passes.
  bool NeedsPageForEachPass() const;

  // These two measure the report headers and footers that repeat on every page.
  std::int32_t GetRepeatedHeadersHeight() const;
  std::int32_t GetRepeatedFootersHeight() const;

 private:
  // It leaves out the detail grid, and so does LayoutSections.
  template <class Visit>
  void ForEachSection(const Visit& visit) const;
  void LayoutSections();
  // Takes away the room beside a grid that is exported as a plain list.
  void FitPageToGrid();
  void BeginPass();
  void DrawWatermark();
  void GenerateRepeatedFooters();
  void GenerateReportFooters();
  // These two answer the height of a footer together with those after it that stand on its page,
  // or that repeat on every page.
  std::int32_t GetHeightToPageEnd(Footers::const_iterator footer) const;
  std::int32_t GetRepeatedHeightFrom(Footers::const_iterator footer) const;
  // Moves down until the page has just this height left.
  void LeaveFreeAbove(std::int32_t height);

  Headers reportHeaders_;
  Footers reportFooters_;
  std::unique_ptr<CPrntPageHeader> pageHeader_;
  std::unique_ptr<CPrntPageFooter> pageFooter_;
  std::unique_ptr<CPrntFloatSection> floatSection_, watermarkSection_;

  bool isPassStart_ = false;  // No page of the pass has ended yet.
  // The pass has reached this report footer. Those that repeat end each page until their turn
  // comes.
  std::size_t firstDueFooter_ = 0;
};

}  // namespace ZRPrint
