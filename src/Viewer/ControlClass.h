// What a container can learn about a kind of control, and which properties it stores for it.
#pragma once

#include <span>

#include "platform/com/type_info.h"

namespace ZRViewer {

struct StoredProperty {
  // This is the name that the property has in the control's interface.
  const char16_t* Name;
  // The type is VT_I2, VT_I4, VT_UI4 or VT_BOOL.
  VARTYPE Type;
};

struct ControlClass {
  const CLSID& Id;
  const InterfaceInfo& Members;
  const InterfaceInfo& Events;
  const CLSID& PropertyPage;
  // A stream holds the properties in this order.
  std::span<const StoredProperty> StoredProperties;
};

}  // namespace ZRViewer
