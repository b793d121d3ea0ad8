// The detail grid: the part of a report that stands for its records.
#pragma once

#include <memory>
#include <vector>

#include "define/Control/CZRControl.h"
#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class CZRDetailGrid : public CZRObject {
 public:
  using Interface = IZRDetailGrid;
  static platform::ComPtr<CZRDetailGrid> Create(CZRReport& report);

  ZRNewPageStyle NewPage = zrnpsNone;
  platform::ComPtr<CZRRecordset> Recordset;  // of the detail records
  std::int32_t CurrentRow = 0;               // of the row list, from 0

  virtual void ChangeUnit(ZRUnit from, ZRUnit to) = 0;
  // The controls of its groups, contents and titles, in this order.
  virtual CZRControl* FindControl(std::u16string_view name) = 0;
  virtual void ListControls(ControlList& list) = 0;
  virtual void MoveToRow(std::int32_t row) = 0;  // of the row list, from 0

  // One record for each instance of a group, by its position from 1 (GroupInstances.h); null
  // when there is no such group, and before the data is prepared.
  virtual CZRRecordset* InstancesOfGroup(std::int32_t /*group*/) const { return nullptr; }
  virtual std::int32_t GroupCount() const { return 0; }

  // For the recordset: the field lists by which the groups group, in the groups' order.
  virtual std::vector<platform::Text> GroupFields() const { return {}; }
  // None unless content rows grow to the next row.
  virtual std::unique_ptr<GrowBinding> BindGrowingRow() { return nullptr; }
};

}  // namespace ZRDefine
