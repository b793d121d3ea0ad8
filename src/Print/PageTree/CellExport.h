// What the page tree does differently when it is laid out for a file of cells.
#pragma once

#include "Print/PrintEngine/CPageRun.h"
#include "Print/Recorders/CellRecorder.h"

namespace ZRPrint {

class CPrntControl;

// Tells which parts of the report the run lays out. A run for pages has all of them.
struct ReportParts {
  bool ReportSections =
      true;  // These are the report headers and footers and the floating controls.
  bool PageSections = true;
};
ReportParts GetExportPartMask(const CPageRun& run);

// The memo is the control's own. The place is that of its rectangle, unless it fills a cell.
ExportedControl DescribeControl(CPrntControl& control, std::int32_t& memo);

// Makes the page as wide as the detail grid needs it, and endless if the export has no page breaks.
void FitPageToGrid(CPageRun& run, std::int32_t gridWidth);

}  // namespace ZRPrint
