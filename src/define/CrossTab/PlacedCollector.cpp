/*
 * Stands between a control or bookmark and the real collector, and lets the counted records of a
 * cross tab rewrite each summary for its place before it is handed on. Where there are no such
 * records, the summary passes unchanged.
 */
#include "define/CrossTab/PlacedCollector.h"

#include "define/CrossTab/CountedRecords.h"
#include "define/CrossTab/CountedSummaries.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

static const CZRControl& OutermostHolder(const CZRControl& control) {
  const auto* const owner = control.Parent();
  const auto* const holder = owner ? owner->HoldingControl() : nullptr;
  // Climbs until an owner has no holding control, so nested grids lead to the outermost one.
  return holder ? OutermostHolder(*holder) : control;
}

static std::shared_ptr<const CountedRecords> RecordsBeside(ControlOwner* owner) {
  const auto* const report = owner ? owner->OwnerReport() : nullptr;
  const bool isGenerated = report && report->GeneratedGrid && report->DetailGrid;
  const auto* const crossTab = isGenerated ? report->DetailGrid->CrossTab.get() : nullptr;
  return crossTab ? crossTab->Counted : nullptr;
}

// The members are initialized in the order of their declaration: owner_ needs control_, and
// records_ needs owner_.
PlacedCollector::PlacedCollector(SummaryCollector& collector, const CZRControl& control)
    : collector_(collector),
      control_(&OutermostHolder(control)),
      owner_(control_->Parent()),
      records_(RecordsBeside(owner_)) {}

// A bookmark has no control, so control_ stays null and InPlace gets only the owner.
PlacedCollector::PlacedCollector(SummaryCollector& collector, ControlOwner& bookmarked)
    : collector_(collector), owner_(&bookmarked), records_(RecordsBeside(owner_)) {}

SummaryValue PlacedCollector::AddSummary(const SummaryItem& item) {
  return collector_.AddSummary(records_ ? records_->Summaries->InPlace(item, *owner_, control_)
                                        : item);
}

void CollectSummariesOf(CZRControl& control, SummaryCollector& collector) {
  PlacedCollector placed(collector, control);
  control.CollectSummaries(placed);
}

}  // namespace ZRDefine
