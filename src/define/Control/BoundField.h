// The field that a control shows, with the name by which it was found. A handler may give the
// control another name at any time.
#pragma once

#include "define/Expression/ExpressionNames.h"
#include "define/Recordset/CZRField.h"

namespace ZRDefine {

class BoundField {
 public:
  void Bind(const ExpressionNames& report, const platform::Text& name) {
    name_ = name;
    field_ = report.FindRecordsetField(name);
  }
  bool HasName(const platform::Text& name) const { return name_ == name; }
  CZRField* get() const { return field_.get(); }  // It is null when there is no such field.

 private:
  platform::Text name_;
  platform::WeakPtr<CZRField> field_;
};

}  // namespace ZRDefine
