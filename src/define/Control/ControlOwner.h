// What holds controls: a section, a cell, or the report itself for floating ones.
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
  virtual CZRReport* OwnerReport() = 0;    // none once the report is gone
  virtual CZRFont& OwnerFont() const = 0;  // which the controls inherit
  virtual OLE_COLOR OwnerBackColor() const = 0;
  virtual CZRControls& OwnedControls() const = 0;
  // The control that a cell is part of; null for all that are no such cells.
  virtual const CZRControl* HoldingControl() const { return nullptr; }
  // A section of a group makes the group's values those of the detail grid's current record.
  virtual void MoveGroupToRecord() {}
};

}  // namespace ZRDefine
