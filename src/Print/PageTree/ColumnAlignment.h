// Finds the columns of the detail grid that a control names in AlignColumn and AlignColumnEx, and
// tells where they stand in the present pass.
#pragma once

#include "Print/Grid/Columns/CPrntColumns.h"
#include "define/Placement/PlacedControl.h"

namespace ZRPrint {

class CPrntSectionRoot;

class ColumnAlignment {
 public:
  ColumnAlignment(const CPrntColumns& columns, const ZRDefine::CZRControl& control);

  // A control that names an unknown column stands beside the page, and keeps the given width there.
  ZRDefine::AlignedColumns Place(const CPrntSectionRoot& section, std::int32_t width) const;

 private:
  std::int32_t GetRightFrame(const CPrntSectionRoot& section) const;

  const CPrntColumns& columns_;
  const ZRDefine::CZRControl& control_;
  const CPrntColumn *first_ = nullptr, *last_ = nullptr;  // They are the same for one column.
  bool namesUnknownColumn_ = false;
};

}  // namespace ZRPrint
