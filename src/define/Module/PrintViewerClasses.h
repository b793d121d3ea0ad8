// What the module and the report call of the print preview, which stands above them in
// Viewer/Preview.
#pragma once

#include "zregn6.h"

namespace ZRDefine {
class CZRReport;
}

// These serve the class factories of the control and of its property page.
HRESULT CreatePrintViewer(IUnknown* outer, const IID& id, void** result);
HRESULT CreatePrintViewerProps(IUnknown* outer, const IID& id, void** result);

void ShowPreviewDialog(ZRDefine::CZRReport& report, ZRPrintGenerateStyle style, bool isModal,
                       bool isMaximized);
