// Records made up for a designer's preview.
#pragma once

namespace ZRDefine {

class CZRDetailGrid;

// Fills an empty recordset. The fields of the grid's groups keep their values for some records,
// those of outer groups the longest. The same grid always gets the same records, but for dates.
void GenerateSampleData(CZRDetailGrid& grid);

}  // namespace ZRDefine
