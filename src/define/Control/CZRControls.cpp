/*
 * Creates, reorders, searches, saves and loads the controls of one owner. New controls come from
 * Add, which copying, changing a kind and loading also use, so each is made for this owner and
 * starts at the end of the drawing order. Searches and unit changes are passed to each control in
 * turn.
 */
#include "define/Control/CZRControls.h"

#include "enum_names.h"
#include "shells/IZRControls.h"

namespace ZRDefine {

platform::ComPtr<CZRControls> CZRControls::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRControls>(owner);
}

CZRControl* CZRControls::Add(ZRControlType type) {
  ControlOwner* const owner = Owner();
  // The collection may outlive its owner, and a control can't be made without one.
  if (!owner) throw platform::HResultError{E_UNEXPECTED};
  auto control = CreateControl(type, *owner);
  Append(control);
  return control.get();
}

void CZRControls::AddCopies(const CZRControls& others) {
  for (const auto& other : others) Add(other->ControlType)->Assign(other.get());
}

CZRControl& CZRControls::ChangeKind(CZRControl& control, ZRControlType type) {
  CZRControl& successor = *Add(type);
  successor.Assign(&control);
  // The successor starts at the end, so it is moved while the old control still marks the place.
  // In place 2 of 3, it goes from 4 to 2, and erasing the old control closes the gap behind it.
  MoveControl(successor, PositionOf(&control));
  Erase(&control);
  return successor;
}

void CZRControls::MoveControl(const CZRControl& control, std::int32_t position) {
  ChangeItemOrder(platform::Variant(PositionOf(&control)), position);
}

void CZRControls::ChangeUnit(ZRUnit from, ZRUnit to) {
  for (const auto& control : *this) control->ChangeUnit(from, to);
}

CZRControl* CZRControls::FindControl(std::u16string_view name) const {
  for (const auto& control : *this) {
    if (auto* const found = control->FindControl(name)) return found;
  }
  return nullptr;
}

void CZRControls::ListControls(ControlList& list) const {
  for (const auto& control : *this) control->ListControls(list);
}

void CZRControls::SaveItems(CRPropertyEncoderBase& writer) const {
  writer.BeginItems(u"Control");
  for (const auto& control : *this) {
    writer.BeginItem();
    writer.WriteEnum(u"Type", ZRReuse::ZRControlTypeNames, control->ControlType);
    control->SaveProperties(writer);
  }
  writer.EndItems();
}

// An item's first line says its type, whatever the line's name.
bool CZRControls::LoadItems(CRPropertyDecoderBase& reader) {
  while (reader.ReadNext() && reader.IsItem()) {
    if (!reader.ReadNext()) return false;
    const auto type = reader.GetEnum(ZRReuse::ZRControlTypeNames);
    if (!type) return false;
    // The type has to be read first, since it decides which kind reads the remaining properties.
    // When loading fails, the controls added so far stay in the collection.
    if (!Add(static_cast<ZRControlType>(*type))->LoadProperties(reader)) return false;
  }
  return reader.IsEnd();
}

}  // namespace ZRDefine
