// What controls ask of whoever walks the records: summaries, and the values that parameters have
// in each instance of a group.
#pragma once

#include "define/Summary/CSummaryAccumulator.h"

namespace ZRDefine {

class CZRParameter;

// The place where a text finds what its summary has come to.
struct SummaryValue {
  // In a group, the field holds the result of each instance. Without it the other result serves.
  platform::ComPtr<CZRField> Field;
  std::shared_ptr<SummaryResult> Result = std::make_shared<SummaryResult>();

  const SummaryResult& Current() const { return Result->Update(), *Result; }
  double Number() const { return Field ? Field->AsFloat() : Current().Number; }
  bool IsNull() const { return Field ? Field->IsNull() : Current().IsBlank; }
};

class SummaryCollector {
 public:
  virtual SummaryValue AddSummary(const SummaryItem& item) = 0;
  // Answers the field that holds the value for each instance of a group. Outside groups there is
  // none.
  virtual CZRField* AddParameter(CZRParameter& parameter) = 0;

 protected:
  ~SummaryCollector() = default;
};

}  // namespace ZRDefine
