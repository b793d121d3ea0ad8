#include "Print/PageTree/CPrntCellRoot.h"

#include <algorithm>
#include <optional>

#include "Print/PageTree/CPrntSectionRoot.h"
#include "Print/PageTree/ControlShift.h"
#include "Reuse/Draw/RectPlacement.h"
#include "Reuse/Draw/Selections.h"
#include "define/Control/CZRControls.h"

namespace ZRPrint {

CPrntCellRoot::CPrntCellRoot(CPrntSectionRoot& section, ZRDefine::ControlOwner& definition,
                             Extent extent)
    : Section(section), Definition(&definition), CellExtent(extent) {}
CPrntCellRoot::~CPrntCellRoot() = default;

void CPrntCellRoot::CreateControls() {
  for (const auto& control : Definition->OwnedControls()) AddControl(*control);
  PrepareControls();
}

void CPrntCellRoot::AddControl(ZRDefine::CZRControl& control) {
  controls_.push_back(CPrntControl::Create(*this, control));
}

void CPrntCellRoot::PrepareControls() {
  if (FreeCell && !CanGrow && IsSingleFillControl()) CanGrow = controls_.front()->CanGrow;
  for (const auto& control : controls_) {
    control->Prepare();
    HasGrowableContent |= control->CanGrow || control->CanShrink;
    byTop_.push_back(control.get());
  }
}

void CPrntCellRoot::RemoveControls() {
  byTop_.clear();
  controls_.clear();
  HasGrowableContent = CanGrow = false;
}

bool CPrntCellRoot::SpansPages() const {
  return std::ranges::any_of(controls_, [](const auto& control) { return control->SpansPages(); });
}

bool CPrntCellRoot::IsSingleFillControl() const {
  return controls_.size() == 1 && controls_.front()->Definition->Dock == zrdsFill;
}

// --- layout ----------------------------------------------------------------------------------

void CPrntCellRoot::LayoutControls(const Rect& rect, std::int32_t widthChange,
                                   std::int32_t heightChange) {
  rect_ = rect;
  if (controls_.empty()) return;
  if (!FreeCell) {
    controls_.front()->Rectangle = rect;
    return;
  }
  Rect area = rect;  // what docked controls have left
  for (const auto& control : controls_) Place(*control, area, widthChange, heightChange);
}

void CPrntCellRoot::Place(CPrntControl& control, Rect& area, std::int32_t widthChange,
                          std::int32_t heightChange) const {
  const ZRDefine::CZRControl& definition = *control.Definition;
  Rect& rect = control.Rectangle;
  rect.left = rect_.left + control.DesignPlace.x;
  rect.top = rect_.top + control.DesignPlace.y + control.Shift;
  rect.right = rect.left + control.Width;
  rect.bottom = rect.top + control.Height;
  if (control.Alignment) {
    const auto [left, right] = control.Alignment->Place(Section, control.Width);
    rect.left = left;
    rect.right = right;
    widthChange = 0;
  } else {
    ZRReuse::DockRect(rect, definition.Dock, area);
  }
  if (definition.Dock != zrdsFill) {
    // What the control grew or moved by already is no longer a change to follow.
    const std::int32_t rest = heightChange - control.BottomDisplacement();
    ZRReuse::ApplyAnchors(rect, definition.Anchor, definition.Dock, widthChange,
                          control.CanGrow ? std::max(rest, 0) : rest);
    if (!control.Alignment) {
      ZRReuse::CenterRectIn(rect, definition.Center, definition.Dock, rect_);
    }
  }
}

bool CPrntCellRoot::NeedsClip() const {
  return std::ranges::any_of(controls_, [&](const auto& control) {
    const Rect& rect = control->Rectangle;
    return rect.left < rect_.left || rect.top < rect_.top || rect.right > rect_.right ||
           rect.bottom > rect_.bottom;
  });
}

// --- growth ----------------------------------------------------------------------------------

std::int32_t CPrntCellRoot::FitToContent(const Rect& rect, std::int32_t widthChange) {
  if (rect.Width() <= 0 || controls_.empty()) return 0;
  for (const auto& control : controls_) control->ResetSize();
  LayoutControls(rect, widthChange, 0);
  for (const auto& control : controls_) {
    control->BaseHeight = control->Height = control->Rectangle.Height();
  }
  std::ranges::sort(byTop_, {}, [](auto* control) { return control->Rectangle.top; });
  for (std::size_t i = 0; i < byTop_.size(); ++i) {
    if (i > 0) byTop_[i]->ApplyShift(ComputeShift(byTop_, i));
    byTop_[i]->GrowControl();
  }
  const CPrntControl& lowest = **std::ranges::max_element(
      byTop_, {}, [](auto* control) { return control->Rectangle.bottom; });
  const std::int32_t change = lowest.BottomDisplacement();
  return (change > 0 ? CanGrow : CanShrink) ? change : 0;
}

void CPrntCellRoot::DropKeyState(std::int32_t key) {
  for (const auto& control : controls_) control->DropKeyState(key);
}

// --- drawing ---------------------------------------------------------------------------------

OLE_COLOR CPrntCellRoot::GetBackColor() const { return Definition->OwnerBackColor(); }

void CPrntCellRoot::DrawCell() {
  if (rect_.IsEmpty()) return;
  if (CellExtent == Extent::WholeSection) return Draw();
  const ZRReuse::FontSelection font(Section.Run.Device, Definition->OwnerFont().UsingFont());
  std::optional<ZRReuse::ClipSelection> clip;
  if (FreeCell && NeedsClip()) clip.emplace(Section.Run.Device, rect_);
  Draw();
}

void CPrntCellRoot::DrawBackground() {
  if (Section.Run.Style == zrpgsOnlyContent) return;
  const Rect visible = rect_.IntersectedWith(Section.Run.VisibleBand());
  if (!visible.IsEmpty()) Section.Run.Device.FillBackground(rect_, GetBackColor());
}

void CPrntCellRoot::Draw() {
  DrawBackground();
  for (const auto& control : controls_) control->OutputControl();
}

LineCut CPrntCellRoot::TestLineCut(const Rect& line) const {
  const Rect& band = Section.Run.VisibleBand();
  const std::int32_t top = std::max(rect_.top, band.top);
  const std::int32_t bottom = std::min(rect_.bottom, band.bottom);
  if (line.bottom <= band.top || line.top >= band.bottom) return {LineCut::Hidden};
  const bool crossesTop = line.top < top;
  const bool crossesBottom = line.bottom > bottom;
  if (crossesTop == crossesBottom || line.Height() > rect_.Height() / 2) return {};

  // The side on which the middle lies has the line, unless it has no room for it.
  const std::int32_t middle = (line.top + line.bottom) / 2;
  const bool isRather = crossesBottom ? middle >= bottom : middle < top;
  const std::int32_t roomThere =
      crossesBottom ? rect_.bottom - bottom + top - band.top : band.top - rect_.top;
  if ((isRather && roomThere >= line.Height()) || bottom - top < line.Height()) {
    return {LineCut::Hidden};
  }
  return {LineCut::Shifted, crossesBottom ? bottom - line.bottom : top - line.top};
}

}  // namespace ZRPrint
