// Saves a report's template and records as files with which a developer can see its failure
// elsewhere, without the report's databases and passwords. A function that can't write throws,
// unless it says otherwise.
#pragma once

#include <string_view>

namespace ZRDefine {

class CZRReport;

// Saves both files in the folder, and tells the user so.
void SaveTemplateAndData(CZRReport& report, std::u16string_view folder);
// This does the same in a folder that the user chooses, and shows a failure.
void DoSaveReportDataToXMLAndSelDir(CZRReport& report);

// A viewer calls this at its user's request. In debug mode it saves in the user's data folder, or
// if that fails in one that the user chooses.
void SaveReportTestData(CZRReport& report);
// In debug mode this saves the grid and the rows that a cross tab has made of the records.
void SaveCrossTabTestData(CZRReport& report);

}  // namespace ZRDefine
