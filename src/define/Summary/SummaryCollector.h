// What controls ask of whoever walks the records: summaries, and the values that parameters have
// in each instance of a group.
#pragma once

#include "define/Summary/CSummaryAccumulator.h"

namespace ZRDefine {

class CZRParameter;

class SummaryCollector {
 public:
  // Both answer the field that holds the value for each instance of a group. Outside groups there
  // is none: a summary stays where its item says.
  virtual CZRField* AddSummary(const SummaryItem& item) = 0;
  virtual CZRField* AddParameter(CZRParameter& parameter) = 0;

 protected:
  ~SummaryCollector() = default;
};

}  // namespace ZRDefine
