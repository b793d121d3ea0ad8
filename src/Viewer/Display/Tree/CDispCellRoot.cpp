/*
 * Builds the on-screen controls of a section or a cell from its definition, then measures, places
 * and draws them, and finds the one at a point. The same controls serve row after row, so they
 * must be placed for a row before they are drawn or searched for it. Measuring and placing first
 * follow what handlers have changed in the definitions, while drawing relies on what placing left
 * behind.
 */
#include "Viewer/Display/Tree/CDispCellRoot.h"

#include "Reuse/Draw/Selections.h"
#include "Viewer/Display/Tree/CDispTextBox.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

CDispCellRoot::CDispCellRoot(CDisplayHelper& helper, ZRDefine::CZRSection& section)
    : PlacedCell(section), Helper(helper) {
  CanGrow = section.CanGrow;
  CanShrink = section.CanShrink;
  AddControls();
}

CDispCellRoot::CDispCellRoot(CDisplayHelper& helper, ZRDefine::CCellBase& cell)
    : PlacedCell(cell), Helper(helper) {
  FreeCell = cell.FreeCell();
  CanGrow = cell.CanGrow();
  CanShrink = cell.CanShrink();
  AddControls();
}

void CDispCellRoot::AddControls() {
  for (const auto& control : Definition->OwnedControls()) {
    controls_.push_back(CreateDispControl(*this, *control));
  }
  // OnCellBuilt runs when all controls of the cell exist, so a control may look at its neighbours
  // there.
  for (const auto& control : controls_) control->OnCellBuilt();
  for (const auto& control : controls_) AddPlaced(*control);
  // As on pages, a cell grows with the one control that fills it.
  if (FreeCell && IsSingleFillControl()) CanGrow |= controls_.front()->CanGrow;
}

void CDispCellRoot::FollowHandlers() {
  if (Helper.HandlersFormat) FollowDefinitions(*Helper.Report);
}

std::int32_t CDispCellRoot::MeasureGrowth(const Rect& rect, std::int32_t widthChange) {
  FollowHandlers();
  // A cell without growable content answers 0, and its controls aren't fitted here.
  return HasGrowableContent ? FitToContent(rect, widthChange) : 0;
}

void CDispCellRoot::PlaceControls(const Rect& rect, std::int32_t widthChange,
                                  std::int32_t heightChange) {
  FollowHandlers();
  LayoutControls(rect, widthChange, heightChange);
  for (const auto& control : controls_) control->OnPlaced();
}

void CDispCellRoot::DrawContent(const CellPaint& paint, OLE_COLOR backColor) {
  if (GetRect().IsEmpty()) return;
  std::optional<ZRReuse::ClipSelection> clip;
  if (NeedsClip()) clip.emplace(paint.Device, GetRect());
  // A filled ground would hide the back picture.
  if (!Helper.BackPicture) {
    paint.Device.FillBackground(GetRect(), paint.Selection ? paint.Selection->Back : backColor);
  }
  const ZRReuse::FontSelection font(paint.Device, Definition->OwnerFont().UsingFont());
  for (const auto& control : controls_) control->DrawControl(paint);
}

CDispTextBox* CDispCellRoot::SingleTextBox() const {
  return controls_.size() == 1 ? dynamic_cast<CDispTextBox*>(controls_.front().get()) : nullptr;
}

CDispControl* CDispCellRoot::FindControl(const ZRDefine::CZRControl& definition) const {
  for (const auto& control : controls_) {
    if (control->Definition == &definition) return control.get();
  }
  return nullptr;
}

CDispControl* CDispCellRoot::ControlAtPoint(Point point) const {
  // Later controls are drawn over earlier ones, so the search starts from the end.
  const auto found = std::find_if(controls_.rbegin(), controls_.rend(),
                                  [=](const auto& control) { return control->HitTest(point); });
  return found == controls_.rend() ? nullptr : found->get();
}

CDispControl* CDispCellRoot::InnermostControlAt(Point point) const {
  CDispControl* const control = ControlAtPoint(point);
  const CDispCellRoot* const cell = control ? control->InnerCellAt(point) : nullptr;
  // Inside an inner cell its answer counts, even if that is null.
  return cell ? cell->InnermostControlAt(point) : control;
}

CDispControl* CDispCellRoot::ControlAtPointDeep(Point point) const {
  CDispControl* const control = FreeCell ? ControlAtPoint(point) : nullptr;
  const CDispCellRoot* const cell = control ? control->InnerCellAt(point) : nullptr;
  CDispControl* const inner = cell ? cell->ControlAtPointDeep(point) : nullptr;
  // Unlike InnermostControlAt, this falls back on the outer control when the inner cell has none
  // at the point.
  return inner ? inner : control;
}

std::optional<ZRReuse::Cursor> CDispCellRoot::CursorAt(Point point) {
  CDispControl* const control = FreeCell ? ControlAtPoint(point) : nullptr;
  // A plain cell shows its own cursor, whatever control fills it.
  if (!control) return CursorOfHandle(OwnCursorHandle());
  CDispCellRoot* const cell = control->InnerCellAt(point);
  return cell ? cell->CursorAt(point) : control->CursorAt(point);
}

}  // namespace ZRDisplay
