// An owner holds controls. It is a section, a cell, or the report itself for floating controls.
#pragma once

#include "define/Element/CZRObject.h"
#include "zregn6.h"

namespace ZRDefine {

class CZRControl;
class CZRControls;
class CZRFont;
class CZRReport;

enum class ControlOwnerKind { Section, ContentCell, TitleCell, GroupSection, OtherCell, Report };

class ControlOwner : public CZRObject {
 public:
  virtual ControlOwnerKind OwnerKind() const = 0;
  virtual CZRReport* OwnerReport() = 0;    // It is null once the report is gone.
  virtual CZRFont& OwnerFont() const = 0;  // The controls inherit it.
  virtual OLE_COLOR OwnerBackColor() const = 0;
  virtual CZRControls& OwnedControls() const = 0;
  // A cell of a free grid answers that grid. All other owners answer null.
  virtual const CZRControl* HoldingControl() const { return nullptr; }
  // A section of a group makes the group's values those of the detail grid's current record.
  virtual void MoveGroupToRecord() {}
};

}  // namespace ZRDefine
