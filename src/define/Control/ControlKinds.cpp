#include <array>

#include "define/Control/CZRControl.h"

namespace ZRDefine {

ControlCreator& CreatorOfControl(ZRControlType type) {
  static std::array<ControlCreator, zrctFreeGrid + 1> creators{};
  // Unknown numbers mean a system variable box.
  return creators[type >= zrctStaticBox && type <= zrctFreeGrid ? type : zrctSystemVarBox];
}

}  // namespace ZRDefine
