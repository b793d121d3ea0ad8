// What the page tree does differently when it is laid out for a file of cells.
#pragma once

#include "Print/PrintEngine/CPageRun.h"
#include "Print/Recorders/CellRecorder.h"

namespace ZRPrint {

class CPrntCellRoot;
class CPrntControl;

// Tells which parts of the report the run lays out. A run for pages has all of them.
struct ReportParts {
  // These are the report headers and footers, and the floating controls.
  bool ReportSections = true;
  bool PageSections = true;
};
ReportParts GetExportPartMask(const CPageRun& run);

// Answers the colour behind what is drawn upon the control, unless one sees through it.
std::optional<OLE_COLOR> FillOf(const CPrntControl& control);

// Answers a place for the control that begins where a form before it ends. Columns of forms are
// rounded to pixels one by one, so the last ones may reach under what was designed to follow them,
// and would lose their cells to it.
Rect GetPlaceBehindForms(const CPrntControl& control);

// Tells whether the control takes the whole of a grid's cell.
bool FillsCell(const CPrntControl& control);

// Describes the control for the cell recorder. The memo is the number that the control keeps for
// the recorder.
ExportedControl DescribeControl(CPrntControl& control, std::int32_t& memo);

// Tells the recorder of a grid's cell, if its controls leave room within the grid's lines.
void ExportFreeCell(const CPrntCellRoot& cell);

// Makes the page at least as wide as the detail grid needs it, and endless if the export has no
// page breaks.
void MakeRoomForGrid(CPageRun& run, std::int32_t gridWidth);
// Tells whether a control of the cell would be cut on a page that ends there.
bool HasControlBeyond(const CPrntCellRoot& cell, std::int32_t right);

}  // namespace ZRPrint
