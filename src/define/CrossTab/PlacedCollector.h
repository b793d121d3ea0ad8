// Hands on what a control or a bookmark asks for, each summary as it is meant in its place. Beside
// the cells of a cross tab it may cover the records that the table counts, and not its rows.
#pragma once

#include "define/Control/ControlOwner.h"
#include "define/Summary/SummaryCollector.h"

namespace ZRDefine {

class PlacedCollector final : public SummaryCollector {
 public:
  PlacedCollector(SummaryCollector& collector, const CZRControl& control);
  PlacedCollector(SummaryCollector& collector, ControlOwner& bookmarked);

  SummaryValue AddSummary(const SummaryItem& item) override;
  CZRField* AddParameter(CZRParameter& parameter) override {
    return collector_.AddParameter(parameter);
  }

 private:
  SummaryCollector& collector_;
  const CZRControl* control_ = nullptr;  // A control in a free grid stands where the grid does.
  ControlOwner* owner_;
  std::shared_ptr<const CountedRecords> records_;  // Beside other grids it is null.
};

// Lets the control ask the collector for its summaries, each as it is meant in the control's place.
void CollectSummariesOf(CZRControl& control, SummaryCollector& collector);

}  // namespace ZRDefine
