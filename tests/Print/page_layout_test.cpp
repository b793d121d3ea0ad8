// Pages on their paper.
#include <gtest/gtest.h>

#include "Print/PrintEngine/CPageLayout.h"
#include "define/Report/CZRReport.h"

namespace {

using namespace ZRDefine;
using platform::Rect;

constexpr double kPixel = 1 / 96.0;  // in inches

platform::ComPtr<CZRReport> NewReport() {
  auto report = CZRReport::Create();
  report->SetUnit(zrmuInch);
  report->SetDesignPaperWidth(400 * kPixel);
  report->SetDesignPaperLength(600 * kPixel);
  report->SetDesignLeftMargin(10 * kPixel);
  report->SetDesignTopMargin(20 * kPixel);
  report->SetDesignRightMargin(30 * kPixel);
  report->SetDesignBottomMargin(40 * kPixel);
  return report;
}

TEST(PageLayout, TurnsWithThePaperAndThePrint) {
  constexpr struct {
    ZRPaperOrientation orientation;
    ZRDrawRotation rotation;
    Rect content;
  } kCases[] = {
      {zrpoPortriat, zrprRotate0, {10, 20, 370, 560}},
      {zrpoLandscape, zrprRotate0, {10, 20, 570, 360}},
      {zrpoPortriat, zrprRotate90, {20, 30, 560, 390}},
      {zrpoPortriat, zrprRotate180, {30, 40, 390, 580}},
      {zrpoPortriat, zrprRotate270, {40, 10, 580, 370}},
      {zrpoLandscape, zrprRotate90, {20, 30, 360, 590}},
  };
  for (const auto& [orientation, rotation, content] : kCases) {
    const auto report = NewReport();
    report->SetDesignPaperOrientation(orientation);
    report->Printer->PrintRotation = rotation;
    const auto layout = ZRPrint::LoadPageLayout(*report);
    EXPECT_EQ(layout.GetContentRect(1, false), content) << orientation << rotation;
    EXPECT_EQ(layout.WidthDifference, 0);
  }
}

TEST(PageLayout, FollowsThePrintersPaperWhenAllowedAndUsable) {
  const auto report = NewReport();
  auto& printer = *report->Printer;
  printer.SetPaperSize(256);
  printer.SetPaperWidth(500 * kPixel);
  const auto width = [&] { return ZRPrint::LoadPageLayout(*report).Setup.PageWidth; };
  EXPECT_EQ(width(), 400);
  report->PrintAsDesignPaper = 0;
  EXPECT_EQ(width(), 500);
  EXPECT_EQ(ZRPrint::LoadPageLayout(*report).WidthDifference, 100);
  printer.SetPaperWidth(150 * kPixel);
  EXPECT_EQ(width(), 400);
}

TEST(PageLayout, LogicalPagesStandBelowOneAnother) {
  const auto report = NewReport();
  report->MirrorMargins = 1;
  report->PageDivideCount = 3;
  report->PageDivideSpacing = 30 * kPixel;
  const auto layout = ZRPrint::LoadPageLayout(*report);
  EXPECT_EQ(layout.GetLogicalPageRect(2), (Rect{0, 210, 400, 390}));
  EXPECT_EQ(layout.GetContentRect(6, true), (Rect{30, 440, 390, 560}));
  report->PageDivideCount = 0;
  EXPECT_EQ(ZRPrint::LoadPageLayout(*report).GetLogicalPageRect(2), (Rect{0, 0, 400, 600}));
}

}  // namespace
