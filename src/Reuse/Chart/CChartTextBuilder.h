// The text of a chart's labels or tooltips, such as
//
//   [#ChartVar(SeriesLabel)#]: [#ChartVar(YVal) * {Rate}:0.00#]
//
// An expression holds chart variables and parameters, and may be followed by a number format. One
// that cannot be read stays in the text as it is. Unlike in memo boxes, a colon within square
// brackets begins no format, and no format is a date's.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace ZRReuse {

class CChartBaseImpl;
class CChartTextExpression;

// The subject is what a label is about. The item is a group, or in a chart of points the index of
// one.
struct ChartLabelSubject {
  const CChartBaseImpl& chart;
  std::int32_t series = 0, item = 0;
};

class CChartTextBuilder {
 public:
  // The text and the chart must outlive the builder.
  CChartTextBuilder(std::u16string_view text, const CChartBaseImpl& chart);
  ~CChartTextBuilder();

  std::u16string BuildText(std::int32_t series, std::int32_t item);

 private:
  struct Piece {
    std::size_t start, end;  // They count in the text, and include the marks.
    std::unique_ptr<CChartTextExpression> expression;
  };

  const std::u16string_view text_;
  ChartLabelSubject subject_;  // The expressions read it.
  std::vector<Piece> pieces_;
};

}  // namespace ZRReuse
