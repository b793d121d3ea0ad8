// A fixed text, or the value of a parameter.
#pragma once

#include "define/Control/CZRTextBox.h"

namespace ZRDefine {

class CZRParameter;

struct StaticBoxSettings {
  platform::Text Text;
  platform::Text Parameter;
};

class CZRStaticBox : public ControlKind<CZRStaticBox, CZRTextBox, StaticBoxSettings> {
 public:
  using Interface = IZRStaticBox;
  static platform::ComPtr<CZRStaticBox> Create(ControlOwner& owner);
  explicit CZRStaticBox(ControlOwner& owner) : ControlKind(zrctStaticBox, owner) {}

  static const PropertyTable<CZRStaticBox>& Properties();

 protected:
  void Prepare(CZRReport& report) override;
  std::u16string_view GetValueText(platform::Text& buffer) override;

 private:
  platform::WeakPtr<CZRParameter> parameter_;
};

}  // namespace ZRDefine
