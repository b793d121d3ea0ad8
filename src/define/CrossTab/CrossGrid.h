// Turns a copy of the designed grid into the generated one, from left to right. Each step adds
// fields, columns, titles and the controls of groups; titles show the source's current record.
#pragma once

#include "define/CrossTab/CrossTitles.h"

namespace ZRDefine {

class CrossGrid {
 public:
  CrossGrid(const CrossDesign& design, CZRDetailGrid& copy, GroupPercents& percents,
            CountedRecords* counted)
      : Grid(copy),
        Counted(counted),
        Fields(design, *copy.Recordset),
        groups_(design, Fields, copy, percents, counted),
        columns_(design, Fields, groups_, copy, counted),
        titles_(design, columns_, copy) {}

  CZRDetailGrid& Grid;
  CountedRecords* const Counted;  // It may be null.
  CrossFields Fields;

  void AddListColumns() { titles_.Copy({ColumnKind::List}); }
  void AddKeyGroup(std::size_t number, std::u16string periodCaption = {});
  bool IsSubtotalBreak() { return titles_.IsSubtotalBreak(); }
  void AddSubtotalGroup(std::u16string periodCaption);
  void AddTotalColumns() { titles_.Copy({ColumnKind::Total}); }

  // Makes the report run the generated grid. Throws when that many rows would not fit into it.
  void Install(std::size_t rows);

 private:
  CrossGroups groups_;
  CrossColumns columns_;
  CrossTitles titles_;
};

// Makes the grid the report's GeneratedGrid, and readies its recordset for records.
void InstallGeneratedGrid(CZRDetailGrid& grid);

}  // namespace ZRDefine
