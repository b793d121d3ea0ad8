/*
 * Holds what all kinds of controls share: the property table, the defaults of a new control, its
 * links to owner and report, the preparation before use, and the geometry of border and paddings.
 * Owner and report are looked up at each use and may be null, so the methods have an answer for
 * that case. A kind reaches its derived values through PrepareIfChanged, which calls the virtual
 * Prepare when they are out of date. Drawing goes from Draw to a handler or to the virtual
 * DrawContent, which gets the rectangle that Frame leaves.
 */
#include "define/Control/CZRControl.h"

#include <algorithm>
#include <limits>

#include "Reuse/Numbers/LengthUnit.h"
#include "define/Control/CZRControls.h"
#include "define/CrossTab/PlacedCollector.h"
#include "define/Grid/LateSummaries.h"
#include "define/Report/CZRReport.h"
#include "enum_names.h"
#include "platform/text/locale.h"

namespace ZRDefine {

namespace {

// This depends on the order of ZRControlType: every kind up to zrctMemoBox has text paddings,
// except the two named here. The answer serves both new controls and the property table, so a
// change here also changes what a template without paddings means.
bool HasTextPaddings(const CZRControl& control) {
  const auto type = control.ControlType;
  return type <= zrctMemoBox && type != zrctShapeBox && type != zrctPictureBox;
}
std::int32_t UsualPaddingLeft(const CZRControl& control) {
  return HasTextPaddings(control) ? 2 : 0;
}
std::int32_t UsualPadding(const CZRControl& control) { return HasTextPaddings(control) ? 1 : 0; }

// A new line has no size. The size of other new controls depends on the report's unit, so templates
// always hold it, unless docking or the columns and rows of a free grid decide it.
double UsualSize(const CZRControl& control) {
  // No real size equals infinity, so a size is never taken for the usual one and left out.
  return control.ControlType == zrctLine ? 0 : std::numeric_limits<double>::infinity();
}
// A control docked to the left or right keeps its own width, and one docked to the top or bottom
// its own height. With zrdsLeft, Width is stored and Height is not; with a style that neither
// function lists, both are left out.
bool StoresWidth(const CZRControl& control) {
  const auto dock = control.Dock;
  return control.ControlType != zrctFreeGrid &&
         (dock == zrdsNone || dock == zrdsLeft || dock == zrdsRight);
}
bool StoresHeight(const CZRControl& control) {
  const auto dock = control.Dock;
  return control.ControlType != zrctFreeGrid &&
         (dock == zrdsNone || dock == zrdsTop || dock == zrdsBottom);
}

// Shapes and lines write their border through BorderOfSides instead.
bool HasBorder(const CZRControl& control) {
  return control.ControlType != zrctShapeBox && control.ControlType != zrctLine;
}

}  // namespace

const PropertyTable<CZRControl>& CZRControl::Properties() {
  using Control = CZRControl;
  static const PropertyTable<Control> table{
      StringProperty(u"Name", &Control::Name),
      TextProperty(u"Tag", &Control::Tag),
      EnumProperty(u"Lock", &Control::Lock, ZRReuse::ZRLockTypeNames),
      Property(u"BackColor", &Control::BackColor, &Control::GetOwnerBackColor),
      EnumProperty(u"BackStyle", &Control::BackStyle, ZRReuse::ZRBackStyleNames),
      Property(u"ForeColor", &Control::ForeColor),
      FlagsProperty(u"Anchor", &Control::Anchor, ZRReuse::ZRAnchorStylesNames),
      EnumProperty(u"AlignColumnSide", &Control::AlignColumnSide, ZRReuse::ZRAlignColumnStyleNames),
      EnumProperty(u"Dock", &Control::Dock, ZRReuse::ZRDockStyleNames),
      EnumProperty(u"Center", &Control::Center, ZRReuse::ZRCenterStyleNames),
      EnumProperty(u"ShiftMode", &Control::ShiftMode, ZRReuse::ZRShiftModeNames),
      StringProperty(u"AlignColumn", &Control::AlignColumn),
      StringProperty(u"AlignColumnEx", &Control::AlignColumnEx),
      Property(u"Left", &Control::Left),
      Property(u"Top", &Control::Top),
      When(StoresWidth, Property(u"Width", &Control::Width, UsualSize)),
      When(StoresHeight, Property(u"Height", &Control::Height, UsualSize)),
      Property(u"PaddingLeft", &Control::PaddingLeft, UsualPaddingLeft),
      Property(u"PaddingRight", &Control::PaddingRight, UsualPadding),
      Property(u"PaddingTop", &Control::PaddingTop, UsualPadding),
      Property(u"PaddingBottom", &Control::PaddingBottom, UsualPadding),
      Property(u"Locked", &Control::Locked),
      Property(u"Visible", &Control::Visible),
      Property(u"CustomDraw", &Control::CustomDraw),
      TextProperty(u"CustomDrawScript", &Control::CustomDrawScript),
      EnumProperty(u"Cursor", &Control::Cursor, ZRReuse::ZRDisplayCursorNames),
      EnumProperty(u"PrintType", &Control::PrintType, ZRReuse::ZRPrintTypeNames),
      ReadOnly(
          FlagsProperty(u"BorderStyles", &Control::BorderStyles, ZRReuse::ZRBorderStylesNames, 0)),
      ReadOnly(Property(u"BorderColor", &Control::BorderColor, 0)),
      ReadOnly(Property(u"BorderWidth", &Control::BorderWidth, 0)),
      When(HasBorder, NestedObject(u"Border", &Control::Border)),
  };
  return table;
}

CZRControl::CZRControl(ZRControlType type, ControlOwner& owner)
    : ControlType(type),
      Border(CZRBorder::Create(BorderKind::Control)),
      Font(CZRFont::Create(&owner.OwnerFont())),
      owner_(&owner) {
  const auto* const report = owner.OwnerReport();
  // A control made without a report gets its size in centimetres.
  const ZRUnit unit = report ? report->Unit : zrmuCm;
  BackColor = owner.OwnerBackColor();
  if (type != zrctLine) {  // A line is a point until its ends are set.
    Width = ZRReuse::CmToUnit(2.4F, unit);
    Height = ZRReuse::CmToUnit(0.5, unit);
  }
  // ControlType is already set here, and the paddings depend on it: a text box gets 2 on the left
  // and 1 on the other sides, a picture box 0 everywhere.
  PaddingLeft = UsualPaddingLeft(*this);
  PaddingRight = PaddingTop = PaddingBottom = UsualPadding(*this);
}

void CZRControl::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CZRControl*>(&object);
  // An object that is no control leaves this one unchanged.
  if (!other) return;
  Tag = other->Tag;
  // This copies all plain settings, the name and the bounds included. The kind, the owner and the
  // state of preparation stay as they are. Border and Font are fixed pointers, so their contents
  // are copied one by one below.
  ControlSettings::operator=(*other);
  Border->AssignProperties(*other->Border);
  Font->AssignProperties(*other->Font);
  if (auto* const report = OwnerReport()) report->ExpectCoveredValues();
}

CZRReport* CZRControl::OwnerReport() const {
  auto* const owner = Parent();
  return owner ? owner->OwnerReport() : nullptr;
}

bool CZRControl::IsInDetailGrid() const {
  const auto* const owner = Parent();
  if (!owner) return false;
  // A control inside another one answers as its holder does, so the question climbs until an owner
  // has no holding control.
  if (const auto* const holder = owner->HoldingControl()) return holder->IsInDetailGrid();
  const auto kind = owner->OwnerKind();
  return kind == ControlOwnerKind::ContentCell || kind == ControlOwnerKind::TitleCell ||
         kind == ControlOwnerKind::GroupSection;
}

// This differs from IsInDetailGrid in the title cell, which belongs to the grid but isn't repeated
// for each record.
bool CZRControl::IsRecordBound() const {
  const auto* const owner = Parent();
  if (!owner) return false;
  if (const auto* const holder = owner->HoldingControl()) return holder->IsRecordBound();
  const auto kind = owner->OwnerKind();
  return kind == ControlOwnerKind::ContentCell || kind == ControlOwnerKind::GroupSection;
}

std::int32_t CZRControl::GetDetailRowNo() const {
  const auto* const report = IsRecordBound() ? OwnerReport() : nullptr;
  const auto* const grid = report ? report->RunningDetailGrid() : nullptr;
  // CurrentRow counts from 0, so row 0 gives 1, and 0 is left to mean that there is no row.
  return grid ? grid->CurrentRow + 1 : 0;
}

// The corners may come in any order: left 5, top 2, right 1 and bottom 4 give Left 1, Width 4, Top
// 2 and Height 2.
void CZRControl::SetBounds(double left, double top, double right, double bottom) {
  Left = std::min(left, right);
  Width = std::abs(right - left);
  Top = std::min(top, bottom);
  Height = std::abs(bottom - top);
}

void CZRControl::MoveTo(std::int32_t position) {
  if (const auto* const owner = Parent()) owner->OwnedControls().MoveControl(*this, position);
}

void CZRControl::ChangeUnit(ZRUnit from, ZRUnit to) {
  // The paddings are left out because they count pixels.
  for (double* length : {&Left, &Top, &Width, &Height}) {
    *length = ZRReuse::ConvertLengthUnit(*length, from, to);
  }
}

CZRControl* CZRControl::FindControl(std::u16string_view name) {
  // A control whose name is null is never found, not even by an empty name.
  return !Name.IsNull() && platform::SameName(Name, name) ? this : nullptr;
}

void CZRControl::ListControls(ControlList& list) { list.emplace_back(this); }

void CZRControl::PrepareIfChanged() {
  auto* const report = OwnerReport();
  // While evaluating_ is set, the caller is still using the prepared values, so they stay even if
  // they are out of date.
  if (!report || evaluating_) return;
  if (preparedGeneration_ == report->Run.generation && !HasChanged()) return;
  // The generation is noted before Prepare runs. If a handler begins another load meanwhile, the
  // numbers differ again and the next use prepares anew. It also ends nested calls, such as the
  // one that a barcode's CollectSummaries makes through ParsedText.
  preparedGeneration_ = report->Run.generation;
  // A handler may drop the last other reference to the control during Prepare, and the lines below
  // still use its members.
  const platform::ComPtr<CZRControl> kept(this);
  Prepare(*report);
  if (!Parent()) return;  // A handler has removed the control.
  LateCollector collector(*Parent());
  CollectSummariesOf(*this, collector);
}

// --- drawing ---------------------------------------------------------------------------------

void CZRControl::Draw(ZRReuse::CDrawDevice& device, const Rect& rect) {
  auto* const report = OwnerReport();
  // Without a report there is nobody to raise the event, so the usual content is painted even if
  // CustomDraw is set.
  if (CustomDraw && report) {
    report->RaiseControlCustomDraw(*this, device, rect);
  } else {
    DrawContent(device, GetContentRect(rect));
  }
}

HRESULT CZRControl::_Draw(std::uint64_t device, std::uint64_t rect) {
  if (!device || !rect) return E_POINTER;
  Draw(*reinterpret_cast<ZRReuse::CDrawDevice*>(device), *reinterpret_cast<const Rect*>(rect));
  return S_OK;
}

void CZRControl::DrawDefault() {
  auto* const report = OwnerReport();
  if (!report) return;
  auto& graphics = *report->Graphics();
  // The rectangle is the outer one, as in Draw, so border and paddings are taken off here too.
  DrawContent(graphics.Device(), GetContentRect(graphics.DrawRect()));
}

CZRControl::Rect CZRControl::Frame() const {
  const auto& border = Border->Values();
  const auto side = [](std::int64_t line, std::int64_t padding) {
    constexpr std::int64_t kWidest = 1
                                     << 20;  // This exceeds any page, yet its sums don't overflow.
    // The sum is made in 64 bits and clamped before it is narrowed, so an extreme padding can't
    // overflow. A line of 1 and a padding of 2 give 3.
    return static_cast<std::int32_t>(std::clamp(line + padding, -kWidest, kWidest));
  };
  return {side(ZRReuse::BorderLeftWidth(border), PaddingLeft),
          side(ZRReuse::BorderTopWidth(border), PaddingTop),
          side(ZRReuse::BorderRightWidth(border), PaddingRight),
          side(ZRReuse::BorderBottomWidth(border), PaddingBottom)};
}

CZRControl::Rect CZRControl::GetContentRect(const Rect& rect) const {
  // With a frame of 3 on the left and 2 on the right, a rectangle from 0 to 100 has its content
  // from 3 to 98. GetOuterRect is the exact reverse, so both must use the same Frame.
  const Rect frame = Frame();
  return {rect.left + frame.left, rect.top + frame.top, rect.right - frame.right,
          rect.bottom - frame.bottom};
}

CZRControl::Rect CZRControl::GetOuterRect(const Rect& content) const {
  const Rect frame = Frame();
  return {content.left - frame.left, content.top - frame.top, content.right + frame.right,
          content.bottom + frame.bottom};
}

std::int32_t CZRControl::OuterWidth(std::int32_t contentWidth) const {
  const Rect frame = Frame();
  return contentWidth + frame.left + frame.right;
}

std::int32_t CZRControl::OuterHeight(std::int32_t contentHeight) const {
  const Rect frame = Frame();
  return contentHeight + frame.top + frame.bottom;
}

std::int32_t CZRControl::InnerWidth(std::int32_t width) const {
  const Rect frame = Frame();
  // The result is negative when border and paddings need more than the width.
  return width - frame.left - frame.right;
}

OLE_COLOR CZRControl::GetOwnerBackColor() const {
  const auto* const owner = Parent();
  return owner ? owner->OwnerBackColor() : ZRReuse::kWhite;
}

}  // namespace ZRDefine
