/*
 * Brings a report's data through a run: load, fetch, process, and free when the last use ends. A
 * use count joins nested runs, and two flags, loaded and generated, decide which steps a run can
 * skip. BeginRun counts a use and takes the missing steps, and DestroyData ends one. A host can
 * put records in before a run; they set the loaded flag, so the run goes straight to processing.
 * Failures inside a step come back as false, and the run then gives up its use.
 */
#include "define/Report/ReportData.h"

#include <utility>

#include "Reuse/Messages/Messages.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Window/UserInterface.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"
#include "define/DataSource/CzrDataSourceBase.h"
#include "define/DataSource/CzrTextDataLoadAdaptor.h"
#include "define/DataSource/SampleData.h"
#include "define/Report/BatchSource.h"
#include "define/Report/CZRReport.h"
#include "define/Report/PageGeneration.h"
#include "define/Report/ReportFailure.h"
#include "define/SubReport/SubReportData.h"
#include "user_texts.h"

namespace ZRDefine {

namespace {

// The report in a sub-report runs once for each row, under the cursor of the outermost one.
std::optional<ZRReuse::WaitCursor> WaitCursorOf(const CZRReport& report) {
  if (report.RunsInParent()) return std::nullopt;
  return std::optional<ZRReuse::WaitCursor>(std::in_place);
}

}  // namespace

// Climbs through all the reports around this one, so a parent that doesn't run itself still counts
// when its own parent runs.
bool ReportData::RunsInParent() const {
  return report_.ParentReport &&
         (report_.ParentReport->Running() || report_.ParentReport->RunsInParent());
}

// The generated grid counts only while there is a designed one. Once DetailGrid is null the answer
// is null, even if GeneratedGrid is still set.
CZRDetailGrid* ReportData::RunningDetailGrid() const {
  return report_.DetailGrid && GeneratedGrid ? GeneratedGrid.get() : report_.DetailGrid.get();
}

CZRRecordset* ReportData::DetailRecordset() const {
  const auto* const grid = RunningDetailGrid();
  return grid ? grid->Recordset.get() : nullptr;
}

// --- a run -----------------------------------------------------------------------------------

// The handlers of all these steps may release the report.
DataUse ReportData::GenerateData() {
  const platform::ComPtr<CZRReport> kept(&report_);
  return FetchBatches() ? GenerateDataForDisplay() : DataUse();
}

DataUse ReportData::GenerateDataForDisplay() {
  const platform::ComPtr<CZRReport> kept(&report_);
  // BeginRun has counted the use that the answer stands for. After a failure it has already taken
  // it back, so the empty answer has nothing to end.
  return BeginRun(true) ? DataUse(report_) : DataUse();
}

void ReportData::_PullData() {
  const platform::ComPtr<CZRReport> kept(&report_);
  // The count is lowered by hand because DestroyData would free the data at 0. With uses_ going 0,
  // 1, 0 and isGenerated_ left true, the next run finds its data ready in BeginRun.
  if (FetchBatches() && BeginRun(true)) --uses_;
}

bool ReportData::FetchBatches() {
  return !Run.batches || TryStep(report_, {"define\\ReportData", "GenerateData", 722},
                                 [&] { Run.batches->FetchRemainingBatches(); });
}

// Leaves isLoaded_ true and isGenerated_ false, so a later run skips the fetch and only processes.
// Since it bypasses DestroyData, it must close the scripts itself when no run is left.
bool ReportData::LoadRecords() {
  if (!BeginRun(false)) return false;
  if (--uses_ == 0) report_.CloseScripts();
  return true;
}

bool ReportData::BeginRun(bool processesRecords) {
  // A run within a run shares what the outer one has made, so no event is raised and no query is
  // run a second time.
  if (++uses_ > 1) return true;
  ForgetDataOfFormerGrid();
  if (isGenerated_) return true;
  if (!isLoaded_) report_.UncoverValues();
  if (!LoadOwnData()) {
    DestroyData();
    return false;
  }
  // Handlers in LoadOwnData may have replaced the template. The flags could then describe a grid
  // that is gone, so they are checked once more.
  ForgetDataOfFormerGrid();
  bool isFetched = true;
  // A failed fetch is caught inside FetchRecords and reported through isFetched, so processing
  // still follows and raises its events. An exception elsewhere in the step shows in isProcessed.
  // Either one ends the run.
  const bool isProcessed = TryStep(report_, {"define\\ReportData", "GenerateData", 722}, [&] {
    for (const auto& parameter : *report_.Parameters) parameter->PrepareFormat();
    if (!isLoaded_) isFetched = FetchRecords();
    if (processesRecords) ProcessRecords();
  });
  EndProgress();
  if (isFetched && isProcessed) return true;
  DestroyData();
  return false;
}

// Records go with their grid: a template that was loaded after them fetches its own.
void ReportData::ForgetDataOfFormerGrid() {
  if (!report_.DetailGrid || report_.DetailGrid->Recordset->Store()) return;
  DiscardGeneratedData();
  isLoaded_ = false;
}

// Each handler may load the data and so spare the steps that follow.
bool ReportData::LoadOwnData() {
  constexpr DISPID kLoadData = 200;  // Designers offer this member to load the data.
  // The use is already counted here, so without this permit PrepareLoadData would ignore a handler
  // that loads data. The permit also tells it that Initialize has been raised, so it doesn't raise
  // it again.
  const auto permitted = PermitReloads(true);
  return TryStep(report_, {"define\\ReportData", "GenerateData", 605}, [&] {
    if (!isLoaded_) report_.RaiseInitialize();
    IDispatch* const designer = report_.GetAttachedDesigner();
    if (!isLoaded_ && designer) {
      const platform::Variant report(report_.Dispatch());
      designer->Invoke(kLoadData, DISPATCH_METHOD, {&report, 1}, nullptr);
    }
    // SkipQuery holds only without a designer. With one attached the report's query runs all the
    // same, unless the data are loaded by now.
    if (isLoaded_ || (report_.SkipQuery && !designer) || report_.QuerySQL.empty()) return;
    // This is a copy because the view refers to text that belongs to a report or its grid.
    const std::u16string connection(EffectiveConnectionString());
    if (const auto source =
            CreateDataSource({report_, nullptr, connection, report_.QuerySQL.str()})) {
      source->FetchData();
      // Without a grid this query is all there is to fetch. With one the flag stays false, so that
      // FetchRecords still gets the grid's own records.
      if (!report_.DetailGrid) isLoaded_ = true;
    }
  });
}

bool ReportData::FetchRecords() {
  Run.BeginGeneration();
  bool isFetched = true;
  const platform::ComPtr<CZRDetailGrid> grid = report_.DetailGrid;
  if (grid) grid->PrepareRecordset();
  if (grid && !Run.batches) {
    const auto cursor = WaitCursorOf(report_);
    SetProgressText(TextId::FetchingRecords);
    isFetched = TryStep(report_, {"define\\ReportData", "GenerateData", 661}, [&] {
      grid->Recordset->Fetch();
      // BeginRun comes here with isLoaded_ false, so that test fails only if the flag was set
      // during the fetch. Records that came in that way are not joined by sample data.
      if (!isLoaded_ && report_.GetAttachedDesigner() && !report_.ParentReport)
        GenerateSampleData(*grid);
    });
    if (!isFetched) grid->DestroyData();
  }
  // This is set after a failed fetch too. BeginRun then calls DestroyData, which clears it with
  // the last use.
  isLoaded_ = true;
  return isFetched;
}

// A service may have sent its error where the records should be.
static void TellOfUnknownValues(CZRReport& report) {
  // The list is emptied before the tests, so names that are not shown now don't turup in a later
  // message.
  const auto values = std::exchange(report.Run.unknownValues, {});
  const bool lacksRecords = report.DetailGrid && report.DetailGrid->Recordset->RecordCount() == 0;
  if (values.empty() || !lacksRecords || report.RunsInParent()) return;
  ZRReuse::ShowMessageIfEnabled(ZRReuse::GetLangString(TextId::OnlyUnknownValues, {values}),
                                ZRReuse::MessageStyle::Information);
}

// When the records could not be fetched, the user has been told so and there is nothing to process.
void ReportData::ProcessRecords() {
  report_.RaiseProcessBegin();
  TellOfUnknownValues(report_);
  const platform::ComPtr<CZRDetailGrid> grid = report_.DetailGrid;
  if (grid && grid->Recordset->Store()) {
    SetProgressText(TextId::ProcessingRecords);
    // Open records are given up first, then the rest are sorted, because the grid takes the rows
    // in their sorted order.
    grid->Recordset->CancelAll();
    grid->Recordset->SortBySortFields();
    const auto cursor = WaitCursorOf(report_);
    grid->PrepareData();
  } else {
    report_.RaiseProcessEnd();
  }
  // As the last step, this is not reached when a handler or the grid throws, so half-processed
  // data don't pass for generated.
  isGenerated_ = true;
}

void ReportData::DestroyData() {
  const platform::ComPtr<CZRReport> kept(&report_);
  // With uses_ at 2 this lowers it to 1 and returns; from 1 it reaches 0 and the data are freed. A
  // call at 0 does nothing.
  if (uses_ == 0 || --uses_ > 0) return;
  isLoaded_ = isGenerated_ = false;
  Run.unknownValues.clear();
  // A step that fails must not keep the others from freeing their part.
  const auto attempt = [](const std::function<void()>& step) {
    TryAndShow(TextId::UnknownError, {"define\\ReportData", "DestroyData", 525}, step);
  };
  attempt([&] {
    if (report_.DetailGrid) report_.DetailGrid->DestroyData();
  });
  // DiscardGeneratedData would return early here, since isGenerated_ has just been cleared.
  attempt([&] { DropGeneratedGrid(); });
  attempt([&] { Run.pictures.Clear(); });
  attempt([&] { EndSubReportData(report_); });
  attempt([&] { Run.tables = {}; });
  attempt([&] { report_.CloseScripts(); });
}

void ReportData::DiscardGeneratedData() {
  // Finished pages go even if no data were generated. BeginRun calls this with its use counted, so
  // pages survive that call.
  if (!Running()) report_.Pages->FreeResultPages();
  if (!std::exchange(isGenerated_, false)) return;
  Run.BeginGeneration();
  if (report_.DetailGrid) report_.DetailGrid->DiscardRows();
  DropGeneratedGrid();
}

void ReportData::DropGeneratedGrid() {
  // The member is null before the rows go, so RunningDetailGrid already answers the designed grid
  // meanwhile. The local pointer keeps the old one alive until the end.
  const auto grid = std::exchange(GeneratedGrid, nullptr);
  if (!grid) return;
  Run.BeginGeneration();
  grid->DiscardRows();
  grid->Recordset->ReleaseData();
  if (report_.DetailGrid && report_.DetailGrid->CrossTab)
    report_.DetailGrid->CrossTab->Counted = {};
}

// --- data from the host ----------------------------------------------------------------------

void ReportData::PrepareLoadData() {
  if (!IsReplaceable()) return;
  DiscardGeneratedData();
  Run.BeginGeneration();
  // The exchange must stand first, so that the flag is set whatever permitsReloads_ says. A second
  // call before the run finds it true and doesn't raise Initialize again, nor does a call from
  // within that handler.
  const bool isFirst = !std::exchange(isLoaded_, true) && !permitsReloads_;
  if (isFirst) report_.UncoverValues();
  if (isFirst) report_.RaiseInitialize();
  if (report_.DetailGrid) report_.DetailGrid->PrepareRecordset();
}

void ReportData::CancelLoadData() {
  if (isLoaded_) DropRecords();
}

void ReportData::DropRecords() {
  // The extra use lets DestroyData count from 1 to 0 and free. In a running report it goes from 1
  // to 2 and back, and the data stay.
  ++uses_;
  DestroyData();
}

bool ReportData::ReportLoad(bool isLoaded) const {
  if (Run.batches) Run.batches->HasFailedToLoad = !isLoaded;
  return isLoaded;
}

bool ReportData::LoadDataFromXML(std::u16string_view text) {
  PrepareLoadData();
  // Only a null pointer fails here. An empty text with a valid pointer goes on to the loader.
  if (!text.data()) return ReportLoad(false);
  CzrTextDataLoadAdaptor adaptor(
      &report_, report_.DetailGrid ? report_.DetailGrid->Recordset.get() : nullptr);
  return ReportLoad(ZRReuse::LoadTextData(adaptor, text, ZRReuse::TextDataKind::Detect, {}));
}

bool ReportData::LoadDataFromURLEx(std::u16string_view location, std::u16string_view requestText) {
  const bool isLoaded =
      LoadReportDataText(nullptr, location, requestText, ZRReuse::TextDataKind::Detect);
  // Sub-reports keep what the text held for them as well.
  // The loop walks a copy of the list, since a handler may destroy the data.
  for (const auto& part : DataTableBindings(Run.tables)) {
    if (!part.recordset && part.report && part.report.get() != &report_)
      part.report->PrepareLoadData();
  }
  return isLoaded;
}

bool ReportData::LoadReportDataText(CZRRecordset* recordset, std::u16string_view location,
                                    std::u16string_view requestText, ZRReuse::TextDataKind kind) {
  if (location.empty()) return ReportLoad(false);
  // Rows and sums of the former records go before new ones arrive. A run that is going on keeps
  // them.
  if (!Running()) DiscardGeneratedData();
  if (!recordset && report_.DetailGrid) recordset = report_.DetailGrid->Recordset.get();
  CzrTextDataLoadAdaptor adaptor(&report_, recordset);
  const bool isLoaded = ZRReuse::LoadDataFromURL(adaptor, location, requestText, kind);
  PrepareLoadData();
  return ReportLoad(isLoaded);
}

platform::Text ReportData::ExtractXMLFromURLEx(std::u16string_view location,
                                               std::u16string_view requestText) {
  SetProgressText(TextId::FetchingServerData);
  // With neither report nor recordset in the adaptor, the text has nowhere to be loaded.
  CzrTextDataLoadAdaptor adaptor(nullptr, nullptr);
  auto loaded = ZRReuse::LoadTextFromURL(adaptor, location, requestText);
  EndProgress();
  return loaded ? platform::Text(loaded->text) : platform::Text();
}

// --- data sources ----------------------------------------------------------------------------

std::u16string_view ReportData::EffectiveConnectionString() const {
  for (const CZRReport* report = &report_; report; report = report->ParentReport.get()) {
    if (!report->ConnectionString.empty()) return report->ConnectionString;
    const auto* const grid = report->DetailGrid.get();
    if (grid && !grid->Recordset->ConnectionString.empty())
      return grid->Recordset->ConnectionString;
  }
  return {};
}

void ReportData::FetchAgain(CZRRecordset& recordset) {
  // The former value returns at the end of the scope, even if the fetch throws.
  const ZRReuse::ScopedValue unloaded(isLoaded_, false);
  recordset.Fetch();
}

// --- progress --------------------------------------------------------------------------------

void ReportData::SetShowProgressUI(VARIANT_BOOL shown) {
  if (!shown) EndProgress();
  ShowProgressUI = shown;
}

void ReportData::SetProgressText(TextId text) {
  // A sub-report stays silent, or it would open a window of its own beside that of the outer
  // report.
  if (ShowProgressUI && !RunsInParent()) progress_.ShowProgressText(text);
}

}  // namespace ZRDefine
