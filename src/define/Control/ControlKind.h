// Each kind of control consists of a plain struct of its own stored properties, a class over
// ControlKind, a property table, and a line in CreateControl.cpp:
//
//   class CZRFieldBox : public ControlKind<CZRFieldBox, CZRTextBox, FieldBoxSettings> {
//     static const PropertyTable<CZRFieldBox>& Properties();
//     void Prepare(CZRReport& report) override;
//     std::u16string_view GetValueText(platform::Text& buffer) override;
//   };
//
// The base is CZRControl or CZRTextBox. ControlKind saves and loads the control through the table,
// and copies the struct.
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
