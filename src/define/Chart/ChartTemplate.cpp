// A chart in templates. Its labels and its values are one text each:
//
//   GroupLabel   the labels in their order, with a carriage return between two
//   Value        the values series after series, with a comma between two; 0 is left empty
#include <algorithm>
#include <charconv>
#include <cmath>

#include "define/Chart/CZRChart.h"
#include "enum_names.h"
#include "platform/text/locale.h"

namespace ZRDefine {
namespace {

using Chart = CZRChart;
using platform::Text;
using ZRReuse::CChartData;
using ZRReuse::ChartDimension;
using ZRReuse::kMostChartValues;

// Calls the function with the number and the text of each piece that is not empty.
void ReadPieces(std::u16string_view text, char16_t separator, auto read) {
  // Stops at kMostChartValues pieces, so an overlong text cannot make the maps grow without end;
  // the rest of it is ignored.
  for (std::int32_t index = 0; !text.empty() && index < kMostChartValues; ++index) {
    // After the last separator find() answers npos, and the minimum turns that into the rest of
    // the text.
    const std::size_t length = std::min(text.find(separator), text.size());
    if (length > 0) read(index, text.substr(0, length));
    // Drops the piece with its separator. The last piece has none, so the step is held to what is
    // left.
    text.remove_prefix(std::min(length + 1, text.size()));
  }
}

// Makes such a text of pieces that come in their order. It stays empty when they all are.
class PieceWriter {
 public:
  // The count is taken as 64 bits and capped here, because a product of two counts can exceed 32
  // bits. The cap is the one that ReadPieces keeps, so no piece is written that could not be read
  // back.
  PieceWriter(std::int64_t count, char16_t separator)
      : count_(std::min<std::int64_t>(count, kMostChartValues)), separator_(separator) {}

  void Add(std::int64_t index, std::u16string_view piece) {
    // Skipped pieces leave last_ alone, so the next accepted piece makes up for their separators.
    if (index < 0 || index >= count_ || piece.empty()) return;
    // Writes one separator for each step from the last index to this one. From 1 to 4 that is
    // three, which leaves 2 and 3 empty. A smaller index than the last would turn into a huge
    // unsigned length.
    text_.append(index - std::exchange(last_, index), separator_).append(piece);
  }
  std::u16string Finish() {
    // Brings the text to count_ - 1 separators in all. When no piece was accepted it stays empty
    // instead of becoming a row of separators.
    return text_.empty() ? text_ : text_.append(count_ - 1 - last_, separator_);
  }

 private:
  const std::int64_t count_;
  const char16_t separator_;
  // Starting at 0 gives a first piece at index 2 two separators in front, and one at index 0 none.
  std::int64_t last_ = 0;
  std::u16string text_;
};

std::u16string TextOfLabels(const ChartDimension& items) {
  PieceWriter writer(items.Count, u'\r');
  // The label is a copy, so the changes below do not reach the chart.
  for (auto [index, label] : items.Labels) {
    for (std::size_t at = 0; (at = label.find(u'\r', at)) != label.npos;) {
      // The search goes on from the line feed just written, which cannot match again, so the loop
      // ends. Two characters are replaced for a carriage return with its line feed, and one for a
      // lone carriage return.
      label.replace(at, label.substr(at, 2) == u"\r\n" ? 2 : 1, u"\n");
    }
    writer.Add(index, label);
  }
  return writer.Finish();
}

std::u16string TextOfValues(Chart& chart) {
  const CChartData& data = chart.Data;
  const std::int64_t groups = data.Groups.Count;
  // groups has 64 bits, so this product and the index below are worked out without 32-bit
  // overflow.
  PieceWriter writer(data.Series.Count * groups, u',');
  for (const auto& [place, value] : data.Values) {
    const auto [series, group] = place;
    // Only the group needs a check here, as a wrong one would pass for a place in a neighbouring
    // series. A series out of range gives an index that Add refuses. Zeros and numbers that are
    // not finite stay empty places.
    if (group < 0 || group >= groups || value == 0 || !std::isfinite(value)) continue;
    char digits[32];
    // Writes the shortest digits that read back as the same double, with a point whatever the
    // locale, so the comma is free to separate. 32 characters hold any double in this form.
    char* const end = std::to_chars(digits, std::end(digits), value).ptr;
    writer.Add(series * groups + group, std::u16string(digits, end));
  }
  return writer.Finish();
}

void ReadValues(Chart& chart, const Text& text) {
  // The new text replaces all values: a place that is empty in it gets no entry, rather than
  // keeping an old number.
  chart.Data.Values.clear();
  const std::int32_t groups = chart.GroupCount();
  // Guards the division and remainder below. It also means that values loaded ahead of the group
  // count are lost.
  if (groups == 0) return;
  ReadPieces(text, u',', [&](std::int32_t index, std::u16string_view piece) {
    // Undoes the numbering of TextOfValues: with 3 groups, index 7 is series 2, group 1.
    chart.Data.Values[{index / groups, index % groups}] = platform::LeadingDouble(piece);
  });
}

// Records may have made more groups than a host can ask for, so templates may hold more too.
auto CountProperty(std::u16string_view name, ChartDimension CChartData::*items) {
  // A count from a template is brought into 0 to kMostChartValues, so a negative one becomes 0.
  // The last argument takes its value from a fresh CChartData and so follows that type's own
  // initial count.
  return Property(name,
                  GetSet([=](Chart& chart) { return (chart.Data.*items).Count; },
                         [=](Chart& chart, std::int32_t count) {
                           (chart.Data.*items).Count = std::clamp(count, 0, kMostChartValues);
                         }),
                  (CChartData().*items).Count);
}

auto LabelsProperty(std::u16string_view name, ChartDimension CChartData::*items) {
  return TextProperty(name, GetSet([=](Chart& chart) { return TextOfLabels(chart.Data.*items); },
                                   [=](Chart& chart, const Text& text) {
                                     auto& labels = (chart.Data.*items).Labels;
                                     // Clearing first lets an empty text remove all labels, and
                                     // lets an empty piece remove the one at its index.
                                     labels.clear();
                                     ReadPieces(text, u'\r', [&](std::int32_t index, auto label) {
                                       labels[index] = label;
                                     });
                                   }));
}

// --- the names of versions before 6, which are only read -------------------------------------

CZRChartSeries* FirstSeries(Chart& chart) { return chart.Series->ItemAt(1); }

// Their value was never looked at.
auto LabelSwitch(std::u16string_view name, const char16_t* label) {
  // Even a false value sets the label text. Both switches write the same member, so when a
  // template has both, the one read later wins. The pointer is kept in a static table and must
  // therefore point to a literal.
  return Property(name, OnRead<VARIANT_BOOL>([=](CZRChartSeries& series, VARIANT_BOOL) {
                    series.LabelText = label;
                  }));
}

const PropertyTable<CZRChartSeries>& EarlySeriesProperties() {
  using Series = CZRChartSeries;
  // ValueFormat and ZValueFormat share one member, so the later one read stays.
  static const PropertyTable<Series> table{
      EnumProperty(u"ChartType", &Series::ChartType, ZRReuse::ZRChartTypeNames),
      LabelSwitch(u"ValueVisible", u"[#ChartVar(YVal)#]"),
      LabelSwitch(u"ValueAsPercent", u"[#ChartVar(YVal100ByGroup)#]"),
      StringProperty(u"ValueFormat", &Series::ValueFormat),
      StringProperty(u"ZValueFormat", &Series::ValueFormat),
      Property(u"LineWeight", OnRead<std::int32_t>([](Series& series, std::int32_t width) {
                 series.BorderPen->Width = width;
               })),
      Property(u"PointWeight", &Series::MarkerSize),
  };
  return table;
}

// Spreads the flat names over the objects that hold these settings now: the first series, the two
// axes and the chart. FirstSeries needs a series to be there, which LoadProperties sees to.
const PropertyTable<Chart>& EarlyProperties() {
  using Axis = CZRChartAxis;
  static const PropertyTable<Axis> x{
      Property(u"XAxisVisible", &Axis::LineVisible),
      StringProperty(u"XAxisLabel", &Axis::Label),
      Property(u"XAxisMaximum", &Axis::Max),
      Property(u"XAxisMinimum", &Axis::Min),
      Property(u"XAxisSpace", &Axis::Space),
      StringProperty(u"XAxisTextFormat", &Axis::TextFormat),
      Property(u"XAxisTextAngle", OnRead<std::int32_t>([](Axis& axis, std::int32_t angle) {
                 axis.TextAngle = angle;
               })),
      Property(u"XAxisTextVisible", &Axis::TextVisible),
  };
  // There is no early name for the text angle here, so the Y axis keeps the angle it has.
  static const PropertyTable<Axis> y{
      Property(u"YAxisVisible", &Axis::LineVisible),
      StringProperty(u"YAxisLabel", &Axis::Label),
      Property(u"YAxisMaximum", &Axis::Max),
      Property(u"YAxisMinimum", &Axis::Min),
      Property(u"YAxisSpace", &Axis::Space),
      StringProperty(u"YAxisTextFormat", &Axis::TextFormat),
      Property(u"YAxisTextVisible", &Axis::TextVisible),
  };
  static const PropertyTable<Chart> table{
      Include(EarlySeriesProperties(), FirstSeries),
      Include(x, &Chart::XAxis),
      Include(y, &Chart::YAxis),
      Property(u"MarginGap", OnRead<std::int32_t>([](Chart& chart, std::int32_t gap) {
                 // One gap served all four sides.
                 chart.PaddingLeft = chart.PaddingRight = chart.PaddingTop = chart.PaddingBottom =
                     gap;
               })),
      Property(u"CoordLineVisible", OnRead<VARIANT_BOOL>([](Chart& chart, VARIANT_BOOL visible) {
                 // One switch, like the one colour below, goes to both axes, which now have
                 // settings of their own.
                 chart.XAxis->CoordLineVisible = chart.YAxis->CoordLineVisible = visible;
               })),
      Property(u"CoordLineColor", OnRead<OLE_COLOR>([](Chart& chart, OLE_COLOR color) {
                 chart.XAxis->CoordLinePen->Color = chart.YAxis->CoordLinePen->Color = color;
               })),
      Property(u"BarSingleSeriesColor", &Chart::SingleSeriesColored),
  };
  return table;
}

}  // namespace

const PropertyTable<CZRChart>& CZRChart::Properties() {
  // The counts stand before Value because ReadValues splits by the group count already loaded. The
  // early names come last and are wrapped as read-only, so that saving uses just the present
  // names.
  static const PropertyTable<Chart> table{
      Include(CZRControl::Properties()),
      Property(u"Chart3D", &Chart::Chart3D),
      StringProperty(u"Title", &Chart::Title),
      NestedObject(u"Font", &Chart::Font),
      NestedObject(u"TitleFont", &Chart::TitleFont),
      NestedObject(u"ValueFont", &Chart::ValueFont),
      Property(u"LegendVisible", &Chart::LegendVisible),
      Property(u"LegendValueVisible", &Chart::LegendValueVisible),
      Property(u"LegendShowSum", &Chart::LegendShowSum),
      StringProperty(u"LegendSumLabel", &Chart::LegendSumLabel),
      Property(u"LegendAtBottom", &Chart::LegendAtBottom),
      Property(u"LegendColumnCount", &Chart::LegendColumnCount),
      CountProperty(u"GroupCount", &CChartData::Groups),
      CountProperty(u"SeriesCount", &CChartData::Series),
      EnumProperty(u"SeriesCursor", &Chart::SeriesCursor, ZRReuse::ZRDisplayCursorNames),
      EnumProperty(u"LegendCursor", &Chart::LegendCursor, ZRReuse::ZRDisplayCursorNames),
      Property(u"BarWidthPercent", &Chart::BarWidthPercent),
      Property(u"NegativeAsZero", &Chart::NegativeAsZero),
      Property(u"SingleSeriesColored", &Chart::SingleSeriesColored),
      Property(u"BubbleScalePerCm", &Chart::BubbleScalePerCm),
      StringProperty(u"SeriesField", &Chart::SeriesField),
      StringProperty(u"GroupField", &Chart::GroupField),
      Property(u"SeriesAuto", &Chart::SeriesAuto),
      Property(u"GroupAuto", &Chart::GroupAuto),
      LabelsProperty(u"GroupLabel", &CChartData::Groups),
      LabelsProperty(u"SeriesLabel", &CChartData::Series),
      TextProperty(u"Value", GetSet(TextOfValues, ReadValues)),
      NestedObject(u"Recordset", &Chart::Recordset),
      NestedObject(u"XAxis", &Chart::XAxis),
      NestedObject(u"YAxis", &Chart::YAxis),
      NestedObject(u"Y2Axis", &Chart::Y2Axis),
      NestedItems(u"ChartSeries", &Chart::Series),
      ReadOnly(Include(EarlyProperties())),
  };
  return table;
}

bool CZRChart::LoadProperties(CRPropertyDecoderBase& reader) {
  // This has to come before the properties are read, since the early series names go to the series
  // at position 1.
  if (reader.Version < 6) Series->Add();  // those versions had one series, which they did not list
  const bool isLoaded = ControlKind::LoadProperties(reader);
  // Done after loading, whatever its result, so a width of 0 becomes 1 and one of 250 becomes 100.
  BarWidthPercent = std::clamp(BarWidthPercent, 1, 100);
  return isLoaded;
}

}  // namespace ZRDefine
