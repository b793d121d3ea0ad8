// What holds controls: a section, a cell, or the report itself for floating ones.
#pragma once

#include "define/Element/CZRObject.h"
#include "zregn6.h"

namespace ZRDefine {

class CZRFont;
class CZRReport;

enum class ControlOwnerKind { Section, ContentCell, TitleCell, GroupSection, OtherCell, Report };

class ControlOwner : public CZRObject {
 public:
  virtual ControlOwnerKind OwnerKind() const = 0;
  virtual CZRReport* OwnerReport() = 0;    // none once the report is gone
  virtual CZRFont& OwnerFont() const = 0;  // which the controls inherit
  virtual OLE_COLOR OwnerBackColor() const = 0;
};

}  // namespace ZRDefine
