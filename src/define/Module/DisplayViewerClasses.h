// What the module calls of the display control, which stands above it in Viewer/Display.
#pragma once

#include "zregn6.h"

// These serve the class factories of the control and of its property page.
HRESULT CreateDisplayViewer(IUnknown* outer, const IID& id, void** result);
HRESULT CreateDisplayViewerProps(IUnknown* outer, const IID& id, void** result);
