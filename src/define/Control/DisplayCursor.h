// Controls and cells tell whoever shows windows by a handle which mouse pointer they want.
#pragma once

#include <cstdint>

#include "zregn6.h"

namespace ZRDefine {

// The engine has no windows, so a handle only names the pointer: 1 is the system's arrow, the
// others are the numbers of the engine's own pictures. 0 is none.
constexpr std::uint64_t LoadDisplayCursor(ZRDisplayCursor cursor) {
  switch (cursor) {
    case zrdcArrow: return 1;
    case zrdcMagnify: return 236;
    case zrdcFinger: return 237;
    case zrdcAffirm: return 238;
    case zrdcNegative: return 239;
    default: return 0;
  }
}

// An element keeps the first handle that it gave out.
class CursorHandleCache {
 public:
  std::uint64_t Get(ZRDisplayCursor cursor) {
    if (!handle_) handle_ = LoadDisplayCursor(cursor);
    return handle_;
  }

 private:
  std::uint64_t handle_ = 0;
};

}  // namespace ZRDefine
