// Sub-reports on screen.
#pragma once

#include "Viewer/Display/Tree/CDispControl.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"
#include "define/Control/CZRSubReport.h"

namespace ZRDisplay {

// A sub-report grows with its content, as it does on pages. A detail grid in it is at most as high
// as the window, and scrolls. So it does in a section that can't grow.
class CDispSubReport final : public CDispControl {
 public:
  CDispSubReport(CDispCellRoot& cell, ZRDefine::CZRSubReport& control);

  // Call this once the tree around the sub-report stands.
  void BuildNested();
  void OnPlaced() override;
  // The scroll bars of its grid are windows, which would show even where nothing draws the
  // sub-report.
  void Hide();

 protected:
  Size GetGrowSize() override;
  void Draw(const CellPaint& paint) override;

 private:
  Rect InsideOf(const Rect& place) const {
    return InsideBorder(place, Definition->Border->Values());
  }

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
