// A section or a cell on screen, with its controls. The detail grid has one of each kind, and puts
// it on row after row: its place and its controls' sizes are those of the row that it stood on
// last.
#pragma once

#include <memory>
#include <vector>

#include "Viewer/Display/Tree/CDispControl.h"
#include "define/Cell/CCellBase.h"
#include "define/Placement/PlacedCell.h"
#include "define/Section/CZRSection.h"

namespace ZRDisplay {

class CDispTextBox;

class CDispCellRoot : public ZRDefine::PlacedCell {
 public:
  CDispCellRoot(CDisplayHelper& helper, ZRDefine::CZRSection& section);
  CDispCellRoot(CDisplayHelper& helper, ZRDefine::CCellBase& cell);

  CDisplayHelper& Helper;

  // Tells how much higher than the rectangle, or lower, the cell must be for the current record.
  // The controls keep the sizes that they get here.
  std::int32_t MeasureGrowth(const Rect& rect, std::int32_t widthChange);
  void PlaceControls(const Rect& rect, std::int32_t widthChange, std::int32_t heightChange);
  // Where the paint has a selection, its colour takes the place of the one given.
  void DrawContent(const CellPaint& paint, OLE_COLOR backColor);
  void DrawContent(const CellPaint& paint) { DrawContent(paint, Definition->OwnerBackColor()); }

  const std::vector<std::unique_ptr<CDispControl>>& Controls() const { return controls_; }
  // Gives the cell's text box, or null unless that is its only control.
  CDispTextBox* SingleTextBox() const;
  CDispControl* FindControl(const ZRDefine::CZRControl& definition) const;

  // Gives the topmost control at the point.
  CDispControl* ControlAtPoint(Point point) const;
  // These two also look into free grids. The second does not count the box of a plain cell.
  CDispControl* InnermostControlAt(Point point) const;
  CDispControl* ControlAtPointDeep(Point point) const;
  std::optional<ZRReuse::Cursor> CursorAt(Point point);

 protected:
  virtual std::uint64_t OwnCursorHandle() { return 0; }

 private:
  void AddControls();
  void FollowHandlers();  // They may have moved controls for the present row.

  std::vector<std::unique_ptr<CDispControl>> controls_;
};

}  // namespace ZRDisplay
