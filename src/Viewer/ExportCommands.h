// What the export and mail commands of both toolbars do.
#pragma once

#include "Viewer/CToolbarContent.h"

namespace ZRDefine {
class CZRReport;
}

namespace ZRViewer {

// The two commands for document files don't count: a document is not an export.
bool IsExportCommand(ToolCommand command);
// Asks the user for the options and exports the report. The file is then opened, or mailed instead
// when the command is one of the mail menu.
void RunExportCommand(ZRDefine::CZRReport& report, ToolCommand command);

}  // namespace ZRViewer
