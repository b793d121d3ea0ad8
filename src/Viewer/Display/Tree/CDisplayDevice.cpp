#include "Viewer/Display/Tree/CDisplayDevice.h"

#include "Reuse/Draw/ColorContrast.h"

namespace ZRDisplay {

void CDisplayDevice::SelectTextColor(OLE_COLOR color) {
  using ZRReuse::ContrastOf;
  constexpr double kReadable = 3;
  if (color != 0 && Selected) {
    const double contrast = ContrastOf(color, Selected->Back);
    if (contrast < std::min(kReadable, ContrastOf(Selected->Fore, Selected->Back)))
      color = Selected->Fore;
  }
  CDCDevice::SelectTextColor(color);
}

}  // namespace ZRDisplay
