// Sub-reports on screen.
#pragma once

#include "Viewer/Display/Tree/CDispControl.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"
#include "define/Control/CZRSubReport.h"

namespace ZRDisplay {

// It keeps its designed size; a detail grid in it scrolls.
class CDispSubReport final : public CDispControl {
 public:
  CDispSubReport(CDispCellRoot& cell, ZRDefine::CZRSubReport& control);

  void BuildNested();  // Call this once the tree around it stands.
  void OnPlaced() override;
  void Hide();  // Its scroll bars are windows, which would show although nothing draws it.

 protected:
  void Draw(const CellPaint& paint) override;

 private:
  ZRDefine::CZRSubReport& control_;
  std::optional<CDisplayHelper> nested_;
};

// A sub-report in a row of the detail grid is not shown; a notice says so.
class CDispDisabledSubReport final : public CDispControl {
 public:
  using CDispControl::CDispControl;

 protected:
  void Draw(const CellPaint& paint) override;
};

}  // namespace ZRDisplay
