// The base of each kind of control: stores the kind's own properties, which stand in a plain
// struct, and its property table writes, reads and copies them.
#pragma once

#include "define/Control/CZRControl.h"
#include "define/Template/PropertyTable.h"

namespace ZRDefine {

template <class Kind, class Base, class Settings>
class ControlKind : public Base, public Settings {
 public:
  using Base::Base;

  void SaveProperties(CRPropertyEncoderBase& writer) override {
    this->PrepareToSave();
    Kind::Properties().Save(writer, static_cast<Kind&>(*this));
  }
  bool LoadProperties(CRPropertyDecoderBase& reader) override {
    return Kind::Properties().Load(reader, static_cast<Kind&>(*this));
  }

 protected:
  void AssignProperties(CZRObject& other) override {
    Base::AssignProperties(other);
    if (const auto* const same = dynamic_cast<Kind*>(&other)) Settings::operator=(*same);
  }
};

}  // namespace ZRDefine
