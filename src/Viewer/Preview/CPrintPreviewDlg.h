// The engine's own window around a print preview, which a report opens in PrintPreview.
#pragma once

#include "zregn6.h"

namespace ZRDefine {
class CZRReport;
}

namespace ZRPrint {

void ShowPreviewDialog(ZRDefine::CZRReport& report, ZRPrintGenerateStyle style, bool isModal,
                       bool isMaximized);

}  // namespace ZRPrint
