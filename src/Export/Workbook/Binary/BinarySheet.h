// Writes the records of one sheet of a binary workbook.
#pragma once

#include "Export/Workbook/Binary/CBinaryDrawings.h"

namespace ZRExport {

// So many formats of built-in styles stand in the file before those of the book.
inline constexpr int kStyleFormats = 15;

void WriteBinarySheet(const CXlsBook& book, std::size_t index, const CBinaryDrawings& drawings,
                      CRecordStream& stream);

}  // namespace ZRExport
