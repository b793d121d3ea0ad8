/*
 * Gathers, once for a run, what the cross tab needs to know of the designed grid, and checks
 * whether it can be generated. The constructor resolves the named fields, collects the summaries
 * that stand outside the cells, and hands both on to the coverage and the items. Validate must run
 * before the dates are used, since only it reads them from the report's parameters.
 */
#include "define/CrossTab/CrossDesign.h"

#include <algorithm>

#include "Reuse/Messages/Messages.h"
#include "define/CrossTab/Periods.h"
#include "define/Report/CZRReport.h"
#include "define/Summary/SummaryCollector.h"
#include "user_texts.h"

namespace ZRDefine {

namespace {

using Fields = std::vector<platform::ComPtr<CZRField>>;

// A calendar passes over HCrossFields and takes the first date field of the source. Without one
// the list stays empty, which FindFault reports.
Fields HorizontalFields(const CrossTabSettings& settings, const CZRRecordset& source) {
  if (settings.HCrossPeriodType != zrptCalendar) return FieldsNamed(source, settings.HCrossFields);
  for (const auto& field : *source.Fields) {
    if (field->FieldType() == zrftDateTime) return {field};
  }
  return {};
}

// The controls beside the cells parse their texts for this, and must do so again when names mean
// the generated fields.
class BesideCollector final : SummaryCollector {
 public:
  BesideCollector(const CZRDetailGrid& grid, const CrossLayout& layout) {
    CZRReport& report = *grid.Report();
    for (const auto* const section : report.CollectSections()) Collect(*section, layout);
    Collect(*report.FloatControls);
    // Loops over a copy, so that the list of groups may change while texts are parsed.
    for (const auto& group : std::vector(grid.Groups->begin(), grid.Groups->end())) {
      Collect(*group->Header, layout);
      Collect(*group->Footer, layout);
    }
    CollectBookmark(*grid.ColumnTitle);
    CollectBookmark(*grid.ColumnContent);
    // Set only after the bookmarks, which count as beside the cells. It then holds for all title
    // cells, as the Collect for plain controls leaves place_ alone.
    place_ = {SummaryPlace::Title};
    for (const auto* const cell : grid.ColumnTitle->ListCells()) Collect(*cell->Controls);
    report.Run.BeginGeneration();
  }

  std::vector<PlacedSummary> Summaries;

 private:
  void Collect(const CZRSection& section, const CrossLayout& layout) {
    const bool isOfGroup = section.OwnerKind() == ControlOwnerKind::GroupSection;
    for (const auto& control : ControlList(section.Controls->begin(), section.Controls->end())) {
      const auto* const column = isOfGroup ? layout.ColumnThatCarries(*control) : nullptr;
      if (column) place_ = {SummaryPlace::Group, column};
      control->CollectSummaries(*this);
      // Resets the place, so that neither the next control nor the section's bookmark is taken for
      // one under this column.
      place_ = {};
    }
    CollectBookmark(section);
  }
  void CollectBookmark(const CZRSection& section) {
    CExpressionText text;
    text.Parse(*section.Report(), section.BookmarkText);
    text.CollectSummaries(*this);
  }
  void Collect(const CZRControls& controls) {
    for (const auto& control : ControlList(controls.begin(), controls.end())) {
      control->CollectSummaries(*this);
    }
  }
  // Only notes the summary with the place of the control being visited. Nothing is computed yet,
  // so the answer is empty.
  SummaryValue AddSummary(const SummaryItem& item) override {
    Summaries.push_back({item, place_});
    return {};
  }
  CZRField* AddParameter(CZRParameter&) override { return nullptr; }

  SummaryPlace place_;
};

}  // namespace

Fields FieldsNamed(const CZRRecordset& recordset, std::u16string_view names) {
  Fields fields;
  for (auto* const field : recordset.ParseFieldList(names)) {
    fields.emplace_back(static_cast<CZRField*>(field));
  }
  return fields;
}

// The members are initialized in the order of their declaration, and each builds on earlier ones:
// IsCalendar reads Settings, the collector needs Layout, and Coverage keeps a reference to Roles.
// Reordering them in the class would pass on unfinished members.
CrossDesign::CrossDesign(const CrossTabSettings& settings, CZRDetailGrid& grid)
    : Settings(settings),
      Grid(grid),
      Layout(grid, settings),
      Roles{HorizontalFields(settings, *grid.Recordset),
            FieldsNamed(*grid.Recordset, settings.VCrossFields),
            FieldsNamed(*grid.Recordset,
                        IsCalendar() ? platform::Text() : settings.DisabledSumFields)},
      SummariesBeside(BesideCollector(grid, Layout).Summaries),
      Coverage(Layout, Roles, *grid.Recordset),
      Items(grid, Layout, Roles, Coverage, SummariesBeside) {}

// Compares addresses, so the field must be one of the designed recordset. A generated copy of the
// same name is not found.
bool CrossDesign::MakesRows(const CZRField& field) const {
  return std::ranges::find(Roles.vertical, &field, [](auto& f) { return f.get(); }) !=
         Roles.vertical.end();
}

bool CrossDesign::Validate() {
  const auto fault = FindFault();
  if (fault) ZRReuse::ShowMessageByIdIfEnabled(*fault, ZRReuse::MessageStyle::Information);
  return !fault;
}

// A calendar needs just a date field and its period, neither cross columns nor sorting. For the
// others one of the two sortings is enough.
std::optional<TextId> CrossDesign::FindFault() {
  if (IsCalendar()) return Roles.horizontal.empty() ? TextId::NoDateField : ReadPeriodParameters();
  if (Roles.horizontal.empty()) return TextId::NoCrossFields;
  if (!Layout.Has(ColumnKind::Cross)) return TextId::NoCrossColumns;
  if (!Settings.HResort && !Settings.VResort) return TextId::NoCrossTabSorting;
  return Settings.HCrossPeriodType == zrptNone ? std::nullopt : ReadPeriodParameters();
}

std::optional<TextId> CrossDesign::ReadPeriodParameters() {
  const auto* const first = Grid.Report()->ParameterByName(Settings.BeginDateParameter);
  const auto* const last = Grid.Report()->ParameterByName(Settings.EndDateParameter);
  if (!first || !last) return TextId::NoPeriodParameters;
  if (first->DataType != zrptDateTime || last->DataType != zrptDateTime) {
    return TextId::PeriodParametersNoDates;
  }
  if (first->IsNull() || last->IsNull()) return TextId::PeriodParametersEmpty;
  FirstDay = WholeDay(first->AsDateTime());
  LastDay = WholeDay(last->AsDateTime());
  // Only a calendar turns a reversed period round. Otherwise LastDay may lie before FirstDay.
  if (IsCalendar() && LastDay < FirstDay) std::swap(FirstDay, LastDay);
  return std::nullopt;
}

}  // namespace ZRDefine
