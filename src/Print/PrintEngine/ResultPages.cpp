#include "Print/PrintEngine/ResultPages.h"

#include "define/Report/CZRReport.h"

namespace ZRPrint {

ResultPages::ResultPages(ZRDefine::CZRReport& report, ZRPrintGenerateStyle style)
    : engine_(CPrintEngine::Of(report)) {
  if (!isNew_ || !report.GenerateData()) return;
  const struct Data {
    ZRDefine::CZRReport& report;
    ~Data() { report.DestroyData(); }
  } data{report};
  if (engine_.GenerateRecordedPages(style)) pages_ = engine_.GetResultPages();
}

}  // namespace ZRPrint
