/*
 * Implements a grid cell that switches between one text box filling it and a free set of controls.
 * The flag freeCell_ decides how the control list is read, so it changes only together with that
 * list, in SetFreeCell. CanGrow and CanShrink live in the filling control when it has such flags,
 * else in the cell, and must be carried over whenever the controls are replaced. FinalConstruct
 * adds the text box, so a plain cell has none before it has run.
 */
#include "define/Cell/CCellBase.h"

#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRRichTextBox.h"
#include "define/Control/CZRSubReport.h"
#include "enum_names.h"

namespace ZRDefine {

const PropertyTable<CCellBase>& CCellBase::Properties() {
  using Cell = CCellBase;
  // FreeCell stands before CanGrow, CanShrink and the controls, because changing it empties the
  // cell.
  static const PropertyTable<Cell> table{
      EnumProperty(u"Lock", &Cell::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &Cell::Tag),
      Property(u"BackColor", &Cell::BackColor, &Cell::UsualBackColor),
      NestedObject(u"Font", &Cell::Font),
      Property(u"FreeCell", GetSet(&Cell::FreeCell, &Cell::SetFreeCell), 0),
      When(&Cell::FreeCell, Property(u"CanGrow", GetSet(&Cell::CanGrow, &Cell::SetCanGrow), 0)),
      When(&Cell::FreeCell,
           Property(u"CanShrink", GetSet(&Cell::CanShrink, &Cell::SetCanShrink), 0)),
      When(&Cell::FreeCell, ControlItems(&Cell::Controls)),
      Include(CZRTextBox::CellProperties(), &Cell::TextBox),
  };
  return table;
}

const PropertyTable<CCellBase>& CCellBase::MemoProperties() {
  static const PropertyTable<CZRMemoBox> box{TextProperty(u"Text", &CZRMemoBox::Text)};
  static const PropertyTable<CCellBase> table{
      Include(box, [](CCellBase& cell) { return dynamic_cast<CZRMemoBox*>(cell.TextBox()); }),
  };
  return table;
}

const PropertyTable<CCellBase>& CCellBase::BorderProperties() {
  using Cell = CCellBase;
  static const PropertyTable<Cell> table{
      Property(u"BorderCustom", GetSet(&Cell::BorderCustom, &Cell::SetBorderCustom), 0),
      When(&Cell::BorderCustom, NestedObject(u"Border", &Cell::Border)),
  };
  return table;
}

CCellBase::CCellBase(ZRControlType textBox, CZRFont& parentFont)
    : Font(CZRFont::Create(&parentFont)), Controls(CZRControls::Create(*this)), textBox_(textBox) {}

void CCellBase::FinalConstruct() { Controls->Add(textBox_)->Dock = zrdsFill; }

void CCellBase::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CCellBase*>(&object);
  if (!other) return;
  Tag = other->Tag;
  CellSettings::operator=(*other);
  Font->AssignProperties(*other->Font);
  // The kind of cell comes first, since changing it replaces the controls and with them the place
  // where the growth flags are kept.
  SetFreeCell(other->freeCell_);
  SetCanGrow(other->CanGrow());
  SetCanShrink(other->CanShrink());
  borderCustom_ = other->borderCustom_;
  // The old border goes first, so none of its settings remain when the other cell has no border
  // object. Border then makes a fresh one on demand.
  border_.reset();
  if (borderCustom_ && other->border_) Border()->AssignProperties(*other->border_);
  if (freeCell_) {
    Controls->AddCopies(*other->Controls);
  } else if (auto* const box = TextBox()) {
    box->Assign(other->TextBox());
  }
}

// --- what the cell holds ---------------------------------------------------------------------

void CCellBase::SetFreeCell(VARIANT_BOOL value) {
  // Compares truth values and not numbers, so 1 and -1 both count as true. Setting the same state
  // again thus keeps the controls.
  if (!freeCell_ == !value) return;
  // The flags may live in a control that RemoveAll is about to take away, so they are read first.
  // The setters below then store them in the new text box or in the cell.
  const VARIANT_BOOL canGrow = CanGrow(), canShrink = CanShrink();
  freeCell_ = value;
  Controls->RemoveAll();
  if (!freeCell_) FinalConstruct();
  SetCanGrow(canGrow);
  SetCanShrink(canShrink);
}

CZRTextBox* CCellBase::TextBox() const {
  // Items count from 1. The cast also gives null when the list is empty or its first control is of
  // another kind.
  return freeCell_ ? nullptr : dynamic_cast<CZRTextBox*>(Controls->ItemAt(1));
}

platform::Text CCellBase::ShownText() const {
  if (const auto* const memo = dynamic_cast<CZRMemoBox*>(TextBox())) return memo->Text;
  auto* const box = dynamic_cast<CZRTextBox*>(Controls->ItemAt(1));
  return box ? box->DisplayText() : platform::Text();
}

CZRControl* CCellBase::FillingControl() const {
  auto* const control = Controls->ItemAt(1);
  // A plain cell answers its first control whatever its docking. In a free cell, a second control
  // or another docking makes the answer null.
  const bool fills = control && Controls->Count() == 1 && control->Dock == zrdsFill;
  return fills || !freeCell_ ? control : nullptr;
}

void CCellBase::SetBorderCustom(VARIANT_BOOL value) {
  // Turning the border off discards its settings, so turning it on again starts from a new border.
  if (borderCustom_ && !value) border_.reset();
  borderCustom_ = value;
}

CZRBorder* CCellBase::Border() {
  if (!border_) border_ = CZRBorder::Create(BorderKind::Cell);
  return border_.get();
}

// --- growing ---------------------------------------------------------------------------------

namespace {

// Refers to the fields of the control itself, so a value written here changes the control. It must
// not outlive that control.
struct Growth {
  VARIANT_BOOL& canGrow;
  VARIANT_BOOL& canShrink;
};

// The result is empty for a kind of control that always keeps its size.
std::optional<Growth> GrowthOf(CZRControl* control) {
  if (auto* const box = dynamic_cast<CZRTextBox*>(control)) {
    return Growth{box->CanGrow, box->CanShrink};
  }
  if (auto* const report = dynamic_cast<CZRSubReport*>(control)) {
    return Growth{report->CanGrow, report->CanShrink};
  }
  if (auto* const text = dynamic_cast<CZRRichTextBox*>(control)) {
    return Growth{text->CanGrow, text->CanShrink};
  }
  return std::nullopt;
}

}  // namespace

VARIANT_BOOL CCellBase::CanGrow() const {
  // Without a filling control the casts in GrowthOf get null and find nothing, which leads to the
  // cell's own flag.
  const auto growth = GrowthOf(FillingControl());
  return growth ? growth->canGrow : canGrow_;
}
VARIANT_BOOL CCellBase::CanShrink() const {
  const auto growth = GrowthOf(FillingControl());
  return growth ? growth->canShrink : canShrink_;
}

void CCellBase::SetCanGrow(VARIANT_BOOL value) {
  auto* const control = FillingControl();
  // There are three cases: without a filling control the cell keeps the value, a control with
  // growth flags takes it, and for any other control it is dropped and canGrow_ stays as it was.
  // SetCanShrink follows the same rule.
  if (!control) {
    canGrow_ = value;
  } else if (const auto growth = GrowthOf(control)) {
    growth->canGrow = value;
  }
}
void CCellBase::SetCanShrink(VARIANT_BOOL value) {
  auto* const control = FillingControl();
  if (!control) {
    canShrink_ = value;
  } else if (const auto growth = GrowthOf(control)) {
    growth->canShrink = value;
  }
}

}  // namespace ZRDefine
