// Decides what happens to the detail grid's columns when they are wider than the page.
#pragma once

#include <functional>

#include "Print/Grid/Columns/CPrntColumns.h"

namespace ZRPrint {

class CPrintAdaptStrategy {
 public:
  static std::unique_ptr<CPrintAdaptStrategy> Create(CPrntColumns& columns);
  explicit CPrintAdaptStrategy(CPrntColumns& columns) : Columns(columns) {}
  CPrintAdaptStrategy(const CPrintAdaptStrategy&) = delete;
  CPrintAdaptStrategy& operator=(const CPrintAdaptStrategy&) = delete;
  virtual ~CPrintAdaptStrategy() = default;

  // Places the columns and groups them.
  virtual void BuildColumnGroups() = 0;
  // Answers how much of the available width the last group of columns takes.
  virtual std::int32_t GetColumnsWidth() const { return Columns.Groups.back().width; }

  // --- the passes over the report --------------------------------------------------------------

  virtual std::int32_t GetPassCount() const { return 1; }
  // Makes the columns of the pass those that the grid prints.
  virtual void BeginPass(std::int32_t /*pass*/) {}
  // Answers the pass that prints the column, or nothing if there is no single one.
  virtual std::optional<std::int32_t> GetOnlyPass(std::size_t /*column*/) const {
    return std::nullopt;
  }
  virtual bool PrintsReportHeaders(std::int32_t /*pass*/) const { return true; }
  virtual bool PrintsReportFooters(std::int32_t /*pass*/) const { return true; }

 protected:
  void AssignColumnPositions();
  void SetSingleGroup();
  // Divides the columns into groups that stay narrower than their limits, unless a column alone is
  // wider. The function answers the limit of a group by its number.
  std::vector<ColumnGroup> Split(std::size_t firstColumn,
                                 const std::function<std::int32_t(std::size_t)>& limit) const;

  CPrntColumns& Columns;
};

}  // namespace ZRPrint
