// The controls of a section, a cell or the report, in drawing order.
#pragma once

#include "Reuse/Model/Collection.h"
#include "define/Control/CZRControl.h"
#include "define/Template/PropertyRows.h"

namespace ZRDefine {

class CZRControls : public ZRReuse::Collection<CZRControl> {
 public:
  using Interface = IZRControls;
  static platform::ComPtr<CZRControls> Create(ControlOwner& owner);
  explicit CZRControls(ControlOwner& owner) : owner_(&owner) {}

  ControlOwner* Owner() const { return owner_.get(); }

  CZRControl* Add(ZRControlType type);
  void AddCopies(const CZRControls& others);
  // Replaces the control by one of another kind, which takes over the properties that both kinds
  // have.
  CZRControl& ChangeKind(CZRControl& control, ZRControlType type);
  // The position counts from 1, and is clamped to those that exist.
  void MoveControl(const CZRControl& control, std::int32_t position);

  void ChangeUnit(ZRUnit from, ZRUnit to);
  // These also look into the cells of free grids.
  CZRControl* FindControl(std::u16string_view name) const;
  void ListControls(ControlList& list) const;

  void SaveItems(CRPropertyEncoderBase& writer) const;
  bool LoadItems(CRPropertyDecoderBase& reader);

 private:
  platform::WeakPtr<ControlOwner> owner_;
};

// Makes the row for the controls in the property table of their owner.
template <class Access>
auto ControlItems(Access access) {
  return CustomItems(
      u"Control", [=](auto& owner) { return !std::invoke(access, owner)->empty(); },
      [=](CRPropertyEncoderBase& writer, auto& owner) {
        std::invoke(access, owner)->SaveItems(writer);
      },
      [=](CRPropertyDecoderBase& reader, auto& owner) {
        return std::invoke(access, owner)->LoadItems(reader);
      });
}

}  // namespace ZRDefine
