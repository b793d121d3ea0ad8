#include "define/CrossTab/CZRCrossTab.h"

#include "define/Template/PropertyTable.h"
#include "enum_names.h"
#include "shells/IZRCrossTab.h"

namespace ZRDefine {

static const PropertyTable<CZRCrossTab>& Properties() {
  using CrossTab = CZRCrossTab;
  static const PropertyTable<CrossTab> table{
      EnumProperty(u"Lock", &CrossTab::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &CrossTab::Tag),
      StringProperty(u"PercentFormat", &CrossTab::PercentFormat),
      Property(u"HTotalAtFirst", &CrossTab::HTotalAtFirst),
      Property(u"HResort", &CrossTab::HResort),
      Property(u"HSortAsc", &CrossTab::HSortAsc),
      Property(u"VResort", &CrossTab::VResort),
      Property(u"VSortAsc", &CrossTab::VSortAsc),
      Property(u"GroupAutoSum", &CrossTab::GroupAutoSum),
      StringProperty(u"HCrossFields", &CrossTab::HCrossFields),
      StringProperty(u"VCrossFields", &CrossTab::VCrossFields),
      StringProperty(u"DisabledSumFields", &CrossTab::DisabledSumFields),
      Property(u"ListCols", &CrossTab::ListCols),
      Property(u"TotalCols", &CrossTab::TotalCols),
      Property(u"SubtotalCols", &CrossTab::SubtotalCols),
      StringProperty(u"HPercentColumns", &CrossTab::HPercentColumns),
      StringProperty(u"VPercentColumns", &CrossTab::VPercentColumns),
      StringProperty(u"TotalHPercentColumns", &CrossTab::TotalHPercentColumns),
      StringProperty(u"TotalVPercentColumns", &CrossTab::TotalVPercentColumns),
      StringProperty(u"TotalExcludeColumns", &CrossTab::TotalExcludeColumns),
      EnumProperty(u"HCrossPeriodType", &CrossTab::HCrossPeriodType, ZRReuse::ZRPeriodTypeNames),
      StringProperty(u"BeginDateParameter", &CrossTab::BeginDateParameter),
      StringProperty(u"EndDateParameter", &CrossTab::EndDateParameter),
  };
  return table;
}

platform::ComPtr<CZRCrossTab> CZRCrossTab::Create() { return platform::MakeObject<CZRCrossTab>(); }

void CZRCrossTab::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}
bool CZRCrossTab::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

void CZRCrossTab::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CZRCrossTab*>(&object);
  if (!other) return;
  Tag = other->Tag;
  CrossTabSettings::operator=(*other);
}

}  // namespace ZRDefine
