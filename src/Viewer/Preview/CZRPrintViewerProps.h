// The property page that a form designer shows for the print preview.
#pragma once

#include "platform/com/abi.h"

HRESULT CreatePrintViewerProps(IUnknown* outer, const IID& id, void** result);
