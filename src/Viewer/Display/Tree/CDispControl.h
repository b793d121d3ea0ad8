// A control on screen. Its definition draws the content; kinds that need more than that, or that
// answer the mouse in a way of their own, derive from this class.
#pragma once

#include <memory>

#include "Reuse/Window/Input.h"
#include "Viewer/Display/Tree/CellPaint.h"
#include "define/Placement/PlacedControl.h"

namespace ZRDisplay {

class CDispCellRoot;
class CDispColumn;
class CDisplayHelper;

// Gives no cursor for the handle 0, which leaves the choice to what lies around the element.
std::optional<ZRReuse::Cursor> CursorOfHandle(std::uint64_t handle);

class CDispControl : public ZRDefine::PlacedControl {
 public:
  CDispControl(CDispCellRoot& cell, ZRDefine::CZRControl& control);

  CDispCellRoot& Cell;
  CDisplayHelper& Helper;

  // Tells whether the control stands with columns of the detail grid.
  bool IsAligned() const { return alignColumn_ != nullptr; }
  // Runs when all controls of the cell are there.
  virtual void OnCellBuilt() {}
  // Runs when the rectangle is final, so that what lies inside it can follow.
  virtual void OnPlaced() {}
  virtual void DrawControl(const CellPaint& paint);

  // The queries below see the current record.
  virtual bool HitTest(Point point) const { return Rectangle.Contains(point); }
  virtual CDispCellRoot* InnerCellAt(Point) const { return nullptr; }
  virtual std::optional<ZRReuse::Cursor> CursorAt(Point point);

  struct Tooltip {
    // The text is empty when there is nothing to show.
    std::u16string Text;
    Point At{};
    // A tooltip that follows the mouse stays the same one wherever it stands.
    bool FollowsMouse = false;
  };
  virtual Tooltip TooltipAt(Point) { return {}; }

 protected:
  bool IsShown() const;
  virtual void Draw(const CellPaint& paint) { Definition->Draw(paint.Device, Rectangle); }
  std::optional<ZRDefine::AlignedColumns> GetAlignedColumns() const override;

 private:
  // Tells whether the whole control lies on a figure, and not on the cell's colour.
  bool StandsOnFigure() const;

  // Both are null, or both are set; they are the same when the control names one column.
  const CDispColumn *alignColumn_ = nullptr, *alignColumnEx_ = nullptr;
};

std::unique_ptr<CDispControl> CreateDispControl(CDispCellRoot& cell, ZRDefine::CZRControl& control);

}  // namespace ZRDisplay
