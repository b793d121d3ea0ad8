// Templates before version 6 hold the settings of a chart's axes and of its one series as
// properties of the chart. These names are read, but never written.
#pragma once

#include "define/Template/PropertyTable.h"

namespace ZRDefine {

class CZRChart;

const PropertyTable<CZRChart>& EarlyChartProperties();

}  // namespace ZRDefine
