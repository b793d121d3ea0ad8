// The summaries that are added up after the records have passed: those in texts that a handler has
// written since, those in bookmarks, and the running totals of rows, which need the records in
// their final order. Each is added up once in a run, when somebody first reads it.
//
// In the header and the footer of a group a summary covers the present instance, elsewhere all
// records. A running total in a row goes as far as that row.
#pragma once

#include <memory>
#include <vector>

#include "define/Control/ControlOwner.h"
#include "define/Summary/SummaryCollector.h"

namespace ZRDefine {

class CZRDetailGrid;
class CZRGroup;

class LateSummaries {
 public:
  // It tells for which records a text asks.
  struct Scope {
    CZRGroup* group = nullptr;  // The text stands in the header or the footer of this group.
    bool isRow = false;         // It stands in the cells of a record.
    bool operator==(const Scope&) const = default;
  };

  explicit LateSummaries(CZRDetailGrid& grid) : grid_(grid) {}

  SummaryValue Find(const SummaryItem& item, const Scope& scope);
  // Takes a summary of all records that the pre-pass adds up, for later texts that name it too.
  void Take(const SummaryItem& item) { results_.push_back({item, {}}); }
  // The records can be walked from now on.
  void Open() { isOpen_ = true; }
  bool IsOpen() const { return isOpen_; }

 private:
  struct Known {
    SummaryItem item;
    Scope scope;
  };

  CZRDetailGrid& grid_;  // It owns this object.
  std::vector<Known> results_;
  bool isOpen_ = false;
};

// Lets a text that stands at a place ask for its summaries at any time. Before the grid's data is
// prepared they are 0.
class LateCollector final : public SummaryCollector {
 public:
  explicit LateCollector(ControlOwner& place);

  SummaryValue AddSummary(const SummaryItem& item) override;
  CZRField* AddParameter(CZRParameter& parameter) override;

 private:
  std::shared_ptr<LateSummaries> summaries_;
  LateSummaries::Scope scope_;
};

}  // namespace ZRDefine
