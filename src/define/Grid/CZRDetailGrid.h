// The detail grid: the part of a report that stands for its records.
#pragma once

#include "define/Control/CZRControl.h"

namespace ZRDefine {

class CZRDetailGrid : public CZRObject {
 public:
  using Interface = IZRDetailGrid;
  static platform::ComPtr<CZRDetailGrid> Create(CZRReport& report);

  ZRNewPageStyle NewPage = zrnpsNone;

  virtual void ChangeUnit(ZRUnit from, ZRUnit to) = 0;
  // The controls of its groups, contents and titles, in this order.
  virtual CZRControl* FindControl(std::u16string_view name) = 0;
  virtual void ListControls(ControlList& list) = 0;
  virtual void MoveToRow(std::int32_t row) = 0;  // of the row list, from 0
};

}  // namespace ZRDefine
