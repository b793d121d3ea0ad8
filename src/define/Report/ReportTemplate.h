#pragma once

#include "define/Template/PropertyTable.h"

namespace ZRDefine {

class CZRReport;

// Lists what a template says of a report, in the order of writing.
const PropertyTable<CZRReport>& ReportProperties();

}  // namespace ZRDefine
