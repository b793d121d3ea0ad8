#include "Print/PageTree/CPrntReportHeaderFooter.h"

#include <algorithm>

#include "Print/PageTree/CPrntReport.h"

namespace ZRPrint {

CPrntRHFSectionBase::CPrntRHFSectionBase(CPrntReport& tree, ZRDefine::CZRReportSection& definition)
    : CPrntReportSection(tree, definition), RepeatOnPage(definition.RepeatOnPage) {
  NewPageStyle = definition.NewPage;
}

std::int32_t CPrntRHFSectionBase::GetReservedTop() { return Tree.GetRepeatedHeadersHeight(); }
std::int32_t CPrntRHFSectionBase::GetReservedBottom() { return Tree.GetRepeatedFootersHeight(); }

std::int32_t CPrntRHFSectionBase::GetHeightOnPage() {
  RunFormatScript();
  if (!IsVisible()) return 0;
  FitToDefinition();
  Measure();
  return GetHeight();
}

std::int32_t CPrntReportHeader::GetHeightLimit() {
  return Run.PageBlankHeight() - Tree.GetRepeatedFootersHeight();
}

// Whether something of the report still follows the last section that stands only once.
static bool IsLastPlain(const auto& sections, const CPrntRHFSectionBase* section) {
  const auto last = std::find_if(sections.rbegin(), sections.rend(),
                                 [](const auto& other) { return !other->RepeatOnPage; });
  return last == sections.rend() || last->get() == section;
}

bool CPrntReportHeader::AllowsNewPageAfter() {
  return Tree.HasDetailGrid() || !IsLastPlain(Tree.ReportFooters(), nullptr) ||
         !IsLastPlain(Tree.ReportHeaders(), this);
}

// There is nothing to put at the bottom of a page that ends with its content.
CPrntReportFooter::CPrntReportFooter(CPrntReport& tree, ZRDefine::CZRReportFooter& definition)
    : CPrntRHFSectionBase(tree, definition),
      PrintAtBottom(definition.PrintAtBottom && !tree.Run.Report.ContinuePrint &&
                    !tree.Run.PageSet.Endless) {}

std::int32_t CPrntReportFooter::GetHeightLimit() {
  std::int32_t limit = Run.PageBlankHeight();
  if (RepeatOnPage) return limit;
  bool follows = false;
  for (const auto& footer : Tree.ReportFooters()) {
    if (follows && footer->RepeatOnPage) limit -= footer->GetHeight();
    follows |= footer.get() == this;
  }
  return limit;
}

bool CPrntReportFooter::AllowsNewPageAfter() { return !IsLastPlain(Tree.ReportFooters(), this); }

}  // namespace ZRPrint
