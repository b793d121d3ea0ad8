#include "define/Grid/CZRDetailGrid.h"

namespace ZRDefine {

platform::ComPtr<CZRDetailGrid> CZRDetailGrid::Create(CZRReport&) {
  throw platform::HResultError{E_NOTIMPL};
}

}  // namespace ZRDefine
