// Reads and puts a property of an object by its name, just as a host would, so that a put notifies
// and reacts as always.
#pragma once

#include "platform/com/variant.h"

namespace ZRViewer {

HRESULT GetNamedProperty(IDispatch& object, const char16_t* name, platform::Variant& value);
HRESULT PutNamedProperty(IDispatch& object, const char16_t* name, const VARIANT& value);

}  // namespace ZRViewer
