// The property page of the display control.
#pragma once

#include "platform/com/abi.h"

HRESULT CreateDisplayViewerProps(IUnknown* outer, const IID& id, void** result);
