/*
 * Flattens controls by mutual recursion: a free grid gives way to the controls of its cells, at
 * any depth of nesting, and any other control yields a list of just itself.
 */
#include "define/CrossTab/ControlsWithin.h"

#include "define/FreeGrid/CZRFreeGrid.h"

namespace ZRDefine {

ControlList ControlsWithin(const CZRControls& controls) {
  ControlList list;
  for (const auto& control : controls) {
    std::ranges::copy(ControlsWithin(*control), std::back_inserter(list));
  }
  return list;
}

ControlList ControlsWithin(CZRControl& control) {
  const auto* const table = dynamic_cast<CZRFreeGrid*>(&control);
  if (!table) return {platform::ComPtr<CZRControl>(&control)};
  ControlList list;
  for (const auto* const cell : table->ListCells()) {
    std::ranges::copy(ControlsWithin(*cell->Controls), std::back_inserter(list));
  }
  return list;
}

}  // namespace ZRDefine
