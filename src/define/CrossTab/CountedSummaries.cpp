#include "define/CrossTab/CountedSummaries.h"

#include <algorithm>

#include "define/Column/CZRColumnTitleCells.h"
#include "define/CrossTab/CountedRecords.h"
#include "define/Expression/CZRRunTimeExpression.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

namespace {

std::u16string_view ArgumentText(const SummaryItem& summary) {
  return summary.Argument ? std::u16string_view(summary.Argument->Text()) : std::u16string_view();
}

// The fields may be those of different recordsets.
bool AreWrittenAlike(const SummaryItem& a, const SummaryItem& b) {
  const auto shownBy = [](const SummaryItem& summary) {
    return summary.DisplayField ? summary.DisplayField->Name.view() : std::u16string_view();
  };
  return a.Function == b.Function && a.N == b.N && ArgumentText(a) == ArgumentText(b) &&
         platform::SameName(shownBy(a), shownBy(b));
}

const CZRControl& OutermostHolder(const CZRControl& control) {
  const auto* const owner = control.Parent();
  const auto* const holder = owner ? owner->HoldingControl() : nullptr;
  return holder ? OutermostHolder(*holder) : control;
}

const CountedRecords* RecordsBeside(const CZRControl& control) {
  const auto* const report = control.OwnerReport();
  const bool isGenerated = report && report->GeneratedGrid && report->DetailGrid;
  const auto* const crossTab = isGenerated ? report->DetailGrid->CrossTab.get() : nullptr;
  return crossTab ? crossTab->Counted.get() : nullptr;
}

}  // namespace

// --- what covers the records -----------------------------------------------------------------

std::shared_ptr<CZRRunTimeExpression> CountedSummaries::Bind(const SummaryItem& summary) {
  if (!summary.Argument) return nullptr;
  return std::make_shared<CZRRunTimeExpression>(*this, summary.Argument->Text());
}

bool CountedSummaries::Cover(const SummaryItem& summary, const std::u16string& column,
                             bool isOnePerRow) {
  const auto bound = Bind(summary);
  if (bound && !bound->IsValid() && summary.Function != zrsfCount) return false;
  auto& place = column.empty() ? outside_ : columns_[column];
  place.covering.push_back({summary, isOnePerRow});
  return true;
}

CountedSummaries::Keys CountedSummaries::KeysBelow(const CZRColumnTitleCell& title) const {
  if (!title.GroupTitle()) {
    const auto column = columns_.find(title.Name());
    return column == columns_.end() ? Keys() : column->second.keys;
  }
  Keys keys{SIZE_MAX, 0};
  for (const auto& below : *title.SubTitles()) {
    const auto [begin, end] = KeysBelow(*below);
    keys = {std::min(keys.begin, begin), std::max(keys.end, end)};
  }
  return keys;
}

SummaryItem CountedSummaries::InPlaceOf(const CZRControl& control, const SummaryItem& summary) {
  const CZRControl& outer = OutermostHolder(control);
  const auto* const owner = outer.Parent();
  if (!owner || owner->OwnerKind() == ControlOwnerKind::ContentCell) return summary;
  const Column* place = &outside_;
  if (owner->OwnerKind() == ControlOwnerKind::GroupSection) {
    for (const auto* const name : {&outer.AlignColumnEx, &outer.AlignColumn}) {
      const auto column = columns_.find(name->view());
      if (column != columns_.end()) place = &column->second;
    }
  }
  const auto covering = std::ranges::find_if(place->covering, [&](const Covering& covered) {
    return AreWrittenAlike(covered.summary, summary);
  });
  if (covering == place->covering.end()) return summary;

  const auto* const title = dynamic_cast<const CZRColumnTitleCell*>(owner);
  const Keys keys = title ? KeysBelow(*title) : place->keys;
  SummaryItem item = summary;
  item.Argument = Bind(summary);
  if (item.DisplayField) item.DisplayField = FindRecordsetField(item.DisplayField->Name);
  item.Behind = {records_.shared_from_this(), keys.begin, keys.end, covering->isOnePerRow};
  return item;
}

void CollectSummariesOf(CZRControl& control, SummaryCollector& collector) {
  class InPlace final : public SummaryCollector {
   public:
    InPlace(SummaryCollector& collector, const CZRControl& control, CountedSummaries& summaries)
        : collector_(collector), control_(control), summaries_(summaries) {}
    SummaryValue AddSummary(const SummaryItem& item) override {
      return collector_.AddSummary(summaries_.InPlaceOf(control_, item));
    }
    CZRField* AddParameter(CZRParameter& parameter) override {
      return collector_.AddParameter(parameter);
    }

   private:
    SummaryCollector& collector_;
    const CZRControl& control_;
    CountedSummaries& summaries_;
  };

  const auto* const records = RecordsBeside(control);
  if (!records) return control.CollectSummaries(collector);
  InPlace inPlace(collector, control, *records->Summaries);
  control.CollectSummaries(inPlace);
}

// --- names -----------------------------------------------------------------------------------

CZRField* CountedSummaries::FindRecordsetField(std::u16string_view name) const {
  return records_.Records->FieldByName(name);
}
CZRParameter* CountedSummaries::ParameterByName(std::u16string_view name) const {
  return report_.ParameterByName(name);
}
CZRControl* CountedSummaries::ControlByName(std::u16string_view name) const {
  return report_.ControlByName(name);
}
void CountedSummaries::NormalizeSystemVar(ZRSystemVarType& variable, std::int32_t& group) const {
  report_.NormalizeSystemVar(variable, group);
}
void CountedSummaries::PrepareGroupPageVar(ZRSystemVarType variable, std::int32_t group) {
  report_.PrepareGroupPageVar(variable, group);
}
double CountedSummaries::CalcSystemVarValue(ZRSystemVarType variable, std::int32_t group) {
  return report_.CalcSystemVarValue(variable, group);
}

}  // namespace ZRDefine
