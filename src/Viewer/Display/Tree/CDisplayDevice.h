// Draws the display tree in its view, and keeps the texts of selected cells readable there.
#pragma once

#include <optional>

#include "Reuse/Draw/CDCDevice.h"

namespace ZRDisplay {

struct SelectionColors {
  OLE_COLOR Back, Fore;
};

class CDisplayDevice final : public ZRReuse::CDCDevice {
 public:
  using CDCDevice::CDCDevice;

  // While these are set, a text that hardly stands out from the first takes the second.
  std::optional<SelectionColors> Selected;

  void SelectTextColor(OLE_COLOR color) override;
};

}  // namespace ZRDisplay
