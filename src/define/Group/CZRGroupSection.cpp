/*
 * Implements what group headers and footers share, and then what each adds. Both take their name
 * from the group and their first colour, font and height from the grid or fixed defaults. Saving
 * and loading go through property tables that build on each other, from the plain section to the
 * header or footer. Copying follows the same levels, each taking its own settings after those of
 * its base.
 */
#include "define/Group/CZRGroupSection.h"

#include "define/Grid/CZRDetailGrid.h"
#include "enum_names.h"
#include "shells/IZRGroupFooter.h"
#include "shells/IZRGroupHeader.h"

namespace ZRDefine {

// NewPageColumn is missing here although both kinds have it. The header saves it only under a
// condition, so each lists it in its own table.
const PropertyTable<CZRGroupSection>& CZRGroupSection::Properties() {
  using Section = CZRGroupSection;
  static const PropertyTable<Section> table{
      Include(CZRSection::Properties()),
      EnumProperty(u"NewPage", &Section::NewPage, ZRReuse::ZRNewPageStyleNames),
      Property(u"PrintGridBorder", &Section::PrintGridBorder),
      Property(u"HNewPageFixed", &Section::HNewPageFixed),
      Property(u"RepeatOnPage", &Section::RepeatOnPage),
      ControlItems(&Section::Controls),
  };
  return table;
}

// The grid must already belong to a report, since its pointer is followed without a test.
CZRGroupSection::CZRGroupSection(ZRSectionType type, CZRGroup& group, CZRDetailGrid& grid)
    : CZRSection(type, *grid.Report(), *grid.Font), group_(&group) {
  BackColor = grid.BackColor;
  // During construction this virtual call reaches the version of CZRGroupSection, whatever a
  // derived class might override.
  Height = UsualHeight();
}

// The view points into the group's own text, so it must not be kept beyond a change of that name.
// A section whose group is gone has an empty name, and SetName then does nothing.
std::u16string_view CZRGroupSection::Name() const {
  return group_ ? group_->Name.view() : std::u16string_view();
}
void CZRGroupSection::SetName(std::u16string_view name) {
  if (group_) group_->Name = name;
}

// This asks the grid anew at each call, so it follows a later change of the grid's colour. White
// stands in when the group or its grid is gone.
OLE_COLOR CZRGroupSection::UsualBackColor() const {
  const auto* const grid = group_ ? group_->Parent() : nullptr;
  return grid ? grid->BackColor : ZRReuse::kWhite;
}

void CZRGroupSection::MoveGroupToRecord() {
  if (group_) group_->MoveToCurrentRecord();
}

// The link to the group is not copied, so a section that takes over another's settings stays in
// its own group.
void CZRGroupSection::AssignProperties(CZRObject& object) {
  CZRSection::AssignProperties(object);
  if (const auto* const other = dynamic_cast<CZRGroupSection*>(&object)) {
    GroupSectionSettings::operator=(*other);
  }
}

// --- headers ---------------------------------------------------------------------------------

platform::ComPtr<CZRGroupHeader> CZRGroupHeader::Create(CZRGroup& group, CZRDetailGrid& grid) {
  return platform::MakeObject<CZRGroupHeader>(group, grid);
}

const PropertyTable<CZRGroupHeader>& CZRGroupHeader::Properties() {
  using Header = CZRGroupHeader;
  // The conditions read the header itself. One that stands beside its records has SameAsColumn,
  // IncludeFooter, OccupiedColumns and VAlign, and any other has NewPageColumn instead.
  constexpr auto kStandsAlone = [](Header& header) { return !header.OccupyColumn; };
  static const PropertyTable<Header> table{
      Include(CZRGroupSection::Properties()),
      Property(u"OccupyColumn", &Header::OccupyColumn),
      EnumProperty(u"GroupKeepTogether", &Header::GroupKeepTogether,
                   ZRReuse::ZRGrpKpTogetherStyleNames),
      When(kStandsAlone, EnumProperty(u"NewPageColumn", &Header::NewPageColumn,
                                      ZRReuse::ZRNewPageColumnStyleNames)),
      When(&Header::OccupyColumn, Property(u"SameAsColumn", &Header::SameAsColumn)),
      When(&Header::OccupyColumn, Property(u"IncludeFooter", &Header::IncludeFooter)),
      When(&Header::OccupyColumn, StringProperty(u"OccupiedColumns", &Header::OccupiedColumns)),
      When(&Header::OccupyColumn,
           EnumProperty(u"VAlign", &Header::VAlign, ZRReuse::ZROCGroupHeaderVAlignNames)),
  };
  return table;
}

void CZRGroupHeader::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}
bool CZRGroupHeader::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

// The other object may also be a footer. Then the shared settings are taken, and those that only a
// header has stay as they are.
void CZRGroupHeader::AssignProperties(CZRObject& object) {
  CZRGroupSection::AssignProperties(object);
  if (const auto* const other = dynamic_cast<CZRGroupHeader*>(&object)) {
    GroupHeaderSettings::operator=(*other);
  }
}

// --- footers ---------------------------------------------------------------------------------

platform::ComPtr<CZRGroupFooter> CZRGroupFooter::Create(CZRGroup& group, CZRDetailGrid& grid) {
  return platform::MakeObject<CZRGroupFooter>(group, grid);
}

const PropertyTable<CZRGroupFooter>& CZRGroupFooter::Properties() {
  using Footer = CZRGroupFooter;
  // A footer has no form that stands beside the records, so its NewPageColumn applies without a
  // condition.
  static const PropertyTable<Footer> table{
      Include(CZRGroupSection::Properties()),
      Property(u"PrintAtBottom", &Footer::PrintAtBottom),
      Property(u"AppendBlankRowExclude", &Footer::AppendBlankRowExclude),
      EnumProperty(u"NewPageColumn", &Footer::NewPageColumn, ZRReuse::ZRNewPageColumnStyleNames),
  };
  return table;
}

void CZRGroupFooter::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}
bool CZRGroupFooter::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

// A header as the source passes on the shared settings only, and the footer's own two are left
// alone.
void CZRGroupFooter::AssignProperties(CZRObject& object) {
  CZRGroupSection::AssignProperties(object);
  if (const auto* const other = dynamic_cast<CZRGroupFooter*>(&object)) {
    GroupFooterSettings::operator=(*other);
  }
}

}  // namespace ZRDefine
