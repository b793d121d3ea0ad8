// Prints the columns that do not fit on pages of their own: a pass over the report for each group.
#pragma once

#include "Print/Grid/Columns/CPrintAdaptStrategy.h"

namespace ZRPrint {

class CPrintToNewPageStrategy : public CPrintAdaptStrategy {
 public:
  using CPrintAdaptStrategy::CPrintAdaptStrategy;

  void BuildColumnGroups() override;
  std::int32_t GetColumnsWidth() const override { return groups_.back().width; }
  std::int32_t GetPassCount() const override { return static_cast<std::int32_t>(groups_.size()); }
  void BeginPass(std::int32_t pass) override;
  std::optional<std::int32_t> GetOnlyPass(std::size_t column) const override;
  bool PrintsReportHeaders(std::int32_t pass) const override;
  bool PrintsReportFooters(std::int32_t pass) const override;

 protected:
  virtual std::vector<ColumnGroup> SplitColumns() const;

  std::vector<ColumnGroup> groups_;  // Each pass prints one of them.
};

// Does the same, and repeats the fixed columns at the left of every pass, or of every n-th.
class CPrintToNewPageRFCStrategy final : public CPrintToNewPageStrategy {
 public:
  using CPrintToNewPageStrategy::CPrintToNewPageStrategy;

  std::int32_t GetColumnsWidth() const override;
  void BeginPass(std::int32_t pass) override;
  bool PrintsReportHeaders(std::int32_t pass) const override { return pass == 0; }

 protected:
  std::vector<ColumnGroup> SplitColumns() const override;

 private:
  bool RepeatsFixed(std::size_t pass) const;
};

}  // namespace ZRPrint
