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
  // Puts a control of another kind in its place, with the properties that both kinds have.
  CZRControl& ChangeKind(CZRControl& control, ZRControlType type);
  void MoveControl(const CZRControl& control, std::int32_t position);  // clamped

  void ChangeUnit(ZRUnit from, ZRUnit to);
  CZRControl* FindControl(std::u16string_view name) const;  // inside controls too
  void ListControls(ControlList& list) const;

  void SaveItems(CRPropertyEncoderBase& writer) const;
  bool LoadItems(CRPropertyDecoderBase& reader);

 private:
  platform::WeakPtr<ControlOwner> owner_;
};

// The row of an owner's property table for its controls.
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
