/*
 * Draws charts of many types onto a device that writes down its calls, and compares those lines
 * and the recorded hit regions with positions worked out beforehand. Chart holds the input, the
 * data, the regions and the calls of the last drawing: a test changes the first two, draws, and
 * then reads the calls through Numbers, Texts or a regular expression. A new drawing replaces the
 * earlier calls, so an expectation refers to the latest one. DrawPlot reduces a chart to a plot of
 * 120 by 100 pixels, in which values turn into coordinates by simple proportion. Some tests pass
 * the device by and ask the scale, the hit regions or the label texts directly.
 */
#include <gmock/gmock.h>

#include <cmath>
#include <regex>
#include <set>
#include <sstream>

#include "Reuse/Chart/CChartBaseImpl.h"
#include "Reuse/Chart/ChartColors.h"
#include "Reuse/Chart/ChartTexts.h"
#include "Reuse/Chart/DrawChart.h"
#include "Reuse/Messages/Language.h"
#include "support/trace_device.h"
#include "user_texts.h"

namespace {

using namespace ZRReuse;
using platform::ToUtf8;
using testing::HasSubstr;
using testing::Not;
using Values = std::vector<std::vector<double>>;  // by series and group

constexpr double kInfinite = std::numeric_limits<double>::infinity();

struct Chart {
  // One entry of types may serve several series: where a case gives a single type and several rows
  // of values, that entry's settings apply to the other rows too. The number of groups comes from
  // the first row, so the rows must be equally long.
  explicit Chart(std::vector<int> types, const Values& values = {}) {
    input.Font = input.TitleFont = input.ValueFont = Font::Get({u"宋体", CY{90000}});
    for (const int type : types) input.Series.emplace_back().ChartType = ZRChartType(type);
    data.Series.Count = static_cast<int>(values.size());
    data.Groups.Count = values.empty() ? 0 : static_cast<int>(values[0].size());
    for (int series = 0; series < data.Series.Count; ++series) {
      for (int group = 0; group < data.Groups.Count; ++group) {
        data.Values[{series, group}] = values[series][group];
      }
    }
  }

  void Draw(const Rect& rect = {0, 0, 400, 200}) {
    testing_support::TraceDevice device;
    DrawChart(device, rect, input, data, &regions);
    calls = device.Calls();
  }

  // Draws the series alone, so that the plot is 0, 0, 120, 100 and the bands fill it.
  void DrawPlot(double min, double max) {
    input.LegendVisible = 0;
    input.BarWidthPercent = 100;
    for (CChartAxisImpl* axis : {&input.XAxis, &input.YAxis, &input.Y2Axis}) {
      axis->TextVisible = axis->LineVisible = 0;
      axis->MarginBeginWeight = axis->MarginEndWeight = 0;
    }
    // Outlines of bars are made of FillRect calls as well, so a width of 0 leaves one call for
    // each bar.
    for (CChartSeriesImpl& series : input.Series)
      series.BorderPen.Width = IsBarType(series.ChartType) ? 0 : 1;
    input.YAxis.Min = min;
    input.YAxis.Max = max;
    const ZRChartType type = input.Series[0].ChartType;
    const bool hasMargins = !IsHorizontalType(type) && type != zrctPieChart;
    // Charts with an upright value axis keep half a text's height free beyond an end of the axis.
    // The rectangle grows by as much, so the plot still spans 0 to 100: at the top unless a
    // negative range ends at 0, and at the bottom when the range starts below 0.
    const int margin = hasMargins ? MeasureChartText(input.Font, u"9").height / 2 : 0;
    Draw({0, min < 0 && max == 0 ? 0 : -margin, 120, min < 0 ? 100 + margin : 100});
  }

  // The first numbers of each call of the operation: "0 50 60 100, 60 0 120 100".
  std::string Numbers(const std::string& operation, int count = 4) const {
    // The first word of a line must equal the operation, so calls whose names merely begin alike
    // are passed over. Commas part the calls, so there is one comma fewer than there are calls; if
    // none is found the result is empty.
    std::string result;
    std::istringstream lines(calls);
    for (std::string line, word; std::getline(lines, line);) {
      std::istringstream words(line);
      if (words >> word; word != operation) continue;
      if (!result.empty()) result += ',';
      for (int i = 0; i < count && words >> word; ++i) result += (result.empty() ? "" : " ") + word;
    }
    return result;
  }

  std::string Texts() const {
    // A label broken over several lines arrives as one call per line, and its parts are joined by
    // bars like separate texts.
    static const std::regex text("\nDraw\\w+ \"(.*)\"");
    std::string result;
    for (std::sregex_iterator at(calls.begin(), calls.end(), text), end; at != end; ++at) {
      result += (result.empty() ? "" : "|") + (*at)[1].str();
    }
    return result;
  }

  ChartInput input;
  CChartData data;
  ChartRegions regions;
  std::string calls;
};

TEST(Chart, PositionsFollowFromValuesAndAreFoundAgain) {
  // In the first case two groups share 120 pixels and two series share each group, so a bar is 30
  // wide. The value 50 of 100 begins at y 50, and 250 is cut at the top of the plot, y 0.
  const struct {
    std::vector<int> types;
    Values values;
    // Both are 0 for the types that show shares. There a value counts by its size without its
    // sign: 3 and -1 fill 75 and 25 of the 100 pixels.
    double min, max;
    std::string rects;  // of the bars or markers, in the order of drawing
  } cases[] = {
      {{1}, {{50, 100}, {25, 250}}, 0, 100, "0 50 30 100, 30 75 60 100, 60 0 90 100, 90 0 120 100"},
      {{1}, {{30, -10}}, -50, 50, "0 20 60 50, 60 50 120 60"},
      {{1}, {{-30, -100}}, -100, 0, "0 0 60 30, 60 0 120 100"},
      {{1}, {{60, 75}}, 50, 100, "0 80 60 100, 60 50 120 100"},
      {{4}, {{10}, {20}, {30}}, 0, 100, "0 90 120 100, 0 70 120 90, 0 40 120 70"},
      {{4}, {{60}, {20}}, 50, 100, "0 80 120 100, 0 40 120 80"},
      {{4},
       {{60}, {-20}, {20}, {-60}},
       -100,
       100,
       "0 60 120 90, 0 50 120 60, 0 20 120 50, 0 10 120 20"},
      {{12}, {{50}, {-25}}, -100, 100, "45 0 60 100, 60 0 90 100"},
      {{10}, {{1}, {1}, {2}}, 0, 0, "0 75 120 100, 0 50 120 75, 0 0 120 50"},
      {{10}, {{3}, {-1}}, 0, 0, "0 25 120 100, 0 0 120 25"},
      {{1, 1, 4}, {{10}, {20}, {30}}, 0, 100, "0 90 40 100, 40 80 80 100, 80 70 120 100"},
      {{11}, {{50}, {100}}, 0, 100, "0 50 120 100, 0 0 60 50"},
      {{12}, {{25, 50}, {50, 50}}, 0, 100, "0 0 30 50, 30 0 90 50, 0 50 60 100, 60 50 120 100"},
      {{13}, {{3}, {1}}, 0, 0, "0 0 90 100, 90 0 120 100"},
      {{3}, {{0, 80, 50}}, 0, 100, "-4 96 4 104, 56 16 64 24, 116 46 124 54"},
      {{7}, {{10, 90}}, 0, 100, "-4 86 4 94, 116 6 124 14"},
  };
  for (const auto& [types, values, min, max, rects] : cases) {
    SCOPED_TRACE(rects);
    Chart chart(types, values);
    chart.DrawPlot(min, max);
    EXPECT_EQ(chart.Numbers(IsLineType(ZRChartType(types[0])) ? "Rectangle" : "FillRect"), rects);
    std::string recorded;
    for (const auto& [item, r] : chart.regions.Plot) {
      for (const int edge : {r.left, r.top, r.right, r.bottom})
        recorded += std::to_string(edge) + ' ';
      recorded.replace(recorded.size() - 1, 1, ", ");
      EXPECT_EQ(chart.regions.HitTestSeries({(r.left + r.right) / 2, (r.top + r.bottom) / 2}),
                item);
    }
    EXPECT_EQ(recorded, rects + ", ");
    EXPECT_FALSE(chart.regions.HitTestSeries({-20, 50}).IsHit());
  }
}

TEST(Chart, AnAxisOfStacksCoversWhatPilesUpOnEitherSide) {
  const Chart chart({zrctStackedBarChart}, {{120, 145, 80}, {-60, -30, -70}, {5, -5, -40}});
  // Positive and negative values pile up apart in each group. The first reaches 125 and -60, the
  // second 145 and -35, the third 80 and -110, so the range runs from -110 to 145; plain sums
  // would hide the extremes.
  const CChartBaseImpl drawn(chart.input, chart.data);
  EXPECT_EQ(std::pair(drawn.Y.Min, drawn.Y.Max), std::pair(-110., 145.));
}

TEST(Chart, BesideAnotherAxisBarsBeginAtTheZeroOfTheirOwn) {
  const std::tuple<std::vector<int>, std::string> cases[] = {
      {{zrctBarChart, zrctLineChart}, "0 20 60 50, 60 50 120 70"},
      {{zrctColumnChart, zrctColumnChart}, "30 25 60 50, 60 0 96 25, 30 75 60 100, 36 50 60 75"}};
  for (const auto& [types, rects] : cases) {
    Chart chart(types, {{30, -20}, {25, 25}});
    // The second series has its zero elsewhere: on a scale from -25 to 75 it lies 30 pixels from
    // the left in the column chart, while that of -50 to 50 lies at 60. The value 25 therefore
    // fills 30 to 60, and 30 on the first axis 60 to 96.
    chart.input.Series[1].ByY2Axis = 1;
    chart.input.Y2Axis.Min = -25;
    chart.input.Y2Axis.Max = 75;
    chart.DrawPlot(-50, 50);
    EXPECT_EQ(chart.Numbers("FillRect"), rects);
  }
}

// A bar is one rectangle, and an outlined one has three more for its sides.
TEST(Chart, OfDenseBarsAllAreOutlinedOrNone) {
  std::set<std::ptrdiff_t> rects;
  for (int width = 200; width < 600; width += 9) {
    Chart chart({zrctBarChart}, Values(4, std::vector<double>(12, 1)));
    chart.Draw({0, 0, width, 200});
    rects.insert(1 + std::ranges::count(chart.Numbers("FillRect"), ','));
  }
  EXPECT_THAT(rects, testing::ElementsAre(48, 4 * 48));
}

TEST(Chart, PointsLieOnBothScalesAndBubblesHaveTheirAreas) {
  Chart chart({zrctXYLineChart});
  // The second point has no X and is passed over, so the line joins its neighbours, yet it keeps
  // its place in the numbering: the last point is found as 2, not 1.
  chart.data.Points[0] = {{10, 25, 4}, {NAN, 1, 1}, {5, 50, 1}};
  chart.input.XAxis.Max = 20;
  chart.DrawPlot(0, 100);
  EXPECT_THAT(chart.calls, HasSubstr("MoveTo 60 75\nLineTo 30 50\n"));
  EXPECT_EQ(chart.regions.HitTestSeries({31, 51}), (ChartItem{0, 2}));

  chart.input.Series[0].ChartType = zrctBubble;
  chart.input.Series[0].MarkerStyle = zrpmsCircle;
  chart.input.BubbleScalePerCm = 4;
  chart.DrawPlot(0, 100);
  // Areas and not diameters follow the third number: 4 against 1 gives circles 36 and 18 pixels
  // wide.
  EXPECT_EQ(chart.Numbers("Ellipse"), "42 57 78 93, 21 41 39 59");
}

TEST(Chart, SlicesHaveTheirSharesAndAreFoundAgain) {
  Chart chart({zrctPieChart}, {{1}, {-5}, {1}, {2}});
  chart.DrawPlot(0, 0);
  // The negative value gets no slice, and the others share the circle as 1, 1 and 2 of 4. The
  // numbers are the centre, the radius and the angles at which a slice begins and ends.
  EXPECT_EQ(chart.Numbers("Pie", 5), "60 50 46 0 90, 60 50 46 90 180, 60 50 46 180 360");
  for (const VARIANT_BOOL is3D : {0, 1}) {
    chart.input.Chart3D = is3D;
    chart.Draw();
    // The centre is taken from the recorded slice because the pie lies elsewhere in the full
    // chart. Angles run counter-clockwise from the right, so the point up and right belongs to
    // series 0. The centre and the edge between two slices belong to none.
    const auto [x, y] = chart.regions.Slices.at(0).center;
    const std::pair<Point, ChartItem> hits[] = {
        {{x + 20, y - 20}, {0, 0}}, {{x - 20, y - 20}, {2, 0}}, {{x, y + 20}, {3, 0}}, {{x, y}, {}},
        {{x, y - 20}, {}},          {{x + 90, y - 90}, {}}};
    for (const auto& [point, item] : hits) EXPECT_EQ(chart.regions.HitTestSeries(point), item);
  }
}

TEST(Chart, PiesTakeOtherRowsOrLoseTheirLabelsWhereTheseLeaveNoRoom) {
  Chart chart({zrctPieChart}, {{1, 1, 1}, {1, 1, 1}});
  chart.input.LegendVisible = 0;
  chart.input.Series[0].LabelText = u"a label of some length";
  chart.Draw({0, 0, 360, 240});
  ASSERT_EQ(chart.regions.Slices.size(), 6u);
  EXPECT_LT(chart.regions.Slices[0].center.y, chart.regions.Slices[2].center.y);

  chart.input.Series[0].LabelText = u"Green tea";
  chart.Draw({0, 0, 416, 227});
  EXPECT_GT(chart.regions.Slices.at(0).radii.width, 25);

  Chart one({zrctPieChart}, {{1}, {2}});
  one.input.LegendVisible = 0;
  one.input.Series[0].LabelText = u"Green tea from the hills behind Hangzhou";
  one.Draw({0, 0, 360, 240});
  EXPECT_THAT(one.Texts(), testing::StartsWith("Green tea from|the hills|behind Hangzhou|"));

  // The label breaks at its blank when the chart is 160 wide. At 100 there is too little room even
  // for that, and the labels are left out together.
  one.input.Series[0].LabelText = u"Longjing 1,234.00";
  one.Draw({0, 0, 160, 240});
  EXPECT_EQ(one.Texts(), "Longjing|1,234.00|Longjing|1,234.00");
  one.Draw({0, 0, 100, 240});
  EXPECT_EQ(one.Texts(), "");

  one.input.Series[0].LabelText = u"Yellow Oolong tea 22.22%";
  one.Draw({0, 0, 220, 240});
  EXPECT_EQ(one.Texts(), "Yellow|Oolong|tea|22.22%|Yellow|Oolong|tea|22.22%");
  one.input.LegendVisible = 1;
  one.data.Series.Labels[0] = u"Oolong";
  one.Draw({0, 0, 350, 240});
  EXPECT_EQ(one.Texts(), "Oolong");

  chart.input.Series[0].LabelText = std::u16string(999, u'x');
  chart.Draw({0, 0, 360, 240});
  EXPECT_EQ(chart.Texts(), "");
  EXPECT_EQ(chart.regions.Slices.size(), 6u);
}

// Labels that just fit would leave a pie of a few pixels.
TEST(Chart, PiesStayLargerThanTheirLabels) {
  Chart chart({zrctPieChart}, {{3}, {1}});
  chart.data.Series.Labels = {{0, u"Green"}, {1, u"Yellow"}};
  chart.input.Series[0].LabelText =
      u"[#ChartVar(SeriesLabel)#]: [#ChartVar(YVal100ByGroup):0.00%#]";
  for (const bool hasLegend : {false, true}) {
    chart.input.LegendVisible = hasLegend;
    chart.Draw({0, 0, hasLegend ? 290 : 200, 200});
    EXPECT_GT(chart.regions.Slices.at(0).radii.width, 20) << hasLegend;
    // Without a legend a label breaks after the name. With one, the names stand there and the
    // labels keep just the share, 3 of 4 being 75 percent.
    EXPECT_EQ(chart.Texts(),
              hasLegend ? "Green|Yellow|75.00%|25.00%" : "Green:|75.00%|Yellow:|25.00%");
  }
}

TEST(Chart, LabelsInBarsKeepTheirDigits) {
  const struct {
    std::vector<int> types;
    Values values;
    std::string label;  // of the value 40, which is longer than its bar
    bool showsLowest;   // Within a stack no label of the value 10 fits.
  } cases[] = {
      {{zrctBarChart}, {{100, 10}, {40, 30}}, "DrawOrientedText \"40000\" 30 67 60 97", true},
      {{zrctColumnChart}, {{100, 10}, {40, 30}}, "DrawTextInRect \"40000\" 3 25 33 50", true},
      {{zrctStackedBarChart}, {{100, 10}, {40, 30}}, "DrawTextInRect \"40000\" 0 34 60 53", false},
      {{zrctStackedColumnChart},
       {{100, 10}, {40, 30}},
       "DrawOrientedText \"40000\" 49 0 69 50",
       false},
  };
  for (const auto& [types, values, label, showsLowest] : cases) {
    Chart chart(types, values);
    chart.input.Series[0].LabelText = u"[#ChartVar(YVal)#]000";
    chart.input.Series[0].LabelInBar = 1;
    chart.DrawPlot(0, 200);
    // On a scale to 200 the value 40 is a bar 20 pixels high, from 80 to 100. The turned label
    // takes 30, from 67 to 97, and sticks out at the top instead of being dropped. In the stacked
    // bar chart the value 10 has 5 pixels, too few for a text between its neighbours.
    EXPECT_THAT(chart.calls, HasSubstr(label));
    EXPECT_EQ(chart.calls.find("\"10000\"") != std::string::npos, showsLowest) << types[0];
  }
}

TEST(Chart, LongNamesStandBelowThePlotAndBeginWithinTheChart) {
  const std::pair<std::u16string, std::vector<double>> cases[] = {
      {u"Arbeitsgemeinschaft", {9, 8, 7}},
      {u"Arbeitsgemeinschaft", {9, 8, -2}},
      {u"Arbeit, Forschung, Entwicklung und Verwaltung", {900, -10}},
      {u"Arbeit, Forschung, Entwicklung und Verwaltung", {5}}};
  // The fourth number is optional because a slanted text is logged with a place and an angle and
  // has no bottom. Later lines of a broken name do not begin with Arbeit, so each name is counted
  // once.
  const std::regex place("\"Arbeit[^\"]*\" (\\S+) (\\S+) (\\S+) ?(\\d*)");
  for (const auto& [name, values] : cases) {
    Chart chart({zrctLineChart}, {values});
    chart.input.LegendVisible = 0;
    for (std::size_t i = 0; i < values.size(); ++i) chart.data.Groups.Labels[i] = name;
    chart.Draw({0, 0, 220, 200});
    std::size_t count = 0;
    for (std::sregex_iterator at(chart.calls.begin(), chart.calls.end(), place), end; at != end;
         ++at, ++count) {
      const std::string bottom = (*at)[4];
      EXPECT_GE(std::stoi((*at)[1]), 0) << chart.calls;
      EXPECT_GE(std::stoi((*at)[2]), 140) << chart.calls;
      EXPECT_LE(bottom.empty() ? 0 : std::stoi(bottom), 200) << chart.calls;
    }
    EXPECT_EQ(count, values.size());
  }
}

TEST(Chart, APieWritesWhatIsBelowZeroWithoutASliceForIt) {
  Chart chart({zrctPieChart}, {{50}, {-20}, {30}});
  chart.input.LegendValueVisible = chart.input.LegendShowSum = 1;
  chart.input.Series[0].LabelText =
      u"[#ChartVar(YVal)#]: [#ChartVar(YVal100ByGroup)#], [#ChartVar(YVal100BySeries)#]";
  chart.Draw();
  // The shares come from the values above zero: 50 of 80 is 62.50%. The sum in the legend counts
  // the negative one as well and gives 60. A series has one value here, which is why its own share
  // is 100% unless it is negative.
  EXPECT_EQ(chart.Texts(),
            "50|-20|30|合计|60|50: 62.50%, 100.00%|-20: 0.00%, 0.00%|30: 37.50%, 100.00%");
  EXPECT_EQ(std::ranges::count(chart.Numbers("Pie"), ','), 1);
}

TEST(Chart, WhatNobodyKnowsIsNeitherDrawnNorWritten) {
  Chart chart({zrctLineChart}, {{10, 20, 30, 40}});
  chart.data.Values[{0, 1}].reset();
  chart.input.Series[0].MarkerStyle = zrpmsNone;
  chart.DrawPlot(0, 100);
  EXPECT_EQ(chart.Numbers("Ellipse"), "-2 88 2 92");  // A point without neighbours has a dot.
  // Four groups lie 40 pixels apart. The gap at 40 splits the line, so it starts anew at 80 with
  // the value 30 and leaves the first point alone.
  EXPECT_THAT(chart.calls, HasSubstr("MoveTo 80 70\nLineTo 120 60\nStrokePath"));
  EXPECT_EQ(chart.regions.Plot.size(), 3u);

  const std::tuple<int, std::u16string, std::string> cases[] = {
      {zrctBarChart, u"[#ChartVar(YVal)#]", "1|3|4|5"},
      {zrctPieChart, u"[#ChartVar(YVal)#]", "1|3|4|5"},
      {zrctStackedBarChart, u"[#2 * ChartVar(YVal)#]", "2"},
      {zrctStackedBarChart, u"[#ChartVar(YValTotalByGroup)#]", "4|4|5"}};
  for (const auto& [type, label, texts] : cases) {
    Chart labelled({type}, {{1, 2, 0}, {3, 4, 5}});
    for (const int group : {1, 2}) labelled.data.Values[{0, group}].reset();
    labelled.input.Series[0].LabelText = label;
    labelled.DrawPlot(0, 100);
    EXPECT_EQ(labelled.Texts(), texts) << type;
  }
  chart.input.LegendVisible = chart.input.LegendValueVisible = 1;
  chart.Draw();
  EXPECT_EQ(chart.Texts(), "10|30|40");
}

TEST(Chart, ASingleLongNameLeavesRoomForItsBar) {
  Chart chart({zrctColumnChart}, {{5}});
  chart.input.LegendVisible = 0;
  chart.data.Groups.Labels[0] = u"Research, development and quality";
  chart.Draw({0, 0, 200, 100});
  EXPECT_NE(chart.Numbers("FillRect"), "");
}

TEST(Chart, ThinBarsAndFacesOfBarsAreHit) {
  // The bar is 2 pixels wide with a depth of 20 to the right and 14 upwards. A point one pixel
  // beside it still counts. At x 30 the side face is shifted up by 12.6, so it covers about 37 to
  // 87: 60 hits it and 99 does not.
  ChartRegions regions{zrctBarChart, {20, 14}, {{{0, 0}, {10, 50, 12, 100}}}};
  for (const Point point : {Point{13, 70}, {22, 43}, {30, 60}}) {
    EXPECT_TRUE(regions.HitTestSeries(point).IsHit()) << point.x;
  }
  EXPECT_FALSE(regions.HitTestSeries({30, 99}).IsHit());
}

TEST(Chart, EachRowKeepsItsRegionsUntilTheNextPainting) {
  ChartHitRegions regions;
  EXPECT_FALSE(regions.Recording());
  for (const int row : {1, 2}) {
    regions.BeginHitRegions(0, row);
    regions.Recording()->Plot.push_back({{0, row}, {0, 0, 9, 9}});
    // Ending the recording keeps what was gathered, and Recording gives null again. The other
    // row's regions stay untouched, so both rows answer at the same point.
    regions.ResetHitRegions();
  }
  EXPECT_FALSE(regions.Recording());
  EXPECT_EQ(regions.HitTestSeries({1, 1}, 1), (ChartItem{0, 1}));
  EXPECT_EQ(regions.HitTestSeries({1, 1}, 2), (ChartItem{0, 2}));
  // A new first number marks the next painting, which drops the regions of row 1 as well, though
  // it begins with row 2.
  regions.BeginHitRegions(1, 2);
  EXPECT_FALSE(regions.HitTestSeries({1, 1}, 1).IsHit());
}

TEST(ChartScale, MarksCoverTheValues) {
  const struct {
    std::vector<double> values;
    ChartAxisSettings axis;
    std::string marks;  // on 300 pixels, at least about 27 apart
  } cases[] = {
      {{20, 87}, {}, "0 10 20 30 40 50 60 70 80 90"},
      {{0.037}, {.TextFormat = u"0.00"}, "0.00 0.01 0.02 0.03 0.04"},
      {{0.85}, {.TextFormat = u"0%"}, "0% 10% 20% 30% 40% 50% 60% 70% 80% 90%"},
      {{0.04}, {.TextFormat = u"0%"}, "0% 1% 2% 3% 4% 5%"},
      {{45352, 45354}, {.DateTimeAxis = 1, .TextFormat = u"M/d"}, "3/1 3/2 3/3 3/4"},
      {{43831, 45292}, {.DateTimeAxis = 1, .TextFormat = u"yyyy"}, "2020 2021 2022 2023 2024"},
      {{45352, 45354}, {.DateTimeAxis = 1}, "2024/3/1 2024/3/2 2024/3/3 2024/3/4"},
      {{45322, 45400}, {.DateTimeAxis = 1, .TextFormat = u"yy/M"}, "24/1 24/2 24/3 24/4"},
      {{45352.25, 45352.5},
       {.DateTimeAxis = 1, .TextFormat = u"H:mm"},
       "6:00 6:30 7:00 7:30 8:00 8:30 9:00 9:30 10:00 10:30 11:00 11:30 12:00 12:30"},
      {{-35, 60}, {.Space = 20}, "-40 -20 0 20 40 60 80"},
      {{-50, -10}, {.Space = 20}, "0 -20 -40 -60"},
      {{-0.25, 0.05}, {.Space = 0.1}, "-0.3 -0.2 -0.1 0 0.1"},
      {{999}, {.Max = 200, .Space = 100}, "0 100 200"},
      {{70}, {.Min = 50, .Space = 50}, "0 50 100"},
      {{81}, {.Space = 40, .MaxAtScale = 1}, "0 40  81"},
      {{}, {.Space = 60}, "0 60 120"},
      {{45352, 45355}, {.Space = 2, .DateTimeAxis = 1, .TextFormat = u"M/d"}, "3/1 3/3 3/5"},
  };
  for (const auto& [values, settings, wanted] : cases) {
    const CChartAxisImpl axis{settings};
    // Values must be included before the range is finished, and the step chosen before the marks
    // are built. For 20 to 87 a step of 10 puts ten marks 33 pixels apart; a step of 5 would leave
    // 17, less than the 27 asked for.
    CChartScale scale(axis);
    for (const double value : values) scale.Include(value);
    scale.FinishAxisRange(false);
    scale.ChooseAxisStep(300, 27, false);
    std::string marks;
    // A mark without text adds a lone blank. That is the double blank in the case of 81: the mark
    // at 80 stays, but gives up its text to the maximum beside it.
    for (const ScaleMark& mark : scale.BuildScaleMarks(300, 9)) marks += ' ' + ToUtf8(mark.Text);
    EXPECT_EQ(marks, ' ' + wanted);
  }
}

TEST(Chart, TextsOfAnAxisNeitherMeetNorLeaveTheChart) {
  Chart chart({zrctColumnChart}, {{900'000}});
  chart.input.LegendVisible = 0;
  chart.input.YAxis.Space = 100'000;
  // The step asks for marks at each 100000, but the texts are too wide for that, so every second
  // one is written. 400000 is left out because Aim stands there.
  chart.input.YAxis.CoordLines.push_back({400'000, u"Aim", {}});
  chart.Draw({0, 0, 300, 100});
  EXPECT_EQ(chart.Texts(), "0|200000|600000|800000|1000000|Aim");
  EXPECT_THAT(chart.calls, testing::ContainsRegex("\"1000000\" [0-9]+ [0-9]+ (29[0-9]|300) "));
}

TEST(Chart, LongNamesAreSlantedRatherThanBrokenWithinWords) {
  Chart chart({zrctBarChart}, {std::vector<double>(9, 1)});
  chart.input.LegendVisible = 0;
  for (int i = 0; i < 9; ++i) chart.data.Groups.Labels[i] = u"Engineering";
  chart.data.Groups.Labels[8] = u"Human resources, training, administration and the rest of it";
  chart.Draw({0, 0, 600, 340});
  const std::string texts = chart.Texts();
  EXPECT_THAT(texts, HasSubstr("Engineering|Human resources, training"));
  EXPECT_THAT(texts, testing::EndsWith("..."));
  EXPECT_THAT(chart.calls, HasSubstr("DrawRotateText \"Engineering\""));
}

TEST(Chart, OnlyNamesThatReadersCanFillInAreLeftOut) {
  const auto countNames = [](const std::vector<std::u16string>& names) {
    Chart chart({zrctBarChart}, {std::vector<double>(18, 1)});
    chart.input.LegendVisible = chart.input.YAxis.TextVisible = 0;
    for (int i = 0; i < 18; ++i) chart.data.Groups.Labels[i] = names[i % names.size()];
    chart.Draw({0, 0, 500, 250});
    return std::ranges::count(chart.Texts(), '|') + 1;
  };
  EXPECT_EQ(countNames({u"陈小明", u"李雷", u"王一"}), 18);
  // These two differ in their last character just as counted names do, yet nobody could guess a
  // name left out, so all 18 must stand.
  EXPECT_EQ(countNames({u"陈小明", u"陈小红"}), 18);
  // Names that go on counting may be thinned out, whether the number is in digits or Chinese
  // numerals, stands at the end or before 月, or is a day of the week.
  const std::vector<std::u16string> counting[] = {{u"10月", u"11月", u"12月"},
                                                  {u"第一周", u"第二周"},
                                                  {u"星期日", u"星期六"},
                                                  {u"W1234", u"W1235"}};
  for (const auto& names : counting) EXPECT_LT(countNames(names), 18) << names[0].size();
}

TEST(Chart, ATextThatMovesOffTheOtherAxisNeverRunsIntoTheNext) {
  const std::regex place("\"\\S+\" (\\d+) (\\d+) (\\d+) ");
  for (int width = 300; width < 420; width += 5) {
    Chart chart({zrctXYLineChart});
    chart.data.Points[0] = {{-10, -5}, {9.5, 5}};
    chart.input.LegendVisible = 0;
    chart.Draw({0, 0, width, 220});
    std::vector<Rect> texts;
    for (std::sregex_iterator at(chart.calls.begin(), chart.calls.end(), place), end; at != end;
         ++at) {
      texts.push_back({std::stoi((*at)[1]), std::stoi((*at)[2]), std::stoi((*at)[3]), 0});
    }
    // The texts of the X axis are the last ones, and stand at one height.
    std::erase_if(texts, [top = texts.back().top](const Rect& text) { return text.top != top; });
    ASSERT_GT(texts.size(), 3u);
    EXPECT_LT(texts[0].right, texts[1].left) << width;
  }
}

TEST(Chart, LabelsOfTheLargestValuesStayWithinTheChart) {
  const std::vector<int> cases[] = {{zrctBarChart, zrctLineChart},
                                    {zrctLineChart, zrctBarChart},
                                    {zrctColumnChart, zrctColumnChart}};
  for (const auto& types : cases) {
    Chart chart(types, {{1, 2}, {399, 400}});
    chart.input.LegendVisible = 0;
    // The maximum equals the largest value, so its bar or point touches the end of the plot and
    // the label has no room beyond it. Upright charts are in danger at the top, the column chart
    // at the right edge, hence the two limits checked.
    chart.input.Y2Axis.Max = 400;
    chart.input.Series[1].ByY2Axis = 1;
    chart.input.Series[1].LabelText = u"[#ChartVar(YVal)#] pieces";
    chart.Draw({0, 0, 400, 200});
    const std::regex label(R"("400 pieces" (\S+) (\S+) (\S+) (\S+))");
    std::smatch place;
    ASSERT_TRUE(std::regex_search(chart.calls, place, label)) << types[1];
    EXPECT_GE(std::stoi(place[2]), 0) << types[1];
    EXPECT_LE(std::stoi(place[3]), 400) << types[1];
  }
}

TEST(Chart, UprightLabelsEndWithinTheChart) {
  Chart chart({zrctBarChart}, {{399, 400}});
  chart.input.Series[0].LabelText = u"[#ChartVar(YVal):0.00#]pieces";
  chart.input.Series[0].LabelTextAngle = 90;
  chart.Draw();
  const std::regex label(R"("400.00pieces" \S+ (\S+) 90)");
  std::smatch place;
  ASSERT_TRUE(std::regex_search(chart.calls, place, label));
  // At 90 degrees the text runs upwards from its recorded y, so that y must be at least the length
  // of the text, or its end would lie above 0.
  EXPECT_GE(std::stoi(place[1]), MeasureChartText(chart.input.ValueFont, u"400.00pieces").width);
}

TEST(Chart, SomeTypesCannotShareAChart) {
  const std::pair<std::vector<int>, std::optional<TextId>> cases[] = {
      {{1, 3, 4, 7}, {}},
      {{2, 2}, {}},
      {{11, 12}, {}},
      {{5, 9}, {}},
      {{1, 2}, TextId::PieChartStandsAlone},
      {{2, 10}, TextId::PieChartStandsAlone},
      {{10, 1}, TextId::PieChartStandsAlone},
      {{1, 5}, TextId::ScatterChartStandsAlone},
      {{1, 11}, TextId::HorizontalChartStandsAlone}};
  for (const auto& [types, message] : cases) {
    Chart chart(types, {{1}, {2}});
    chart.Draw();
    EXPECT_EQ(FindTypeConflict(chart.input.Series), message);
    if (message) {
      EXPECT_EQ(chart.Texts(), ToUtf8(GetLangString(*message)));
    }
  }
}

TEST(Chart, ColorsComeFromTheSeriesOrThePalette) {
  Chart chart({1}, {{1, 1}});
  chart.input.Series[0].FillColorAuto = 0;
  chart.input.Series[0].FillColor = 0x123456;
  EXPECT_EQ(CChartBaseImpl(chart.input, chart.data).GetSeriesColor(20), 0x8D12C4u);
  // A single series is colored by the index asked for, and the list comes before the series' own
  // color: index 1 gives the second entry. With SingleSeriesColored off, the own color wins over
  // the list.
  chart.input.FillColors = {1, 2};
  EXPECT_EQ(CChartBaseImpl(chart.input, chart.data).GetSeriesColor(1), 2u);
  chart.input.SingleSeriesColored = 0;
  EXPECT_EQ(CChartBaseImpl(chart.input, chart.data).GetSeriesColor(0), 0x123456u);
}

TEST(Chart, LabelsShowVariablesAndExpressions) {
  const struct {
    std::u16string text;
    std::string ofValues, ofPoints;
  } cases[] = {
      {u"[#ChartVar(YVal)#]", "30.0", "2.5"},
      {u"[#chartvar(xval)#]|[#ChartVar(ZVal)#]", "May|", "7|1.0"},
      {u"[#ChartVar(SeriesLabel)#]: [#ChartVar(GroupLabel)#]", "Tea: May", "Tea: "},
      {u"[#ChartVar(YVal100ByGroup)#] [#ChartVar(YVal100BySeries)#]", "75.00% 60.00%", " 25.00%"},
      {u"[#ChartVar(YValTotalByGroup)#] [#ChartVar(YValTotalBySeries)#]", "40.0 50.0", " 4.0"},
      {u"[#ChartVar(YVal)*2:0.00#]", "60.00", "5.00"},
      {u"[#-ChartVar(YVal):0.0;rgb(255,0,0)(0.0)#]!", "(30.0)!", "(2.5)!"},
      {u"[#ChartVar(Foo)#] [#Rate#] [#] [#", "[#ChartVar(Foo)#] [#Rate#] [#] [#",
       "[#ChartVar(Foo)#] [#Rate#] [#] [#"},
  };
  // The item asked for is series 0, group 1. Its value 30 is 75% of the group's 40 and 60% of the
  // series' 50. As a bubble the same item is the second point, whose share comes from the third
  // number: 1 of 3 and 1 is 25%, and the group's share stays empty.
  for (const auto& [text, ofValues, ofPoints] : cases) {
    Chart chart({1}, {{20, 30}, {5, 10}});
    chart.data.Groups.Labels[1] = u"May";
    chart.data.Points[0] = {{1, 1, 3}, {7, 2.5, 1}};
    CChartSeriesImpl& series = chart.input.Series[0];
    series.SeriesName = u"Tea";
    series.ValueFormat = u"0.0";
    series.LabelText = text;
    EXPECT_EQ(ToUtf8(CChartBaseImpl(chart.input, chart.data).GetDataLabelText(0, 1)), ofValues);
    series.ChartType = zrctBubble;
    EXPECT_EQ(ToUtf8(CChartBaseImpl(chart.input, chart.data).GetDataLabelText(0, 1)), ofPoints);
  }
}

TEST(Chart, ALegendTakesMoreColumnsOrIsCut) {
  Chart chart({zrctPieChart}, Values(12, {1}));
  for (int i = 0; i < 12; ++i) chart.data.Series.Labels[i] = std::u16string(1, u'a' + i);
  const Rect low{0, 0, 400, 90};
  chart.Draw(low);
  EXPECT_EQ(chart.Texts(), "a|b|c|d|e|f|g|h|i|j|k|l");
  const Rect last = chart.regions.Legend.at(11).rect;
  EXPECT_LE(last.bottom, low.bottom);
  EXPECT_EQ(chart.regions.HitTestLegend({last.left, last.top}), (ChartItem{11, -1}));

  chart.input.LegendColumnCount = 1;
  chart.input.LegendValueVisible = chart.input.LegendShowSum = 1;
  chart.Draw(low);
  // One column has room for four lines: two entries, the dots and the sum. The sum still counts
  // all twelve values of 1, cut or not.
  EXPECT_EQ(chart.Texts(), "a|1|b|1|... ...|合计|12");
  EXPECT_EQ(chart.regions.Legend.size(), 3u);

  chart.input.LegendAtBottom = 1;
  chart.input.LegendColumnCount = 3;
  chart.Draw(low);
  EXPECT_EQ(chart.Texts(), "a|1|b|1|c|1|d|1|... ...|合计|12");

  chart.input.LegendAtBottom = chart.input.LegendColumnCount = 0;
  for (auto& [index, label] : chart.data.Series.Labels) label = u"Product of some length";
  chart.Draw(low);
  EXPECT_EQ(chart.Texts(), "");
}

TEST(Chart, TheLegendOfALineHasItsNameOrItsValues) {
  Chart chart({zrctLineChart}, {{1, 2}});
  chart.data.Groups.Labels = {{0, u"May"}, {1, u"June"}};
  chart.Draw();
  EXPECT_TRUE(chart.regions.Legend.empty());
  chart.input.Series[0].SeriesName = u"Rain";
  chart.Draw();
  EXPECT_EQ(chart.regions.Legend.size(), 1u);
  EXPECT_THAT(chart.Texts(), testing::StartsWith("Rain|"));
  chart.input.LegendValueVisible = 1;
  chart.input.FillColors = {0x111111, 0x222222};
  chart.Draw();
  EXPECT_THAT(chart.Texts(), testing::StartsWith("May|1|June|2|"));
  // With values visible the legend lists the points, but they all belong to one line, so the
  // second color of the list must not be used.
  EXPECT_THAT(chart.calls, Not(HasSubstr("222222")));
}

// Whatever the numbers, the calls are few, their coordinates small, and each push has its pop.
TEST(Chart, OddNumbersDrawSomethingSensibleOrNothing) {
  const Values odd[] = {{},
                        {{7}},
                        {{0, 0}, {0, 0}},
                        {{-1, -2}, {1, -3}},
                        {{1e300, -1e300}, {1e300, 1e308}},
                        {{1e-320, 5e-324}},
                        {{1e15, 1e15 + 1}},
                        {{kInfinite, NAN}, {-kInfinite, 1}}};
  const auto count = [](const std::string& calls, const std::string& word) {
    int found = 0;
    for (auto at = calls.find(word); at != calls.npos; at = calls.find(word, at + 1)) ++found;
    return found;
  };
  for (int type = 0; type <= 14; ++type) {
    for (const Values& values : odd) {
      for (int variant = 0; variant < 4; ++variant) {
        Chart chart({type}, values);
        for (const auto& [place, value] : chart.data.Values) {
          chart.data.Points[place.first].push_back({*value, *value, *value});
        }
        chart.input.Chart3D = chart.input.LegendAtBottom = variant % 2;
        chart.input.Series[0].LabelText = u"[#ChartVar(YVal100ByGroup)#]";
        if (variant >= 2 && !values.empty()) {
          for (CChartAxisImpl* axis : {&chart.input.XAxis, &chart.input.YAxis}) {
            // Variants 2 and 3 fix the axes to the first and last number of the first series, even
            // where the minimum is above the maximum, as with 1e300 and -1e300, or where one is no
            // number.
            axis->Min = values[0].front();
            axis->Max = axis->TextAngle = chart.input.BubbleScalePerCm = values[0].back();
            axis->DateTimeAxis = variant % 2;
          }
        }
        chart.Draw();
        SCOPED_TRACE(testing::PrintToString(std::tuple(type, values, variant)));
        ASSERT_LT(count(chart.calls, "\n"), 500);
        ASSERT_THAT(chart.calls, Not(testing::ContainsRegex(" -?([0-9]{7,10}|nan|inf)[ \n]")));
        // The search minds the case, so SelectPen is not found within DeselectPen and the two
        // counts stay apart.
        ASSERT_EQ(count(chart.calls, "SelectPen"), count(chart.calls, "DeselectPen"));
      }
    }
  }
}

TEST(Chart, AbsurdCountsGiveAMessage) {
  Chart chart({1});
  // The product is 2.5 billion and passes the largest 32-bit int, so a limit that multiplied in
  // int would miss it. No values are stored; the counts alone must lead to the message.
  chart.data.Series.Count = chart.data.Groups.Count = 50'000;
  chart.Draw();
  EXPECT_EQ(chart.Texts(), ToUtf8(GetLangString(TextId::ChartTooFull)));
}

}  // namespace
