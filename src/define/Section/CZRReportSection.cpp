/*
 * Creates report headers, footers and their collections, and saves, loads and copies what these
 * sections add to page sections. Each level has a property table that includes the one below it,
 * and an AssignProperties that first calls the one below it. A new property therefore needs an
 * entry only at the level that owns it.
 */
#include "define/Section/CZRReportSection.h"

#include "define/Report/CZRReport.h"
#include "enum_names.h"
#include "shells/IZRReportFooter.h"
#include "shells/IZRReportFooters.h"
#include "shells/IZRReportHeader.h"
#include "shells/IZRReportHeaders.h"

namespace ZRDefine {

platform::ComPtr<CZRReportHeader> CZRReportHeader::Create(CZRReport& report) {
  return platform::MakeObject<CZRReportHeader>(report);
}
platform::ComPtr<CZRReportFooter> CZRReportFooter::Create(CZRReport& report) {
  return platform::MakeObject<CZRReportFooter>(report);
}
platform::ComPtr<CZRReportHeaders> CZRReportHeaders::Create(CZRReport& report) {
  return platform::MakeObject<CZRReportHeaders>(report);
}
platform::ComPtr<CZRReportFooters> CZRReportFooters::Create(CZRReport& report) {
  return platform::MakeObject<CZRReportFooters>(report);
}

// --- headers and footers ---------------------------------------------------------------------

const PropertyTable<CZRReportSection>& CZRReportSection::Properties() {
  // The table is built at the first call and shared by all sections. The included part brings the
  // controls, so they stand before NewPage in the order of writing.
  static const PropertyTable<CZRReportSection> table{
      Include(CZRPageSection::Properties()),
      EnumProperty(u"NewPage", &CZRReportSection::NewPage, ZRReuse::ZRNewPageStyleNames),
      Property(u"RepeatOnPage", &CZRReportSection::RepeatOnPage),
      Property(u"CenterWithDetailGrid", &CZRReportSection::CenterWithDetailGrid),
  };
  return table;
}

// Properties is static, so the inherited version would use the page section's table and leave out
// the three properties above. The same holds for loading, and for the footer below.
void CZRReportSection::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}
bool CZRReportSection::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

void CZRReportSection::AssignProperties(CZRObject& object) {
  CZRPageSection::AssignProperties(object);
  // The source may be another kind of section. A page header, for example, passes on only what the
  // call above copies, and the settings here keep their values.
  if (const auto* const other = dynamic_cast<CZRReportSection*>(&object)) {
    // The qualified operator copies just this struct and leaves the bases, with their identity and
    // owner, alone.
    ReportSectionSettings::operator=(*other);
  }
}

// --- footers ---------------------------------------------------------------------------------

const PropertyTable<CZRReportFooter>& CZRReportFooter::Properties() {
  // A footer's own two properties follow everything that it shares with a header.
  static const PropertyTable<CZRReportFooter> table{
      Include(CZRReportSection::Properties()),
      Property(u"PrintAtBottom", &CZRReportFooter::PrintAtBottom),
      Property(u"AppendBlankRowExclude", &CZRReportFooter::AppendBlankRowExclude),
  };
  return table;
}

void CZRReportFooter::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}
bool CZRReportFooter::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

void CZRReportFooter::AssignProperties(CZRObject& object) {
  CZRReportSection::AssignProperties(object);
  // A header as the source gives a footer its NewPage and the other shared settings, but
  // PrintAtBottom and AppendBlankRowExclude stay as they were.
  if (const auto* const other = dynamic_cast<CZRReportFooter*>(&object)) {
    ReportFooterSettings::operator=(*other);
  }
}

}  // namespace ZRDefine
