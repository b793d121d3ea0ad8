#include "define/CrossTab/CrossDesign.h"

#include "Reuse/Messages/Messages.h"
#include "define/CrossTab/Periods.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

namespace {

using Fields = std::vector<platform::ComPtr<CZRField>>;

constexpr std::uint32_t kNoHorizontalFields = 27150, kNoCrossColumns = 27151, kNoSorting = 27152;
constexpr std::uint32_t kNoDateField = 27153, kNoParameters = 27154;
constexpr std::uint32_t kParametersAreNoDates = 27155, kParametersAreEmpty = 27156;

Fields HorizontalFields(const CrossTabSettings& settings, const CZRRecordset& source) {
  if (settings.HCrossPeriodType != zrptCalendar) return FieldsNamed(source, settings.HCrossFields);
  for (const auto& field : *source.Fields) {
    if (field->FieldType() == zrftDateTime) return {field};
  }
  return {};
}

std::vector<ZRReuse::RecordField*> FieldsWithoutItems(const CrossDesign& design) {
  auto fields = design.Grid.Recordset->ParseFieldList(
      design.IsCalendar() ? platform::Text() : design.Settings.DisabledSumFields);
  for (const auto& field : design.HFields) fields.push_back(field.get());
  return fields;
}

}  // namespace

Fields FieldsNamed(const CZRRecordset& recordset, std::u16string_view names) {
  Fields fields;
  for (auto* const field : recordset.ParseFieldList(names)) {
    fields.emplace_back(static_cast<CZRField*>(field));
  }
  return fields;
}

CrossDesign::CrossDesign(const CrossTabSettings& settings, CZRDetailGrid& grid)
    : Settings(settings),
      Grid(grid),
      Layout(grid, settings),
      HFields(HorizontalFields(settings, *grid.Recordset)),
      VFields(FieldsNamed(*grid.Recordset, settings.VCrossFields)),
      Items(grid, Layout, FieldsWithoutItems(*this)) {}

bool CrossDesign::Validate() {
  const auto fault = FindFault();
  if (fault) ZRReuse::ShowMessageByIdIfEnabled(fault, ZRReuse::MessageStyle::Information);
  return !fault;
}

std::uint32_t CrossDesign::FindFault() {
  if (IsCalendar()) return HFields.empty() ? kNoDateField : ReadPeriodParameters();
  if (HFields.empty()) return kNoHorizontalFields;
  if (!Layout.Has(ColumnKind::Cross)) return kNoCrossColumns;
  if (!Settings.HResort && !Settings.VResort) return kNoSorting;
  return Settings.HCrossPeriodType == zrptNone ? 0 : ReadPeriodParameters();
}

std::uint32_t CrossDesign::ReadPeriodParameters() {
  const auto* const first = Grid.Report()->ParameterByName(Settings.BeginDateParameter);
  const auto* const last = Grid.Report()->ParameterByName(Settings.EndDateParameter);
  if (!first || !last) return kNoParameters;
  if (first->DataType != zrptDateTime || last->DataType != zrptDateTime) {
    return kParametersAreNoDates;
  }
  if (first->IsNull() || last->IsNull()) return kParametersAreEmpty;
  FirstDay = WholeDay(first->AsDateTime());
  LastDay = WholeDay(last->AsDateTime());
  if (IsCalendar() && LastDay < FirstDay) std::swap(FirstDay, LastDay);
  return 0;
}

}  // namespace ZRDefine
