// Ends what handlers have made of a report while its pages were made.
//
// A run reads some of the report before its first handler is called: which sections there are, how
// high they are, and in which formats sums are shown. So these return to what they were when the
// run began, or the next run would begin with what suited the last record. All else stays as
// handlers leave it, since hosts read results from the report's controls.
#pragma once

#include <deque>

#include "define/Recordset/FormatsAsFound.h"
#include "define/Report/CZRReport.h"
#include "define/Section/SectionAsFound.h"

namespace ZRPrint {

class ReportAsFound {
 public:
  explicit ReportAsFound(const ZRDefine::CZRReport& report);

 private:
  void Keep(const ZRDefine::CZRDetailGrid& grid);

  std::deque<ZRDefine::SectionAsFound> sections_;
  std::deque<ZRDefine::FormatsAsFound> formats_;
};

}  // namespace ZRPrint
