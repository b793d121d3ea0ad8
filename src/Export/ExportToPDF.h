// Writes generated pages as a PDF document, by replaying them on the device of
// PDFHaruWrite/CHaruPDFWriter.h.
#pragma once

#include <string_view>

#include "Print/Pages/CPageSet.h"
#include "Reuse/Files/CTaskMemBuffer.h"
#include "define/Export/ExportOptions.h"

namespace ZRExport {

// The output gets the whole file, or stays as it was: what fails is thrown as CZRException. A
// null title is replaced by the engine's own.
void ExportToPDF(const ZRPrint::CPageSet& pages, std::u16string_view title,
                 const ZRDefine::CZRE2PDFOption& option, ZRReuse::CTaskMemBuffer& output);

}  // namespace ZRExport
