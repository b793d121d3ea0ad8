// Templates hold a chart's data as two counts and three texts:
//
//   GroupLabel, SeriesLabel   the labels in their order, with a carriage return between two
//   Value                     the values series after series, with a comma between two
//
// A value of 0 is left empty. The counts must come first, for they say where a series ends.
#pragma once

#include "define/Template/PropertyTable.h"

namespace ZRDefine {

class CZRChart;

const PropertyTable<CZRChart>& ChartCountProperties();
const PropertyTable<CZRChart>& ChartTextProperties();

}  // namespace ZRDefine
