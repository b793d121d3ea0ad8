// Writes a workbook as a file in the binary form (.xls).
#pragma once

#include "Export/Workbook/CXlsBook.h"
#include "Reuse/Files/CTaskMemBuffer.h"

namespace ZRExport {

// The book has at least one sheet, and each has at most 256 columns and 65,536 rows.
void WriteBinaryWorkbook(const CXlsBook& book, ZRReuse::CTaskMemBuffer& output);

}  // namespace ZRExport
