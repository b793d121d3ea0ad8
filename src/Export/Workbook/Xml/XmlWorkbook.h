// Writes a workbook as a file in the XML form (.xlsx).
#pragma once

#include "Export/Workbook/CXlsBook.h"
#include "Reuse/Files/CTaskMemBuffer.h"

namespace ZRExport {

// The book has at least one sheet.
void WriteXmlWorkbook(const CXlsBook& book, ZRReuse::CTaskMemBuffer& output);

}  // namespace ZRExport
