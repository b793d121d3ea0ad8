// Gets the report's data in place for a run, and away afterwards.
#include "Reuse/Messages/Messages.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Window/UserInterface.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"
#include "define/DataSource/CzrDataSourceBase.h"
#include "define/DataSource/CzrTextDataLoadAdaptor.h"
#include "define/DataSource/SampleData.h"
#include "define/Report/BatchSource.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"
#include "define/SubReport/SubReportData.h"

namespace ZRDefine {

namespace {

constexpr std::uint32_t kFetchingRecords = 26037, kProcessingRecords = 26056;
constexpr std::uint32_t kAskingServer = 26057;

// The report in a sub-report runs once for each row, under the cursor of the outermost one.
std::optional<ZRReuse::WaitCursor> WaitCursorOf(const CZRReport& report) {
  if (report.RunsInParent()) return std::nullopt;
  return std::optional<ZRReuse::WaitCursor>(std::in_place);
}

}  // namespace

// --- a run -----------------------------------------------------------------------------------

bool CZRReport::GenerateData() {
  const platform::ComPtr<CZRReport> kept(this);
  const auto fetchBatches = [&] { Run.batches->FetchRemainingBatches(); };
  if (Run.batches && !TryStep(*this, {"define\\ReportData", "GenerateData", 722}, fetchBatches)) {
    return false;
  }
  return GenerateDataForDisplay();
}

bool CZRReport::GenerateDataForDisplay() { return BeginRun(true); }

bool CZRReport::LoadRecords() {
  if (!BeginRun(false)) return false;
  if (--Run.depth == 0) CloseScripts();
  return true;
}

bool CZRReport::BeginRun(bool processesRecords) {
  const platform::ComPtr<CZRReport> kept(this);  // handlers may let go of it
  if (++Run.depth > 1) return true;
  ForgetDataOfFormerGrid();
  if (Run.dataGenerated) return true;
  if (!LoadOwnData()) {
    DestroyData();
    return false;
  }
  ForgetDataOfFormerGrid();
  bool isFetched = true;
  const bool isProcessed = TryStep(*this, {"define\\ReportData", "GenerateData", 722}, [&] {
    for (const auto& parameter : *Parameters) parameter->PrepareFormat();
    if (!Run.dataLoaded) isFetched = FetchRecords();
    if (processesRecords) ProcessRecords();
  });
  EndProgress();
  if (isFetched && isProcessed) return true;
  DestroyData();
  return false;
}

// Records go with their grid: a template that was loaded after them fetches its own.
void CZRReport::ForgetDataOfFormerGrid() {
  if (!DetailGrid || DetailGrid->Recordset->Store()) return;
  DiscardGeneratedData();
  Run.dataLoaded = false;
}

// Each handler may load the data and so spare the steps that follow.
bool CZRReport::LoadOwnData() {
  constexpr DISPID kLoadData = 200;  // of designers
  const ZRReuse::ScopedValue permitted(Run.reloadPermitted, true);
  return TryStep(*this, {"define\\ReportData", "GenerateData", 605}, [&] {
    if (!Run.dataLoaded) RaiseInitialize();
    IDispatch* const designer = GetAttachedDesigner();
    if (!Run.dataLoaded && designer) {
      const platform::Variant report(Dispatch());
      designer->Invoke(kLoadData, DISPATCH_METHOD, {&report, 1}, nullptr);
    }
    if (Run.dataLoaded || (SkipQuery && !designer) || QuerySQL.empty()) return;
    const std::u16string connection(EffectiveConnectionString());
    if (const auto source = CreateDataSource({*this, nullptr, connection, QuerySQL.str()})) {
      source->FetchData();
      if (!DetailGrid) Run.dataLoaded = true;
    }
  });
}

bool CZRReport::FetchRecords() {
  Run.BeginGeneration();
  bool isFetched = true;
  const platform::ComPtr<CZRDetailGrid> grid = DetailGrid;
  if (grid) grid->PrepareRecordset();
  if (grid && !Run.batches) {
    const auto cursor = WaitCursorOf(*this);
    SetProgressText(kFetchingRecords);
    isFetched = TryStep(*this, {"define\\ReportData", "GenerateData", 661}, [&] {
      grid->Recordset->Fetch();
      if (!Run.dataLoaded && GetAttachedDesigner() && !ParentReport) GenerateSampleData(*grid);
    });
    if (!isFetched) grid->DestroyData();
  }
  Run.dataLoaded = true;
  return isFetched;
}

void CZRReport::ProcessRecords() {
  RaiseProcessBegin();
  if (const platform::ComPtr<CZRDetailGrid> grid = DetailGrid) {
    SetProgressText(kProcessingRecords);
    grid->Recordset->CancelAll();
    grid->Recordset->SortBySortFields();
    const auto cursor = WaitCursorOf(*this);
    grid->PrepareData();
  } else {
    RaiseProcessEnd();
  }
  Run.dataGenerated = true;
}

void CZRReport::DestroyData() {
  const platform::ComPtr<CZRReport> kept(this);
  if (Run.depth == 0 || --Run.depth > 0) return;
  Run.dataLoaded = Run.dataGenerated = false;
  const auto attempt = [](auto step) {
    try {
      step();
    } catch (const ZRReuse::CZRException& exception) {
      ZRReuse::ShowExceptionMessageIfEnabled(exception);
    } catch (...) {
      ZRReuse::ShowInternalErrorAtIfEnabled({"define\\ReportData", "DestroyData", 525});
    }
  };
  attempt([&] {
    if (DetailGrid) DetailGrid->DestroyData();
  });
  attempt([&] { DropGeneratedGrid(); });
  attempt([&] { Run.pictures.Clear(); });
  attempt([&] { EndSubReportData(*this); });
  attempt([&] { Run.tables = {}; });
  attempt([&] { CloseScripts(); });
}

void CZRReport::_PullData() {
  if (GenerateData()) --Run.depth;
}

void CZRReport::DiscardGeneratedData() {
  if (!std::exchange(Run.dataGenerated, false)) return;
  Run.BeginGeneration();
  if (DetailGrid) DetailGrid->DiscardRows();
  DropGeneratedGrid();
}

void CZRReport::DropGeneratedGrid() {
  const auto grid = std::exchange(GeneratedGrid, nullptr);
  if (!grid) return;
  Run.BeginGeneration();
  grid->DiscardRows();
  grid->Recordset->ReleaseData();
}

// --- data from the host ----------------------------------------------------------------------

void CZRReport::PrepareLoadData() {
  if (Running() && !Run.reloadPermitted) return;
  DiscardGeneratedData();
  Run.BeginGeneration();
  if (!std::exchange(Run.dataLoaded, true) && !Run.reloadPermitted) RaiseInitialize();
  if (DetailGrid) DetailGrid->PrepareRecordset();
}

void CZRReport::CancelLoadData() {
  if (!Run.dataLoaded) return;
  ++Run.depth;
  DestroyData();
}

bool CZRReport::LoadDataFromXML(std::u16string_view text) {
  PrepareLoadData();
  if (!text.data()) return false;
  CzrTextDataLoadAdaptor adaptor(this, DetailGrid ? DetailGrid->Recordset.get() : nullptr);
  return ZRReuse::LoadTextData(adaptor, text, ZRReuse::TextDataKind::Detect, {});
}

bool CZRReport::LoadDataFromURLEx(std::u16string_view location, std::u16string_view requestText) {
  const bool isLoaded =
      LoadReportDataText(nullptr, location, requestText, ZRReuse::TextDataKind::Detect);
  // Sub-reports keep what the text held for them as well.
  for (const auto& part : DataTableBindings(Run.tables)) {  // a copy: handlers may end the data
    if (!part.recordset && part.report && part.report.get() != this) part.report->PrepareLoadData();
  }
  return isLoaded;
}

bool CZRReport::LoadReportDataText(CZRRecordset* recordset, std::u16string_view location,
                                   std::u16string_view requestText, ZRReuse::TextDataKind kind) {
  if (location.empty()) return false;
  if (!Running()) DiscardGeneratedData();
  if (!recordset && DetailGrid) recordset = DetailGrid->Recordset.get();
  CzrTextDataLoadAdaptor adaptor(this, recordset);
  const bool isLoaded = ZRReuse::LoadDataFromURL(adaptor, location, requestText, kind);
  PrepareLoadData();
  return isLoaded;
}

platform::Text CZRReport::ExtractXMLFromURLEx(std::u16string_view location,
                                              std::u16string_view requestText) {
  SetProgressText(kAskingServer);
  CzrTextDataLoadAdaptor adaptor(nullptr, nullptr);
  auto loaded = ZRReuse::LoadTextFromURL(adaptor, location, requestText);
  EndProgress();
  return loaded ? platform::Text(loaded->text) : platform::Text();
}

// --- data sources ----------------------------------------------------------------------------

std::u16string_view CZRReport::EffectiveConnectionString() const {
  for (const CZRReport* report = this; report; report = report->ParentReport.get()) {
    if (!report->ConnectionString.empty()) return report->ConnectionString;
    const auto* const grid = report->DetailGrid.get();
    if (grid && !grid->Recordset->ConnectionString.empty())
      return grid->Recordset->ConnectionString;
  }
  return {};
}

void CZRReport::QueryRecords(CZRRecordset& recordset) {
  const std::u16string connection(recordset.EffectiveConnectionString());
  const auto source = CreateDataSource({*this, &recordset, connection, recordset.QuerySQL.str()});
  if (source) source->FetchData();
}

// --- progress --------------------------------------------------------------------------------

void CZRReport::SetShowProgressUI(VARIANT_BOOL shown) {
  if (!shown) EndProgress();
  ShowProgressUI = shown;
}

void CZRReport::SetProgressText(std::uint32_t id) {
  if (ShowProgressUI && !RunsInParent()) progress_.ShowProgressText(id);
}

}  // namespace ZRDefine
