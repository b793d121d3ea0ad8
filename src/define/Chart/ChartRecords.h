// Turns the records of a chart's recordset into the chart's labels and values or points.
#pragma once

namespace ZRDefine {

class CZRChart;

// Answers whether the recordset has all fields that the series need.
bool AreSeriesFieldsBound(const CZRChart& chart);

// Replaces the chart's values or points, unless a field is missing. Values of one series and group
// add up. SeriesField only says where the value of the first series' field goes: the field of any
// further series always feeds that series.
void CollectFromRecordset(CZRChart& chart);

}  // namespace ZRDefine
