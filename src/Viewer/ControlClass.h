// What a container can learn about a kind of control, and which properties it stores for it.
#pragma once

#include <span>

#include "platform/com/type_info.h"

namespace ZRViewer {

struct StoredProperty {
  const char16_t* Name;  // as the control's interface has it
  VARTYPE Type;          // VT_I2, VT_I4, VT_UI4 or VT_BOOL
};

struct ControlClass {
  const CLSID& Id;
  const InterfaceInfo& Members;
  const InterfaceInfo& Events;
  const CLSID& PropertyPage;
  std::span<const StoredProperty> StoredProperties;  // in the order of the stream
};

}  // namespace ZRViewer
