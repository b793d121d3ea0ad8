// The text box that shows a fixed text, or the value of a parameter.
#pragma once

#include "define/Control/CZRTextBox.h"
#include "define/Element/GivenValue.h"

namespace ZRDefine {

class CZRField;
class CZRParameter;

struct StaticBoxSettings {
  GivenValue<platform::Text> Text;
  platform::Text Parameter;
};

class CZRStaticBox : public ControlKind<CZRStaticBox, CZRTextBox, StaticBoxSettings> {
 public:
  using Interface = IZRStaticBox;
  static platform::ComPtr<CZRStaticBox> Create(ControlOwner& owner);
  explicit CZRStaticBox(ControlOwner& owner) : ControlKind(zrctStaticBox, owner) {}

  void CollectSummaries(SummaryCollector& collector) override;

  static const PropertyTable<CZRStaticBox>& Properties();

 protected:
  void Prepare(CZRReport& report) override;
  bool HasChanged() const override { return Parameter != parameterName_; }
  std::u16string_view GetValueText(platform::Text& buffer) override;

 private:
  platform::Text parameterName_;
  platform::WeakPtr<CZRParameter> parameter_;
  // In a group's header or footer, this field keeps the value that the parameter had in each
  // instance.
  platform::WeakPtr<CZRField> capturedField_;
};

}  // namespace ZRDefine
