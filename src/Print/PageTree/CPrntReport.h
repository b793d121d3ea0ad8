// The root of the tree that a run keeps of its report: the sections on pages, and the order in
// which they fill them.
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
  // Of the detail grid; none when it has no visible ones, and then there is no grid on the pages.
  std::unique_ptr<CPrntColumns> Columns;
  std::unique_ptr<CPrntDetailGrid> DetailGrid;

  // Once the run has its layout.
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

  // Of the report headers and footers that repeat on every page.
  std::int32_t GetRepeatedHeadersHeight() const;
  std::int32_t GetRepeatedFootersHeight() const;

 private:
  void LayoutSections();  // but for the detail grid
  void BeginPass();
  void DrawWatermark();
  void GenerateRepeatedFooters();
  void GenerateReportFooters();
  std::int32_t GetHeightFrom(Footers::const_iterator footer, bool onlyRepeated) const;
  void LeaveFreeAbove(std::int32_t height);  // so that it stands at the bottom

  Headers reportHeaders_;
  Footers reportFooters_;
  std::unique_ptr<CPrntPageHeader> pageHeader_;
  std::unique_ptr<CPrntPageFooter> pageFooter_;
  std::unique_ptr<CPrntFloatSection> floatSection_, watermarkSection_;

  bool isPassStart_ = false;     // no page of the pass has ended
  bool isFootersPhase_ = false;  // the pass has reached the report footers
};

}  // namespace ZRPrint
