/*
 * Resolves a name to its DISPID and invokes the get or put with it; a failed lookup is returned
 * without invoking.
 */
#include "Viewer/NamedProperties.h"

namespace ZRViewer {

HRESULT GetNamedProperty(IDispatch& object, const char16_t* name, platform::Variant& value) {
  DISPID id = 0;
  const HRESULT found = object.GetIDOfName(name, &id);
  // Emptied before the lookup is judged, so an unknown name leaves no old value behind.
  value = {};
  return FAILED(found) ? found : object.Invoke(id, DISPATCH_PROPERTYGET, {}, &value);
}

HRESULT PutNamedProperty(IDispatch& object, const char16_t* name, const VARIANT& value) {
  DISPID id = 0;
  const HRESULT found = object.GetIDOfName(name, &id);
  return FAILED(found) ? found : object.Invoke(id, DISPATCH_PROPERTYPUT, {&value, 1}, nullptr);
}

}  // namespace ZRViewer
