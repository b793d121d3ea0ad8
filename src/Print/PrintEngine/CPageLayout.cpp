/*
 * Works out, in layout pixels, how pages lie on their paper. LoadPageLayout chooses between the
 * printer's paper and the designed one, lets SetPage turn size and margins into pixels, and
 * settles the division into logical pages last, because that depends on the page height. The
 * rectangle methods then derive a logical page and its content from the stored setup.
 */
#include "Print/PrintEngine/CPageLayout.h"

#include <algorithm>
#include <utility>

#include "define/Report/CZRReport.h"

namespace ZRPrint {

using ZRDefine::CZRPrinter;
using ZRDefine::CZRReport;

std::int32_t CPageLayout::GetContentWidth() const {
  return Setup.PageWidth - Setup.LeftMargin - Setup.RightMargin;
}

std::int32_t CPageLayout::GetPageContentHeight() const {
  return GetLogicalPageRect(1).Height() - Setup.TopMargin - Setup.BottomMargin;
}

Rect CPageLayout::GetLogicalPageRect(std::int32_t number) const {
  // The gaps are taken off before dividing. A height of 1000 with two logical pages and a gap of
  // 20 gives 490 each, at 0 and 510; page 3 is back at 0, on the next sheet.
  const std::int32_t height =
      (Setup.PageHeight - (LogicalPages - 1) * LogicalPageGap) / LogicalPages;
  const std::int32_t top = (number - 1) % LogicalPages * (height + LogicalPageGap);
  return {0, top, Setup.PageWidth, top + height};
}

Rect CPageLayout::GetContentRect(std::int32_t number, bool mirrored) const {
  Rect rect = GetLogicalPageRect(number);
  rect.left += mirrored ? Setup.RightMargin : Setup.LeftMargin;
  rect.right -= mirrored ? Setup.LeftMargin : Setup.RightMargin;
  rect.top += Setup.TopMargin;
  rect.bottom -= Setup.BottomMargin;
  return rect;
}

namespace {

struct Paper {
  double width, length;  // They are those of the upright paper, in the report's unit.
  ZRPaperOrientation orientation;
};
struct Margins {
  double left, top, right, bottom;
};

Paper DesignPaper(const CZRPrinter& printer) {
  return {printer.DesignPaperWidth, printer.DesignPaperLength, printer.DesignPaperOrientation};
}

// Some drivers report a paper that is far too small to be the one in the printer.
bool IsUsable(const Paper& paper, const Paper& design, const CZRReport& report) {
  // A length of more than 300 pixels passes whatever the design. Below that, half the designed
  // length is needed, so small paper can still pass: 60 pixels do for a design of 100, but not for
  // one of 400.
  const auto isUsable = [&](double length, double designLength) {
    const auto pixels = report.UnitToPixels(length);
    return pixels >= 1 && (pixels > 300 || pixels >= report.UnitToPixels(designLength) / 2);
  };
  return isUsable(paper.width, design.width) && isUsable(paper.length, design.length);
}

void SetPage(PageSetupRecord& setup, const CZRReport& report, const Paper& paper,
             const Margins& margins) {
  const int rotation = report.Printer->PrintRotation & 3;
  setup.PaperWidth = paper.width;
  setup.PaperLength = paper.length;
  setup.PaperOrientation = paper.orientation;
  setup.PageWidth = report.UnitToPixels(paper.width);
  setup.PageHeight = report.UnitToPixels(paper.length);
  // A quarter turn and landscape each swap the sides, so together they cancel out.
  if (rotation % 2 != (paper.orientation == zrpoLandscape)) {
    std::swap(setup.PageWidth, setup.PageHeight);
  }
  // The margins are listed clockwise from the left. A page that is printed turned has them at other
  // sides.
  const double lengths[] = {margins.left, margins.top, margins.right, margins.bottom};
  std::int32_t* const sides[] = {&setup.LeftMargin, &setup.TopMargin, &setup.RightMargin,
                                 &setup.BottomMargin};
  // With a rotation of 1, the left side takes the top margin and the bottom side the left one.
  for (int i = 0; i < 4; ++i) *sides[i] = report.UnitToPixels(lengths[(i + rotation) % 4]);
}

}  // namespace

std::int32_t CountLogicalPages(const CZRReport& report, const PageSetupRecord& setup) {
  if (report.ContinuePrint) return 1;
  // More logical pages than pixels would give each a height of zero.
  return std::clamp(report.PageDivideCount, 1, std::max(setup.PageHeight, 1));
}

CPageLayout LoadPageLayout(const CZRReport& report) {
  CZRPrinter& printer = *report.Printer;
  printer.RefreshPaper();
  const Paper design = DesignPaper(printer);
  Paper paper{printer.PaperWidth(), printer.PaperLength(), printer.PaperOrientation()};
  if (report.PrintAsDesignPaper || !IsUsable(paper, design, report)) paper = design;

  // The designed setup serves just to compare the content widths.
  CPageLayout designed, layout;
  SetPage(designed.Setup, report, design,
          {printer.DesignLeftMargin, printer.DesignTopMargin, printer.DesignRightMargin,
           printer.DesignBottomMargin});
  SetPage(layout.Setup, report, paper,
          {printer.LeftMargin, printer.TopMargin, printer.RightMargin, printer.BottomMargin});
  layout.Setup.PaperSize = static_cast<ZRPaperKind>(printer.PaperSize());
  layout.Setup.PaperSource = printer.PaperSource();
  layout.WidthDifference = layout.GetContentWidth() - designed.GetContentWidth();

  layout.LogicalPages = CountLogicalPages(report, layout.Setup);
  if (layout.LogicalPages > 1) {
    // This keeps the gaps together within the page height: 1000 pixels and three logical pages
    // allow a gap from -500 to 500. A negative gap makes logical pages overlap.
    const std::int32_t widest = layout.Setup.PageHeight / (layout.LogicalPages - 1);
    layout.LogicalPageGap =
        std::clamp(report.UnitToPixels(report.PageDivideSpacing), -widest, widest);
  }
  return layout;
}

}  // namespace ZRPrint
