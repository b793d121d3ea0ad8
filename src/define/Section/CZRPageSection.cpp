/*
 * Gives page headers and footers their first colour and height, and saves and loads them through a
 * property table. Report headers and footers build on the same base and include its table in
 * theirs.
 */
#include "define/Section/CZRPageSection.h"

#include "define/Report/CZRReport.h"
#include "shells/IZRPageFooter.h"
#include "shells/IZRPageHeader.h"

namespace ZRDefine {

// The controls come after the common properties. A table that includes this one therefore has them
// before its own properties.
const PropertyTable<CZRPageSection>& CZRPageSection::Properties() {
  static const PropertyTable<CZRPageSection> table{
      Include(CZRSection::Properties()),
      ControlItems(&CZRPageSection::Controls),
  };
  return table;
}

platform::ComPtr<CZRPageHeader> CZRPageHeader::Create(CZRReport& report) {
  return platform::MakeObject<CZRPageHeader>(report);
}
platform::ComPtr<CZRPageFooter> CZRPageFooter::Create(CZRReport& report) {
  return platform::MakeObject<CZRPageFooter>(report);
}

CZRPageSection::CZRPageSection(ZRSectionType type, CZRReport& report)
    : CZRSection(type, report, *report.Font) {
  // Virtual calls in a constructor reach this class's versions at most, so an override in a
  // derived class would have no effect on these two values.
  BackColor = UsualBackColor();
  Height = UsualHeight();
}

OLE_COLOR CZRPageSection::UsualBackColor() const {
  const CZRReport* const report = Report();
  // The report is held weakly and may be gone, and white then takes its place.
  return report ? report->BackColor : ZRReuse::kWhite;
}

void CZRPageSection::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}
bool CZRPageSection::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

}  // namespace ZRDefine
