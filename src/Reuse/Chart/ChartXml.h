// Reads a chart's data from XML. The children of the root are the records; a record's items are its
// children or, without any, its attributes. Only their order counts, never their names.
//
// An automatic dimension begins anew and takes every label that comes. In the other case a record
// names a known label or an index, or is passed over. Both functions answer false at a record that
// lacks an item; what they read before it stays.
#pragma once

#include "Reuse/Chart/CChartData.h"
#include "platform/xml/xml.h"

namespace ZRReuse {

// Adds the values of records that are either (series, group, value) or (group, value of series 0,
// value of series 1, ...).
bool ReadChartValues(CChartData& data, const platform::XmlNode& root, bool beginWithSeries,
                     bool autoSeries, bool autoGroup);

// Replaces the points by records (X, Y, Z), of which Z may be missing. A record with more items
// than the number of coordinates begins with its series.
bool ReadChartPoints(CChartData& data, const platform::XmlNode& root, std::size_t coordinates,
                     bool autoSeries);

}  // namespace ZRReuse
