// Writes generated pages as picture files.
#pragma once

#include "Print/Pages/CPageSet.h"
#include "Reuse/Files/CTaskMemBuffer.h"
#include "define/Export/ExportOptions.h"

namespace ZRExport {

// The output gets a file for each page, or one for all: a TIFF file, or one high picture. What
// fails is thrown as CZRException.
void ExportToImage(const ZRPrint::CPageSet& pages, const ZRDefine::CZRE2IMGOption& option,
                   ZRReuse::CTaskMemBuffer& output);

}  // namespace ZRExport
