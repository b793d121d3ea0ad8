// A chart on pages records no regions for the mouse, and gives its records back when the run ends.
#pragma once

#include "Print/PageTree/CPrntControl.h"

namespace ZRPrint {

class CPrntChart final : public CPrntControl {
 public:
  using CPrntControl::CPrntControl;
  ~CPrntChart() override;

 protected:
  void Draw() override;
  void DrawForExport(CDrawDevice& device) override;
};

}  // namespace ZRPrint
