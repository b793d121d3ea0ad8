// Names the files of an export, and writes them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Reuse/Files/CTaskMemBuffer.h"
#include "define/Export/ExportOptions.h"

namespace ZRDefine {

// Gives the option's file name what it lacks: the folder (that of the last export, or a private
// one for mail), the name, from the report's title, and the extension. Web addresses stay.
void ExportDefaultFileName(CZRExportOption& option, std::u16string_view title, bool forMail);

// Writes a file for each part of the output, and answers their names. When a local file fails, none
// is written. Failures are thrown as CZRException.
std::vector<std::u16string> WriteExportFiles(const CZRExportOption& option,
                                             const ZRReuse::CTaskMemBuffer& output);

}  // namespace ZRDefine
