// Chooses the writer for an export option and runs it.
#pragma once

#include "Reuse/Files/CTaskMemBuffer.h"
#include "define/Export/ExportOptions.h"

namespace ZRDefine {
class CZRReport;
}

namespace ZRExport {

// Makes the report's data and pages, and of them the files that the option describes. It answers
// false when the user has been told what failed, and throws other failures.
bool ExportRun(ZRDefine::CZRReport& report, const ZRDefine::CZRExportOption& option,
               ZRReuse::CTaskMemBuffer& output);

}  // namespace ZRExport
