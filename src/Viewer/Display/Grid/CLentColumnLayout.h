// Lends the report the columns as the user sees them, until the end of the scope. Then it has its
// own order, widths and visibility again.
#pragma once

#include <vector>

#include "define/Column/CZRColumnTitleCells.h"

namespace ZRDisplay {

class CDispColumns;

class CLentColumnLayout {
 public:
  explicit CLentColumnLayout(CDispColumns& shown);
  CLentColumnLayout(const CLentColumnLayout&) = delete;
  CLentColumnLayout& operator=(const CLentColumnLayout&) = delete;
  ~CLentColumnLayout();

 private:
  struct Title {
    platform::ComPtr<ZRDefine::CZRColumnTitleCell> Cell;
    platform::ComPtr<ZRDefine::CZRColumnTitleCells> List;  // The title stood in this list.
    VARIANT_BOOL IsVisible;
    double Width;  // It is 0 for the title of a group.
  };
  std::vector<Title> own_;
};

}  // namespace ZRDisplay
