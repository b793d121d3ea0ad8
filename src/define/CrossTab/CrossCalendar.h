// Generates a cross tab as a calendar, with a key for each day from Sunday to Saturday and a row
// for each week.
//
// When the last group has no fields it becomes the group of months, and a row then ends with its
// month. Each instance of the other groups gets a calendar of its own; its records are called a
// run.
#pragma once

#include "define/CrossTab/CrossGrid.h"
#include "define/CrossTab/CrossRows.h"
#include "define/CrossTab/CrossSource.h"

namespace ZRDefine {

class CrossCalendar {
 public:
  CrossCalendar(const CrossDesign& design, CrossPeriod& currentPeriod);

  // Builds the columns, installs the grid and fills its rows.
  void Generate(CrossGrid& grid);

 private:
  void AddWeekdayKeys(CrossGrid& grid);
  void MakeMonthGroup(CrossGrid& grid);
  void RebindMonthGroupSection(const CZRGroupSection& section) const;
  void ColorWeekend(const CZRDetailGrid& grid) const;
  std::uint32_t FindRuns();
  void FillRun(std::span<const PlacedRecord> run, const CrossFields& fields, CrossRows& rows);

  const CrossDesign& design_;
  CrossPeriod& currentPeriod_;
  CZRField& date_;
  CrossSource source_;  // The row of a record is the number of its run.
  CZRField *month_ = nullptr, *firstDayOfRow_ = nullptr;  // Only a group of months has them.
};

}  // namespace ZRDefine
