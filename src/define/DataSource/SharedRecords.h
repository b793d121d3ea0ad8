// A chart may suit the records of a data text better than the detail grid that lists them, as on a
// day when one of the grid's columns is empty. Then the grid shows them as well, until it gets
// records of its own. For that long it stands a second time, at the end, among the report's
// DataTableBindings.
#pragma once

#include "define/DataSource/DataTableBindings.h"

namespace ZRDefine {

using Bindings = std::vector<DataTableBinding>;

// Answers the part that is the report's own detail grid, or null.
DataTableBinding* GridOf(Bindings& bindings, const CZRReport& report);

// Both surround the choice of parts for a text. The first one answers whether the grid has shared
// records, and the second one shares the text's only table where that is right.
bool EndSharing(Bindings& bindings, const CZRReport& report);
void ShareWithGrid(Bindings& bindings, CZRReport& report, const ZRReuse::TextTables& tables,
                   bool hasShared);

// Tells whether the records of the grid are those of a chart.
bool HoldsSharedRecords(const CZRRecordset& records);
// The grid gets a record of its own, which replaces shared ones.
void ReplaceSharedRecords(CZRRecordset& records);

}  // namespace ZRDefine
