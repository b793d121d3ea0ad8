// A report's template and records as files that show a failure elsewhere, without the databases
// that the report asks. Failures to write throw, where nothing else is said.
#pragma once

#include <string_view>

namespace ZRDefine {

class CZRReport;

// Both into the folder, and says so.
void SaveTemplateAndData(CZRReport& report, std::u16string_view folder);
// The same into a folder that the user chooses; shows a failure.
void DoSaveReportDataToXMLAndSelDir(CZRReport& report);

// On request of a viewer's user, in debug mode: into the user's data folder, else into one that the
// user chooses.
void SaveReportTestData(CZRReport& report);
// The same for the rows that a cross tab made of the records.
void SaveCrossTabTestData(CZRReport& report);

}  // namespace ZRDefine
