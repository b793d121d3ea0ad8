// Where the report reaches the writers of its export files, which know the object model.
#pragma once

#include "Reuse/Files/CTaskMemBuffer.h"
#include "define/Export/ExportOptions.h"

namespace ZRDefine {

class CZRReport;

// Makes the report's data and pages, and of them the files that the option describes. False when
// the user has been told what failed; other failures are thrown.
bool ExportRun(CZRReport& report, const CZRExportOption& option, ZRReuse::CTaskMemBuffer& output);

}  // namespace ZRDefine
