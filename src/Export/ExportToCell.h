// A report as a file of cells: a workbook, a text, a web page, an RTF document or CSV.
#pragma once

#include "Reuse/Files/CTaskMemBuffer.h"
#include "define/Export/ExportOptions.h"

namespace ZRDefine {
class CZRReport;
}

namespace ZRExport {

// Makes the report's data and lays it out anew; the pages that a view shows stay as they are.
// Answers false when the user has been told what failed. Other failures are thrown.
bool ExportToCell(ZRDefine::CZRReport& report, const ZRDefine::CZRE2CellOption& option,
                  ZRReuse::CTaskMemBuffer& output);

}  // namespace ZRExport
