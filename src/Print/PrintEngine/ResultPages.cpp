#include "Print/PrintEngine/ResultPages.h"

#include "Print/Pages/PageTexts.h"
#include "define/Report/CZRReport.h"

namespace ZRPrint {

ResultPages::ResultPages(ZRDefine::CZRReport& report, ZRPrintGenerateStyle style,
                         const CPageSet* preview)
    : engine_(CPrintEngine::Of(report)) {
  if (!isNew_) return;
  const auto data = report.GenerateData();
  if (!data) return;
  // The user may have filled in a text that was empty.
  if (engine_.GenerateRecordedPages(style, preview != nullptr)) pages_ = engine_.GetResultPages();
  if (pages_ && preview) CarryCorrections(*preview, *pages_);
}

}  // namespace ZRPrint
