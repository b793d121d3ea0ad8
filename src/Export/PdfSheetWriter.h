// Writes the sheets of a print as a PDF document, with the fonts in it.
#pragma once

#include "Print/Sheets/SheetWriter.h"

namespace ZRExport {

std::unique_ptr<ZRPrint::SheetWriter> CreatePdfSheetWriter(std::u16string_view title);

}  // namespace ZRExport
