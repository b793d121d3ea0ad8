/*
 * Writes a report as a template and its records as XML beside it, so that the template reads that
 * file instead of the data source. SaveTemplateAndData saves the records first, then changes a
 * copy of the report and writes it, so the report keeps its own connection and query. The entry
 * points differ in how they find the folder and in whether they save the designed grid or the
 * generated one.
 */
#include "define/Report/DiagnosticFiles.h"

#include "Reuse/Files/TextFile.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Window/UserInterface.h"
#include "Reuse/ZRDataSource/ConnectionMessages.h"
#include "define/Chart/CZRChart.h"
#include "define/Control/CZRSubReport.h"
#include "define/Recordset/RecordsUse.h"
#include "define/Report/CZRReport.h"
#include "platform/files/path.h"
#include "platform/files/user_folders.h"
#include "user_texts.h"

namespace ZRDefine {

namespace {

// The template names start with a slash because they are appended directly to the folder. The data
// names have none, since they also go into the template as they are.
constexpr std::u16string_view kTemplateFile = u"/zorbelreport.zrf", kDataFile = u"zorbelreport.txt";
constexpr std::u16string_view kCrossTabFile = u"/zorbelreport_crosstab.zrf";
constexpr std::u16string_view kCrossTabDataFile = u"zorbelreport_crosstab.txt";

// This overwrites the connection strings in place, so it is meant for a copy. It calls itself for
// sub-reports, which have connections, grids and charts of their own.
void HideCredentials(CZRReport& report) {
  const auto hide = [](platform::Text& connection) {
    if (!connection.empty()) connection = ZRReuse::MaskCredentials(connection);
  };
  hide(report.ConnectionString);
  if (report.DetailGrid) hide(report.DetailGrid->Recordset->ConnectionString);
  for (const auto& control : report.AllControls()) {
    if (auto* const subReport = dynamic_cast<CZRSubReport*>(control.get())) {
      HideCredentials(*subReport->Report());
    } else if (auto* const chart = dynamic_cast<CZRChart*>(control.get())) {
      hide(chart->Recordset->ConnectionString);
    }
  }
}

platform::ComPtr<CZRReport> CopyForFile(CZRReport& report) {
  auto copy = CZRReport::Create();
  // The copy loses its connection and query, so the values that the report shows now must be given
  // to it as they are.
  copy->Assign(&report);
  copy->DocType = zrdtJSON;
  copy->ConnectionString = {};
  copy->QuerySQL = {};
  copy->GiveShownValues();  // Nothing else can bring back what the query has found.
  HideCredentials(*copy);
  return copy;
}

void ReadFromFile(CZRReport& copy, std::u16string_view dataFile) {
  if (!copy.DetailGrid) return;
  CZRRecordset& records = *copy.DetailGrid->Recordset;
  records.ConnectionString = u"XML";
  records.QuerySQL = dataFile;
  records.SkipQuery = 0;
  records.FetchRecordScript = {};  // The records that it appends are in the file already.
}

void SaveRecords(CZRRecordset& recordset, std::u16string_view folder, std::u16string_view file) {
  recordset.CancelAll();  // The failure may have come in the middle of a record.
  ZRReuse::SaveTextFileOrThrow(recordset.SaveDataToXML(), zrtemUTF8,
                               std::u16string(folder) + u'/' + std::u16string(file));
}

// A running cross tab has given up its records. This asks the host, the query and the script for
// them again, while names mean the designed fields, and answers whether any came.
bool SaveRecordsFetchedAgain(CZRReport& report, std::u16string_view folder) {
  const auto source = report.DetailGrid->Recordset;
  // The records are fetched again only during a run, and not when the store is filtered.
  if (!report.Running() || !source->Store() || source->Store()->IsFiltered()) return false;
  const ZRReuse::ScopedValue hidden(report.GeneratedGrid, platform::ComPtr<CZRDetailGrid>());
  // The use is declared after the hidden grid and so ends before it: the records are emptied while
  // names still mean the designed fields. They must be saved within this scope.
  const RecordsUse use(*source);
  report.FetchAgain(*source);
  if (source->RecordCount() == 0) return false;
  SaveRecords(*source, folder, kDataFile);
  return true;
}

void SaveSourceRecords(CZRReport& report, std::u16string_view folder) {
  const auto grid = report.DetailGrid;
  const bool lacksRecords = grid->Recordset->RecordCount() == 0;
  if (lacksRecords && report.GeneratedGrid) {
    if (SaveRecordsFetchedAgain(report, folder)) return;
    // The records came from an earlier step of the run, which a copy of the report repeats.
    const auto copy = CZRReport::Create();
    copy->Assign(&report);
    // The copy has no generated grid, so this call does not come here again. As the copy is not
    // running either, it generates its own data below.
    return SaveSourceRecords(*copy, folder);
  }
  const auto crossTab = grid->CrossTab;
  // The flag must be set before GenerateData, or the cross tab would give up the source records
  // that are to be saved. Being declared before the use, it gets its former value back only after
  // the data have gone.
  std::optional<ZRReuse::ScopedValue<bool>> keeping;
  if (crossTab) keeping.emplace(crossTab->KeepsSource, true);
  DataUse use;
  // Records that are there already are saved as they are. Otherwise the use keeps the generated
  // data until the end of the function, past the saving.
  if (!report.Running() && lacksRecords) use = report.GenerateData();
  SaveRecords(*grid->Recordset, folder, kDataFile);
}

std::u16string DiagnosticFolder() { return platform::TextOfPath(platform::DataFolder() / "zregn"); }

}  // namespace

void SaveTemplateAndData(CZRReport& report, std::u16string_view folder) {
  const auto templatePath = std::u16string(folder) + std::u16string(kTemplateFile);
  // The message is prepared here but shown last, so a failure in between throws without announcing
  // any files.
  std::u16string message = ZRReuse::GetLangString(TextId::DiagnosticFileSaved, {templatePath});
  if (report.DetailGrid) {
    SaveSourceRecords(report, folder);
    message = ZRReuse::GetLangString(
        TextId::DiagnosticFilesSaved,
        {templatePath, std::u16string(folder).append(u"/").append(kDataFile)});
  }
  const auto copy = CopyForFile(report);
  ReadFromFile(*copy, kDataFile);
  ZRReuse::WriteFileOrThrow(templatePath, copy->SaveToBytes());
  ZRReuse::ShowMessageIfEnabled(message, ZRReuse::MessageStyle::Information);
}

void DoSaveReportDataToXMLAndSelDir(CZRReport& report) {
  const auto folder = ZRReuse::CurrentUserInterface().ChooseFolder(
      ZRReuse::GetLangString(TextId::ChooseTestDataFolder));
  // An empty folder means that the user has chosen none, and nothing is written.
  if (folder.empty()) return;
  try {
    SaveTemplateAndData(report, folder);
  } catch (...) {
    ZRReuse::ShowErrorWithSourceIfEnabled(
        ZRReuse::GetLangString(TextId::TestDataNotSaved, {folder}),
        {"define\\ReportData", "DoSaveReportDataToXMLAndSelDir", 1203});
  }
}

void SaveReportTestData(CZRReport& report) {
  if (!ZRReuse::Switches().DebugMode) return;
  try {
    SaveTemplateAndData(report, DiagnosticFolder());
  } catch (...) {
    // If the usual folder fails, the user chooses another one, and everything is saved there from
    // the start.
    DoSaveReportDataToXMLAndSelDir(report);
  }
}

void SaveCrossTabTestData(CZRReport& report) {
  if (!ZRReuse::Switches().DebugMode || !report.GeneratedGrid) return;
  const auto folder = DiagnosticFolder();
  const auto copy = CopyForFile(report);
  // The designed grid must go first, because InsertDetailGrid would answer it instead of making a
  // new one. The new grid then takes the definition of the generated one.
  copy->DeleteDetailGrid();
  copy->InsertDetailGrid()->Assign(report.GeneratedGrid.get());
  ReadFromFile(*copy, kCrossTabDataFile);
  SaveRecords(*report.GeneratedGrid->Recordset, folder, kCrossTabDataFile);
  ZRReuse::WriteFileOrThrow(folder + std::u16string(kCrossTabFile), copy->SaveToBytes());
}

}  // namespace ZRDefine
