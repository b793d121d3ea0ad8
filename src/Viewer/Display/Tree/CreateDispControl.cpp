/*
 * Picks the display class for a template control by its run-time type and gives the caller
 * ownership of the new object. The checks run in order and the first match wins. A control that
 * matches none gets a plain CDispControl, and a line gets a variant that differs in its hit test.
 */
#include "Viewer/Display/Tree/CDispChart.h"
#include "Viewer/Display/Tree/CDispFreeGrid.h"
#include "Viewer/Display/Tree/CDispMemoBox.h"
#include "Viewer/Display/Tree/CDispRichTextBox.h"
#include "Viewer/Display/Tree/CDispSubReport.h"
#include "Viewer/Display/Tree/CDispTextBox.h"
#include "define/Control/CZRLine.h"

namespace ZRDisplay {

namespace {

class CDispLine final : public CDispControl {
 public:
  using CDispControl::CDispControl;
  bool HitTest(Point point) const override {
    // The cast is unchecked; it holds because CreateDispControl makes this class only for controls
    // of type zrctLine.
    return static_cast<const ZRDefine::CZRLine&>(*Definition).HitTest(Rectangle, point);
  }
};

}  // namespace

std::unique_ptr<CDispControl> CreateDispControl(CDispCellRoot& cell,
                                                ZRDefine::CZRControl& control) {
  // This check must stay ahead of the one for text boxes, or a memo box that is also a CZRTextBox
  // would end as a CDispTextBox.
  if (auto* const box = dynamic_cast<ZRDefine::CZRMemoBox*>(&control)) {
    return std::make_unique<CDispMemoBox>(cell, *box);
  }
  if (auto* const box = dynamic_cast<ZRDefine::CZRTextBox*>(&control)) {
    return std::make_unique<CDispTextBox>(cell, *box);
  }
  if (auto* const report = dynamic_cast<ZRDefine::CZRSubReport*>(&control)) {
    if (report->IsRecordBound()) return std::make_unique<CDispDisabledSubReport>(cell, *report);
    return std::make_unique<CDispSubReport>(cell, *report);
  }
  if (auto* const grid = dynamic_cast<ZRDefine::CZRFreeGrid*>(&control)) {
    return std::make_unique<CDispFreeGrid>(cell, *grid);
  }
  if (auto* const chart = dynamic_cast<ZRDefine::CZRChart*>(&control)) {
    return std::make_unique<CDispChart>(cell, *chart);
  }
  if (auto* const box = dynamic_cast<ZRDefine::CZRRichTextBox*>(&control)) {
    return std::make_unique<CDispRichTextBox>(cell, *box);
  }
  if (control.ControlType == zrctLine) return std::make_unique<CDispLine>(cell, control);
  return std::make_unique<CDispControl>(cell, control);
}

}  // namespace ZRDisplay
