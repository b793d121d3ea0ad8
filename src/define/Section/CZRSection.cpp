/*
 * Holds what all sections share: the common property table, the conversion of lengths and the
 * copying of settings, font and controls. Lengths are kept in the report's unit, so a change of
 * unit must pass through ChangeUnit to keep sizes the same on paper.
 */
#include "define/Section/CZRSection.h"

#include "Reuse/Numbers/LengthUnit.h"
#include "define/Report/CZRReport.h"
#include "enum_names.h"

namespace ZRDefine {

// BackColor and Height come with a function for their usual value, which each kind of section
// supplies.
const PropertyTable<CZRSection>& CZRSection::Properties() {
  static const PropertyTable<CZRSection> table{
      StringProperty(u"Name", &CZRSection::Name),
      EnumProperty(u"Lock", &CZRSection::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &CZRSection::Tag),
      Property(u"Visible", &CZRSection::Visible),
      Property(u"KeepTogether", &CZRSection::KeepTogether),
      Property(u"CanGrow", &CZRSection::CanGrow),
      Property(u"CanShrink", &CZRSection::CanShrink),
      Property(u"BackColor", &CZRSection::BackColor, &CZRSection::UsualBackColor),
      Property(u"Height", &CZRSection::Height, &CZRSection::UsualHeight),
      TextProperty(u"BookmarkText", &CZRSection::BookmarkText),
      TextProperty(u"FormatScript", &CZRSection::FormatScript),
      NestedObject(u"Font", &CZRSection::Font),
  };
  return table;
}

// Members are initialised in the order of their declaration, so report_ is still empty while the
// controls are created with this section as owner. Creating them must not depend on Report().
CZRSection::CZRSection(ZRSectionType type, CZRReport& report, CZRFont& parentFont)
    : SectionType(type),
      Font(CZRFont::Create(&parentFont)),
      Controls(CZRControls::Create(*this)),
      report_(&report) {}

double CZRSection::CmToReportUnit(double centimetres) const {
  const CZRReport* const report = Report();
  // Without a report the number stays in centimetres.
  return ZRReuse::CmToUnit(centimetres, report ? report->Unit : zrmuCm);
}

void CZRSection::ChangeUnit(ZRUnit from, ZRUnit to) {
  // A height of 2.54 in centimetres becomes 1 in inches. The controls must follow in the same
  // step, or they would no longer fit the section.
  Height = ZRReuse::ConvertLengthUnit(Height, from, to);
  Controls->ChangeUnit(from, to);
}

void CZRSection::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CZRSection*>(&object);
  if (!other) return;
  // Tag is not part of SectionSettings, so it needs a line of its own. The name is part of it and
  // is copied too.
  Tag = other->Tag;
  SectionSettings::operator=(*other);
  // The font object itself is fixed for the section's life, so its properties are copied and not
  // the pointer.
  Font->AssignProperties(*other->Font);
  Controls->AddCopies(*other->Controls);
}

}  // namespace ZRDefine
