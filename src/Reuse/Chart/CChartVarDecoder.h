// The operand that stands for ChartVar(YVal), or another variable, in a chart's labels.
#pragma once

#include "Reuse/Chart/CChartData.h"
#include "Reuse/Chart/CChartTextBuilder.h"
#include "Reuse/Expression/CExpFunDecoder.h"

namespace ZRReuse {

class CChartVarDecoder final : public CExpFunDecoder {
 public:
  // The numbers are those of ChartLabelVarNames.
  enum class Variable {
    XVal = 1,
    YVal,
    ZVal,
    YVal100ByGroup,
    YVal100BySeries,
    YValTotalByGroup,
    YValTotalBySeries,
    SeriesLabel,
    GroupLabel,
  };

  // Answers null for another function or an unknown variable. The subject is read at each use.
  static std::unique_ptr<CChartVarDecoder> Create(std::u16string_view function,
                                                  std::u16string_view argument,
                                                  const ChartLabelSubject& subject);
  CChartVarDecoder(Variable variable, const ChartLabelSubject& subject)
      : variable_(variable), subject_(subject) {}

  double GetValue() override;
  std::u16string GetName() const override;
  std::u16string GetDisplayText() override;
  bool IsNull() override;  // What is computed of a null is one too.

 private:
  // In a chart without points, Y is the group's value.
  ChartPoint Point() const;

  const Variable variable_;
  const ChartLabelSubject& subject_;
};

}  // namespace ZRReuse
