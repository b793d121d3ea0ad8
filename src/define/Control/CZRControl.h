// One visual element of a report: a text, a picture, a line, a chart.
#pragma once

#include <string_view>
#include <vector>

#include "define/Control/ControlOwner.h"

namespace ZRDefine {

class CZRControl;
using ControlList = std::vector<platform::ComPtr<CZRControl>>;

class CZRControl : public CZRObject {
 public:
  explicit CZRControl(ZRControlType type) : ControlType(type) {}

  const ZRControlType ControlType;
  platform::Text Name;
  double Left = 0, Top = 0, Width = 0, Height = 0;  // in the report's unit

  ControlOwner* Owner() const { return owner_.get(); }
  // Once, before anything else: a new control takes its size, colours and font from there.
  virtual void AttachTo(ControlOwner& owner) { owner_ = &owner; }

  virtual void ChangeUnit(ZRUnit from, ZRUnit to);
  // This control or one inside it; null when none has the name.
  virtual CZRControl* FindControl(std::u16string_view name);
  // This control, then those inside it.
  virtual void ListControls(ControlList& list) { list.emplace_back(this); }

 private:
  platform::WeakPtr<ControlOwner> owner_;
};

// How each kind is made: null for those that are not there. Filled in ControlKinds.cpp.
using ControlCreator = platform::ComPtr<CZRControl> (*)();
ControlCreator& CreatorOfControl(ZRControlType type);

}  // namespace ZRDefine
