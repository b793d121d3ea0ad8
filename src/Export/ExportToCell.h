// Writes a report as a file of cells: a workbook, a text, a web page, an RTF document or CSV.
//
// 1. The report is laid out anew, on a Cells/CzrCellDevice.h. The page tree tells that device where
//    each band stands and which control is drawing (Print/Recorders/CellRecorder.h), so a text
//    takes the place of its whole control. Other controls become pictures.
// 2. The device keeps a record for each of them. Records are values with the number of a style, so
//    they outlast the page tree and the data.
// 3. Cells/CCellGrid.h merges the edges of the records into rows and columns and settles their
//    overlaps, in the same way for all formats.
// 4. Cells/CE2CellWriter.h walks that grid. A derived class writes CSV, text, HTML or RTF (Text/),
//    or fills a workbook (Workbook/CXlsBook.h).
#pragma once

#include "Export/Cells/CE2CellWriter.h"

namespace ZRExport {

// Writers need the width of a letter in the report's font, in pixels.
std::int32_t AverageCharWidthOf(const ZRDefine::CZRReport& report);

// Makes the report's data and lays it out anew; the pages that a view shows stay as they are.
// Answers false when the user has been told what failed. Other failures are thrown.
bool ExportToCell(ZRDefine::CZRReport& report, CE2CellWriter& writer,
                  ZRReuse::CTaskMemBuffer& output);

}  // namespace ZRExport
