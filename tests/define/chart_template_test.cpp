/*
 * Loads a chart inside a small report and checks its values, in two tests after round trips
 * through the object and JSON formats. LoadedChart wraps the given lines in a page header and
 * finds the chart by its name. The version in the report decides whether the early property names
 * take effect.
 */
#include <gtest/gtest.h>

#include "define/Chart/CZRChart.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {
namespace {

struct LoadedChart {
  LoadedChart(std::u16string version, std::u16string lines) {
    EXPECT_TRUE(
        report->LoadFromStr(u"Object Report\nVersion='" + version +
                            u"'\nObject PageHeader\nItems Control\nItem\nType=Chart\nName='C'\n" +
                            lines + u"End\nEnd\nEnd\nEnd\n"));
  }
  // Looked up on each use, so that after a reload the tests reach the chart then in the report.
  CZRChart* operator->() const { return &dynamic_cast<CZRChart&>(*report->ControlByName(u"C")); }

  const platform::ComPtr<CZRReport> report = CZRReport::Create();
};

TEST(ChartTemplate, EarlyNamesSetTheSeriesAndTheAxes) {
  const std::u16string lines =
      u"ChartType=PieChart\nValueVisible=F\nValueFormat='0.0'\nLineWeight=3\nPointWeight=7\n"
      u"MarginGap=5\nXAxisVisible=F\nXAxisTextAngle=45\nYAxisMaximum=2.5\nYAxisLabel='kg'\n"
      u"CoordLineVisible=T\nCoordLineColor=Red\nBarSingleSeriesColor=F\n";
  const LoadedChart chart(u"5.8.0.0", lines);
  // The JSON pass starts from what the object pass has reloaded, so a loss in either shows.
  for (const ZRDocType type : {zrdtObject, zrdtJSON}) {
    chart.report->DocType = type;
    ASSERT_TRUE(chart.report->LoadFromStr(chart.report->SaveToStr()));
    ASSERT_EQ(chart->Series->Count(), 1);
    const CZRChartSeries& series = *chart->Series->ItemAt(1);
    EXPECT_EQ(std::tuple(series.ChartType, series.LabelText.str(), series.ValueFormat.str(),
                         series.BorderPen->Width, series.MarkerSize),
              std::tuple(zrctPieChart, u"[#ChartVar(YVal)#]", u"0.0", 3, 7));
    EXPECT_EQ(std::tuple(chart->PaddingBottom, chart->XAxis->LineVisible, chart->XAxis->TextAngle,
                         chart->YAxis->Max, chart->YAxis->Label.str(), chart->SingleSeriesColored),
              std::tuple(5, 0, 45, 2.5, u"kg", 0));
    // The one early name CoordLineVisible covers both axes.
    EXPECT_TRUE(chart->XAxis->CoordLineVisible && chart->YAxis->CoordLineVisible);
    EXPECT_EQ(chart->YAxis->CoordLinePen->Color, 0xFFu);
  }
  EXPECT_TRUE(LoadedChart(u"6.0.0.0", lines)->Series->empty());
}

TEST(ChartTemplate, LabelsAndValuesKeepTheirPlaces) {
  const LoadedChart chart(u"6.0.0.0", u"GroupCount=1500\n");
  chart->SetGroupLabel(0, u"a\rb");
  chart->SetGroupLabel(1499, u"z");
  // The sum is 0.30000000000000004 as a double, so a save with fewer than 17 digits would bring
  // back another number.
  chart->SetValue(1, 1400, 0.1 + 0.2);
  for (const ZRDocType type : {zrdtObject, zrdtJSON}) {
    chart.report->DocType = type;
    ASSERT_TRUE(chart.report->LoadFromStr(chart.report->SaveToStr()));
    EXPECT_EQ(chart->GroupLabel(0), u"a\nb");
    EXPECT_EQ(chart->GroupLabel(1499), u"z");
    EXPECT_EQ(chart->Value(1, 1400), 0.1 + 0.2);
  }
}

TEST(ChartTemplate, CountsAreHeldWithinLimits) {
  const LoadedChart chart(
      u"6.0.0.0", u"GroupCount=-3\nSeriesCount=2147483647\nBarWidthPercent=900\nValue='1,2'\n");
  // A count of -3 is raised to 0, and neither of the two values is kept. 900 percent is cut to
  // 100.
  EXPECT_EQ(chart->GroupCount(), 0);
  EXPECT_EQ(chart->SeriesCount(), ZRReuse::kMostChartValues);
  EXPECT_EQ(chart->BarWidthPercent, 100);
  EXPECT_TRUE(chart->Data.Values.empty());
}

}  // namespace
}  // namespace ZRDefine
