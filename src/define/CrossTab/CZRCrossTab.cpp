/*
 * Stores the definition of a cross tab through a property table, and turns a designed grid into a
 * generated one. A run drops the results of the run before, reads the definition into a design,
 * and lets either the calendar or the table fill a plain copy of the grid. Its rows stay in
 * Recordset, while the percents stay behind for the groups, which ask for them later through
 * ApplyGroupPercents.
 */
#include "define/CrossTab/CZRCrossTab.h"

#include "Reuse/Model/ScopedValue.h"
#include "define/CrossTab/CountedRecords.h"
#include "define/CrossTab/CrossCalendar.h"
#include "define/CrossTab/CrossTable.h"
#include "define/Report/CZRReport.h"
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

platform::ComPtr<CZRCrossTab> CZRCrossTab::Create(CZRDetailGrid& grid) {
  return platform::MakeObject<CZRCrossTab>(grid);
}

CZRCrossTab::CZRCrossTab(CZRDetailGrid& grid) : grid_(&grid) {}

void CZRCrossTab::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}
bool CZRCrossTab::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

// Only the tag and the settings are taken over. The host's marks, the current period and the
// results of a run stay with their own object, and an object of another class changes nothing.
void CZRCrossTab::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CZRCrossTab*>(&object);
  if (!other) return;
  Tag = other->Tag;
  CrossTabSettings::operator=(*other);
}

// --- running ---------------------------------------------------------------------------------

RecordRange::Record CZRCrossTab::NextRecord() const {
  // The answer is 0 without a grid or a store, so a range begun then takes in everything before
  // its end mark. With a begin of 5 and an end of 8, the range holds the records 5, 6 and 7.
  const auto* const store = grid_ ? grid_->Recordset->Store() : nullptr;
  return store ? store->NextRecord() : 0;
}

// A definition that makes no cross tab prints as the plain grid that was designed.
static void CopyRecords(CZRRecordset& source, CZRRecordset& target) {
  const CrossSource records(source);
  // Fields are paired by their position, counted from 1, and not by name. This works because the
  // target's grid was assigned from the source's grid. The smaller count keeps both lists within
  // their bounds.
  const auto fields = std::min(source.Fields->Count(), target.Fields->Count());
  for (const auto& record : records.Records) {
    records.Load(record);
    target.Append();
    for (std::int32_t i = 1; i <= fields; ++i) {
      target.Fields->ItemAt(i)->PutValueOf(*source.Fields->ItemAt(i));
    }
    target.Post();
  }
}

// A designer needs the records again, as does a sub-report for its next occurrence. A filter hides
// records that this run has not used.
static void GiveUpSource(CZRRecordset& source, const CZRReport& report) {
  if (report.HasOwnDesigner() || report.RunsInParent()) return;
  if (source.Store() && !source.Store()->IsFiltered()) source.Empty();
}

// Controls bind their names at first use. The designed ones must do so before the generated grid
// is installed, their copies only afterwards.
void CZRCrossTab::GenerateCrossTab() {
  CZRDetailGrid& designed = *grid_;
  CZRReport& report = *designed.Report();
  // Taking the marks out resets them to ranges that contain nothing, so the next run starts
  // without them.
  const AddedItems added = std::exchange(added_, {});
  report.DropGeneratedGrid();
  Recordset.reset();
  Counted.reset();
  // The run fills this object through the grid below, while the member is a read-only view of the
  // same object. It is therefore set before there is anything in it.
  const auto percents = std::make_shared<GroupPercents>();
  groupPercents_ = percents;
  // Early templates mark a calendar by its tag. It has no sums of groups.
  const bool isCalendar = Tag == u"CALENDAR" || HCrossPeriodType == zrptCalendar;
  // These two values hold for this run only, and the stored settings come back at its end. A
  // template with the tag CALENDAR and the type zrptNone runs as zrptCalendar, yet keeps zrptNone.
  // They must be in place before the design is made from this definition.
  const ZRReuse::ScopedValue type(HCrossPeriodType, isCalendar ? zrptCalendar : HCrossPeriodType);
  const ZRReuse::ScopedValue sums(GroupAutoSum, isCalendar ? VARIANT_BOOL{} : GroupAutoSum);

  const auto design = std::make_shared<CrossDesign>(*this, designed);
  const bool isValid = design->Validate();
  const auto generated = CZRDetailGrid::Create(report);
  generated->Assign(&designed);
  // The copy takes over the designed grid's properties, so its cross tab flag is cleared to make
  // it a plain grid.
  generated->SetIsCrossTab(0);
  if (isValid) {
    const auto counted = CountedRecords::ForDesign(design, *generated->Recordset);
    // This can be null, and the grid is then given a null pointer as well.
    Counted = counted;
    CrossGrid grid(*design, *generated, *percents, counted.get());
    if (design->IsCalendar()) {
      CrossCalendar(*design, CurrentPeriod).Generate(grid);
    } else {
      CrossTable(*design, added, CurrentPeriod).Generate(grid);
    }
    // The source can go only now, for generating has read its records up to this point.
    if (!KeepsSource) GiveUpSource(*designed.Recordset, report);
  } else {
    // Neither generator runs on this path, so the copy is installed here, before the records are
    // put into it.
    InstallGeneratedGrid(*generated);
    CopyRecords(*designed.Recordset, *generated->Recordset);
  }
  Recordset = generated->Recordset;
  Recordset->PrepareData();  // This use keeps the rows when the report gives back its own.
  generated->PrepareData();
}

void CZRCrossTab::ApplyGroupPercents(const CZRGroup& group) const {
  // Before the first run there are no percents, and the call does nothing.
  if (groupPercents_) groupPercents_->Apply(group);
}

}  // namespace ZRDefine
