#include "define/Control/CZRStaticBox.h"

#include "define/Report/CZRReport.h"
#include "shells/IZRStaticBox.h"

namespace ZRDefine {

const PropertyTable<CZRStaticBox>& CZRStaticBox::Properties() {
  static const PropertyTable<CZRStaticBox> table{
      Include(CZRTextBox::Properties()),
      TextProperty(u"Text", &CZRStaticBox::Text),
      StringProperty(u"Parameter", &CZRStaticBox::Parameter),
  };
  return table;
}

platform::ComPtr<CZRStaticBox> CZRStaticBox::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRStaticBox>(owner);
}

void CZRStaticBox::Prepare(CZRReport& report) { parameter_ = report.ParameterByName(Parameter); }

std::u16string_view CZRStaticBox::GetValueText(platform::Text& buffer) {
  PrepareIfChanged();
  const auto* const parameter = parameter_.get();
  if (!parameter) return Text;
  buffer = parameter->DisplayText();
  return buffer;
}

}  // namespace ZRDefine
