/*
 * Owns the placed controls of one cell and passes the steps of its section on to them. Controls
 * are added first and prepared together afterwards, since a control that fills the cell alone can
 * decide whether the cell grows. DrawCell selects font and clipping where the section does not,
 * and Draw then fills the background and outputs the controls in their order, so that later ones
 * lie over earlier ones. GetLeastHeight and IsFrame serve the decisions at the end of a page.
 */
#include "Print/PageTree/CPrntCellRoot.h"

#include <algorithm>
#include <optional>

#include "Print/PageTree/CPrntSectionRoot.h"
#include "Print/PageTree/CellExport.h"
#include "Reuse/Draw/Selections.h"
#include "define/Control/CZRControls.h"

namespace ZRPrint {

CPrntCellRoot::CPrntCellRoot(CPrntSectionRoot& section, ZRDefine::ControlOwner& definition,
                             Extent extent)
    : PlacedCell(definition), Section(section), CellExtent(extent) {}
CPrntCellRoot::~CPrntCellRoot() = default;

void CPrntCellRoot::CreateControls() {
  for (const auto& control : Definition->OwnedControls()) AddControl(*control);
  PrepareControls();
}

// This neither prepares nor places the control, so PrepareControls must follow once all of them
// are added.
void CPrntCellRoot::AddControl(ZRDefine::CZRControl& control) {
  controls_.push_back(CPrntControl::Create(*this, control));
}

void CPrntCellRoot::PrepareControls() {
  const bool isFilled = controls_.size() == 1 && controls_.front()->Definition->Dock == zrdsFill;
  // The cell takes over CanGrow from its only control before Prepare is called, so that the
  // control finds the final value.
  if (FreeCell && !CanGrow && isFilled) CanGrow = controls_.front()->CanGrow;
  for (const auto& control : controls_) {
    control->Prepare();
    AddPlaced(*control);
  }
}

void CPrntCellRoot::RemoveControls() {
  // The base class must let go of the controls before they are destroyed.
  RemovePlaced();
  controls_.clear();
}

bool CPrntCellRoot::SpansPages() const {
  return std::ranges::any_of(controls_, [](const auto& control) { return control->SpansPages(); });
}

void CPrntCellRoot::DropKeyState(std::int32_t key) {
  for (const auto& control : controls_) control->DropKeyState(key);
}

void CPrntCellRoot::DropTexts(std::int32_t key) {
  for (const auto& control : controls_)
    if (!control->HasNestedContent()) control->DropKeyState(key);
}

// Tells whether a control becomes lower with its cell.
static bool StretchesWithCell(const ZRDefine::CZRControl& control) {
  constexpr std::int32_t kBoth = zrasTop | zrasBottom;
  const ZRDockStyle dock = control.Dock;
  // Docking at the top or bottom keeps a control's height, and without docking it takes an anchor
  // at both edges to stretch.
  return dock == zrdsFill || dock == zrdsLeft || dock == zrdsRight ||
         (dock == zrdsNone && (control.Anchor & kBoth) == kBoth);
}

std::int32_t CPrntCellRoot::GetLeastHeight() const {
  std::int32_t least = 0;
  for (const auto& control : controls_) {
    if (!control->Definition->Visible) continue;
    const bool stretches = !FreeCell || StretchesWithCell(*control->Definition);
    const Rect& place = control->Rectangle;
    // The highest demand wins. In a cell of 100, a stretching control of 90 that needs 30 asks for
    // 10 + 30 = 40, and a fixed one of 50 that begins 20 below the top asks for 20 + 50 = 70, so
    // the answer is 70. Without visible controls it is 0.
    const std::int32_t beside =
        stretches ? GetRect().Height() - place.Height() : place.top - GetRect().top;
    least = std::max(least, beside + control->GetLeastHeight(stretches));
  }
  return least;
}

// --- drawing ---------------------------------------------------------------------------------

OLE_COLOR CPrntCellRoot::GetBackColor() const { return Definition->OwnerBackColor(); }

GridPens CPrntCellRoot::GetGridPens() const { return Section.GetGridPens(); }

void CPrntCellRoot::DrawCell() {
  if (GetRect().IsEmpty()) return;
  if (CellExtent == Extent::WholeSection) return Draw();
  const ZRReuse::FontSelection font(Section.Run.Device, Definition->OwnerFont().UsingFont());
  // The selection stands outside the condition because it must last until Draw has returned.
  std::optional<ZRReuse::ClipSelection> clip;
  if (FreeCell && NeedsClip()) clip.emplace(Section.Run.Device, GetRect());
  Draw();
}

void CPrntCellRoot::DrawBackground() {
  if (Section.Run.Style == zrpgsOnlyContent) return;
  const Rect visible = GetRect().IntersectedWith(Section.Run.VisibleBand());
  // The visible band only decides whether to fill. The device gets the whole rectangle.
  if (!visible.IsEmpty()) Section.Run.Device.FillBackground(GetRect(), GetBackColor());
}

void CPrntCellRoot::Draw() {
  DrawBackground();
  for (const auto& control : controls_) {
    control->OutputControl();
    // A control is added after its output, so it does not count as lying below itself.
    if (Section.Run.Cells && FillOf(*control)) drawnFills_.push_back(control.get());
  }
  // These are plain pointers to controls that RemoveControls destroys, so they are kept no longer
  // than the drawing.
  drawnFills_.clear();
}

// --- the end of a page -----------------------------------------------------------------------

bool CPrntCellRoot::IsFrame(const CPrntControl& control, std::int32_t above) const {
  constexpr std::int32_t kSloppiness = 3;
  const Rect& frame = control.Rectangle;
  return std::ranges::any_of(controls_, [&](const auto& other) {
    const Rect& inside = other->Rectangle;
    // Without this test, two controls at the same place would be frames of each other. One larger
    // dimension is enough.
    const bool isLarger = frame.Width() > inside.Width() || frame.Height() > inside.Height();
    return other.get() != &control && inside.top < above && isLarger && other->IsPrinted() &&
           inside.left >= frame.left - kSloppiness && inside.right <= frame.right + kSloppiness &&
           inside.top >= frame.top - kSloppiness && inside.bottom <= frame.bottom + kSloppiness &&
           other->HasOwnContent();
  });
}

}  // namespace ZRPrint
