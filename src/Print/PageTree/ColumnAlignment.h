// Controls that stand with columns of the detail grid, whatever becomes of these on the page.
#pragma once

#include "Print/Grid/Columns/CPrntColumns.h"
#include "define/Control/CZRControl.h"

namespace ZRPrint {

class CPrntSectionRoot;

class ColumnAlignment {
 public:
  // The columns that the control names; both are the same when it names one.
  ColumnAlignment(const CPrntColumns& columns, const ZRDefine::CZRControl& control);

  // Left and right of the control, of that width where the columns do not decide it. One that names
  // a column that there is not stands beside the page.
  HorizontalSpan Place(const CPrntSectionRoot& section, std::int32_t width) const;

 private:
  HorizontalSpan GetColumnsSpan(const CPrntSectionRoot& section) const;

  const CPrntColumns& columns_;
  const ZRDefine::CZRControl& control_;
  const CPrntColumn *first_ = nullptr, *last_ = nullptr;
  bool isLost_ = false;
};

}  // namespace ZRPrint
