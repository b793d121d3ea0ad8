/*
 * Shows a fixed text or, if Parameter names one of the report's parameters, the value of that. A
 * field captured while summaries are collected goes before the parameter itself.
 */
#include "define/Control/CZRStaticBox.h"

#include "define/Report/CZRReport.h"
#include "define/Summary/SummaryCollector.h"
#include "platform/text/stored_text.h"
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

void CZRStaticBox::Prepare(CZRReport& report) {
  parameterName_ = Parameter;
  parameter_ = report.ParameterByName(Parameter);
  // A field captured for an earlier parameter must not outlast it.
  capturedField_ = {};
}

void CZRStaticBox::CollectSummaries(SummaryCollector& collector) {
  // Prepare clears capturedField_, so it has to run before the field is set.
  PrepareIfChanged();
  if (parameter_) capturedField_ = collector.AddParameter(*parameter_);
}

std::u16string_view CZRStaticBox::GetValueText(platform::Text& buffer) {
  PrepareIfChanged();
  const auto* const parameter = parameter_.get();
  if (auto* const field = capturedField_.get()) {
    buffer = field->DisplayText();
  } else if (parameter) {
    buffer = parameter->DisplayText();
  } else {
    // This view points into Text, while the other ways out point into the caller's buffer, which
    // must outlive the view.
    return Text;
  }
  if (WantsDigits() && parameter && parameter->IsNumeric()) {
    buffer = platform::StoredNumber(buffer.str());
  }
  return buffer;
}

}  // namespace ZRDefine
