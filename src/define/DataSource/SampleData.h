// Makes up records, so that a designer can preview a report that has no data yet.
#pragma once

namespace ZRDefine {

class CZRDetailGrid;

// Fills the grid's recordset if it is empty. The fields of the groups keep their values for some
// records, those of outer groups the longest. Apart from dates, a grid always gets the same
// records.
void GenerateSampleData(CZRDetailGrid& grid);

}  // namespace ZRDefine
