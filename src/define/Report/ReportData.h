// The base class of CZRReport that gets the report's data in place for a run, and away afterwards.
// A run is whatever uses the data: an export, a print, or a viewer from its Start to its Stop.
//
// GenerateData raises the first events, runs the report's own query, lets the detail grid's
// recordset fetch, and hands the sorted records to the grid. For each fetch, define/DataSource/
// makes the source that the connection text asks for.
#pragma once

#include <cstdint>
#include <string_view>

#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Window/CProgressIndicator.h"
#include "Reuse/ZRDataSource/TextDataLoader.h"
#include "define/Grid/CZRDetailGrid.h"
#include "define/Report/DataUse.h"
#include "define/Report/ReportRun.h"

namespace ZRDefine {

class CZRReport;

class ReportData {
 public:
  ReportRun Run;
  // A cross tab makes this grid of its records, and it runs in place of the designed one.
  platform::ComPtr<CZRDetailGrid> GeneratedGrid;

  bool Running() const { return uses_ > 0; }
  bool RunsInParent() const;  // The report stands in a sub-report of a report that runs.
  ZRReportDisplayMode DisplayMode() const { return Run.displayMode; }
  bool DataLoaded() const { return isLoaded_; }
  bool DataGenerated() const { return isGenerated_; }
  // These answer the generated or else the designed grid and its records, or null without a grid.
  CZRDetailGrid* RunningDetailGrid() const;
  CZRRecordset* DetailRecordset() const;

  // --- a run -----------------------------------------------------------------------------------

  // Every run begins with GenerateData, and lasts as long as the answer is kept. Runs within a run
  // share its data. When a query fails, the user is told and the answer is empty.
  DataUse GenerateData();
  DataUse GenerateDataForDisplay();  // It does not wait for the batches that are still to come.
  // Generates the data outside a run. They stay until the next run ends.
  void _PullData();
  // Takes only the steps that load and fetch. The records then count as loaded by the host.
  bool LoadRecords();
  // Says whether the report may be cleared and loaded though it runs, until the answer's end.
  ZRReuse::ScopedValue<bool> PermitReloads(bool permitted) { return {permitsReloads_, permitted}; }
  bool PermitsReloads() const { return permitsReloads_; }
  bool IsReplaceable() const { return !Running() || permitsReloads_; }
  // Drops the rows, sums and cross tab that _PullData has made, so that the next run makes them
  // anew, and the finished pages of a report that doesn't run. The records stay.
  void DiscardGeneratedData();
  // Afterwards names mean the designed grid's fields again. The cross tab keeps the rows for hosts.
  void DropGeneratedGrid();

  // --- data from the host ----------------------------------------------------------------------

  // A host that appends records itself before a run calls this first, and the run then fetches
  // none. CancelLoadData drops such records.
  void PrepareLoadData();
  void CancelLoadData();
  // Whoever has appended records in another way says so with this.
  void CountAsLoaded() { isLoaded_ = true; }
  // Drops the records of a report that does not run, whoever has loaded them.
  void DropRecords();
  bool PrepareRecordset() { return PrepareLoadData(), true; }
  void CancelRecordset() { CancelLoadData(); }

  // Whatever their names say, these take XML, JSON or comma-separated values.
  bool LoadDataFromXML(std::u16string_view text);
  bool LoadDataFromURL(std::u16string_view location) { return LoadDataFromURLEx(location, {}); }
  bool LoadDataFromURLEx(std::u16string_view location, std::u16string_view requestText);
  // These answer the text at the location without loading it.
  platform::Text ExtractXMLFromURL(std::u16string_view location) {
    return ExtractXMLFromURLEx(location, {});
  }
  platform::Text ExtractXMLFromURLEx(std::u16string_view location, std::u16string_view requestText);
  // Loads a data text into the recordset, or into the whole report if that is null.
  bool LoadReportDataText(CZRRecordset* recordset, std::u16string_view location,
                          std::u16string_view requestText, ZRReuse::TextDataKind kind);

  // --- data sources ----------------------------------------------------------------------------

  // Answers the report's own text, else that of its detail grid, else that of a report around it.
  std::u16string_view EffectiveConnectionString() const;
  // Fetches the records of a recordset though they have been loaded before.
  void FetchAgain(CZRRecordset& recordset);

  // --- the progress window ---------------------------------------------------------------------

  bool ShowProgressUI = false;
  void SetShowProgressUI(VARIANT_BOOL shown);
  // Shows the text of that id, if ShowProgressUI is on. The first text opens the window.
  void SetProgressText(TextId text);
  void EndProgress() { progress_.StopProgress(); }

 protected:
  explicit ReportData(CZRReport& report) : report_(report) {}

 private:
  friend class DataUse;
  // A viewer that fetches in batches hears whether the load of a data text has succeeded.
  bool ReportLoad(bool isLoaded) const;
  void ForgetDataOfFormerGrid();
  bool FetchBatches();
  bool BeginRun(bool processesRecords);
  void DestroyData();  // Ends one use of the data, which go with the last one.
  bool LoadOwnData();
  bool FetchRecords();
  void ProcessRecords();

  CZRReport& report_;
  std::int32_t uses_ = 0;
  bool isLoaded_ = false;     // The records are there, so a run fetches none.
  bool isGenerated_ = false;  // They are also sorted, grouped and summed.
  bool permitsReloads_ = false;
  ZRReuse::CProgressIndicator progress_;
};

}  // namespace ZRDefine
