// The cell devices of one export share a collection with its writer. It tells them what the file
// needs, and keeps the styles and pictures that their records name by number.
#pragma once

#include "Export/Cells/CCellPictures.h"
#include "Export/Cells/CellStyles.h"
#include "define/Report/CZRReport.h"

namespace ZRExport {

// A kind of file can hold these things beyond texts.
struct CellCapabilities {
  bool Numbers = false;
  bool Pictures = false;
  bool Overflow = false;  // The file marks the texts that are wider than their controls.
  bool Frames = false;    // The file has lines around single cells.
  bool Colors = true;     // Without them a negative number that is only red needs its sign.
  // A font may show signs in the places of letters. Files that don't keep it get the signs.
  bool SymbolFonts = false;
};

struct CellCollection {
  CellCapabilities Capabilities;
  ZRPrint::CellLayout Layout;
  Tolerances Tolerance;
  bool OnlyPureText = false;     // An empty cell stands in the place of each picture.
  bool OnlyGridColumns = false;  // Texts may be joined, and so need to be kept for numbers too.

  CellStyles Styles;
  CCellPictures Pictures;
  // These sub-reports follow on sheets of their own. Each stands here once.
  std::vector<platform::ComPtr<ZRDefine::CZRReport>> SheetReports;
};

}  // namespace ZRExport
