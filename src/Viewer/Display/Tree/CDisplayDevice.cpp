/*
 * Adjusts text colours for selected cells on their way to the device context; colour 0 passes
 * unchanged.
 */
#include "Viewer/Display/Tree/CDisplayDevice.h"

#include "Reuse/Draw/ColorContrast.h"

namespace ZRDisplay {

void CDisplayDevice::SelectTextColor(OLE_COLOR color) {
  if (color != 0 && Selected) {
    color = ZRReuse::ReadableColor(color, Selected->Fore, Selected->Back);
  }
  CDCDevice::SelectTextColor(color);
}

}  // namespace ZRDisplay
