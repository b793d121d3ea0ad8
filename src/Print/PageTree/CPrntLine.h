// A line has no background and no border, and its rectangle may have no width or no height.
#pragma once

#include "Print/PageTree/CPrntControl.h"

namespace ZRPrint {

class CPrntLine final : public CPrntControl {
 public:
  using CPrntControl::CPrntControl;
  std::int32_t GetLeastHeight(bool) override { return 0; }

 protected:
  void OutputOnPage() override;
  ExportKind GetExportKind() const override { return ExportKind::Nothing; }
};

}  // namespace ZRPrint
