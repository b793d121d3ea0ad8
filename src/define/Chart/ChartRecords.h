// Turns the records of a chart's recordset into the chart's labels and values or points.
#pragma once

namespace ZRDefine {

class CZRChart;

// Whether the recordset has all fields that the series need.
bool AreSeriesFieldsBound(const CZRChart& chart);

// Replaces the chart's values or points, unless a field is missing. Values of one series and group
// add up. The series field chooses the series for the first series' field only: the fields of
// further series always go to these.
void CollectFromRecordset(CZRChart& chart);

}  // namespace ZRDefine
