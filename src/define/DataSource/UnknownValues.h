// A data text may have nothing but values whose names the report doesn't know. It may be the head
// of the report, or the error of a service. That shows in the next run: the latter brings no
// records.
#pragma once

#include <string>

namespace ZRDefine {

class CZRReport;

// Replaces what is kept for the report. The names are empty when its last text had something for
// it.
void KeepUnknownValues(CZRReport& report, std::u16string names);
// Answers the names, and forgets them.
std::u16string TakeUnknownValues(CZRReport& report);

}  // namespace ZRDefine
