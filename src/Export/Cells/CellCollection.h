// What the cell devices of one export share with its writer: what the file needs of them, and the
// styles and pictures that their records name by number.
#pragma once

#include "Export/Cells/CCellPictures.h"
#include "Export/Cells/CellStyles.h"
#include "define/Report/CZRReport.h"

namespace ZRExport {

// What a kind of file can hold beyond texts.
struct CellCapabilities {
  bool Numbers = false;
  bool Pictures = false;
  bool Overflow = false;  // It wants to know which texts are wider than their controls.
};

struct CellCollection {
  CellCapabilities Capabilities;
  ZRPrint::CellLayout Layout;
  Tolerances Tolerance;
  bool OnlyPureText = false;  // An empty cell stands in the place of each picture.

  CellStyles Styles;
  CCellPictures Pictures;
  // These sub-reports follow on sheets of their own. Each stands here once.
  std::vector<platform::ComPtr<ZRDefine::CZRReport>> SheetReports;
};

}  // namespace ZRExport
