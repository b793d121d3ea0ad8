#include "Reuse/Messages/Messages.h"
#include "Reuse/Model/ScopedValue.h"
#include "define/Control/CZRTextBox.h"
#include "define/Printer/COptionIni.h"
#include "define/Report/CZRReport.h"
#include "define/Script/CzrScriptEngine.h"

namespace ZRDefine {

using Event = _IZorbelReportEvents;

static thread_local CZRReport* firingReport = nullptr;
static thread_local int firingEvents = 0;
constexpr int kMostFiringEvents = 100;  // those that cause each other would exhaust the stack

CZRReport* CZRReport::FiringReport() const { return firingReport; }

// A handler may release the report.
template <class Steps>
void CZRReport::Fire(Steps steps) noexcept {
  if (firingEvents >= kMostFiringEvents) return;
  const platform::ComPtr<CZRReport> kept(this);
  const ZRReuse::ScopedValue firing(firingReport, this);
  const ZRReuse::ScopedValue nested(firingEvents, firingEvents + 1);
  try {
    steps();
  } catch (...) {
  }
}

template <class... Arguments>
void CZRReport::RaiseToHost(DISPID event, const Arguments&... arguments) {
  if (Events.Handled(event)) Fire([&] { Events.Fire(event, arguments...); });
}

template <class... Arguments>
void CZRReport::Raise(const EventScript& script, DISPID event, const Arguments&... arguments) {
  if (script.text.empty()) return RaiseToHost(event, arguments...);
  const platform::ComPtr<platform::Object> sender(script.sender);
  Fire([&] {
    ExecuteEventScript(script);
    Events.Fire(event, arguments...);
  });
}

template <class... Arguments>
void CZRReport::RaiseHostFirst(const EventScript& script, DISPID event,
                               const Arguments&... arguments) {
  if (script.text.empty()) return RaiseToHost(event, arguments...);
  const platform::ComPtr<platform::Object> sender(script.sender);
  Fire([&] {
    Events.Fire(event, arguments...);
    ExecuteEventScript(script);
  });
}

void CZRReport::RaiseScript(const EventScript& script) {
  if (!script.text.empty()) Fire([&] { ExecuteEventScript(script); });
}

// --- scripts ---------------------------------------------------------------------------------

// The script may end the run, and with it its engine.
void CZRReport::ExecuteEventScript(const EventScript& script) try {
  if (script.text.empty()) return;
  if (!scripts_) scripts_ = std::make_shared<CzrScriptEngine>(*this);
  const auto scripts = scripts_;
  scripts->RunEventScript(script);
} catch (const ZRReuse::CZRException& error) {
  ShowScriptError(error);
} catch (...) {
  ZRReuse::ShowErrorWithSourceIfEnabled(
      ZRReuse::FillText(u"Unknown error arised when execute '%s' script.", {script.name}),
      {"define\\Report", "ExecuteEventScript", 4878});
}

// One for each run of the outermost report, however many scripts fail.
void CZRReport::ShowScriptError(const ZRReuse::CZRException& error) {
  CZRReport* outermost = this;
  while (auto* const parent = outermost->ParentReport.get()) outermost = parent;
  auto& run = outermost->Run;
  if (std::exchange(run.scriptErrorShown, run.generation) == run.generation) return;
  ZRReuse::ShowExceptionMessageIfEnabled(error);
}

// --- data ------------------------------------------------------------------------------------

void CZRReport::RaiseInitialize() {
  Raise({InitializeScript, u"InitializeScript"}, Event::Initialize);
}

void CZRReport::RaiseProcessBegin() {
  Raise({ProcessBeginScript, u"ProcessBeginScript"}, Event::ProcessBegin);
}

void CZRReport::RaiseProcessEnd() {
  Raise({ProcessEndScript, u"ProcessEndScript"}, Event::ProcessEnd);
}

void CZRReport::RaiseFetchRecord(CZRRecordset& recordset, bool askHost) {
  const EventScript script{recordset.FetchRecordScript, u"FetchRecordScript", &recordset};
  askHost ? RaiseHostFirst(script, Event::FetchRecord) : RaiseScript(script);
}

// Hosts hear of the records that they know.
static bool IsDesignedRecordset(const CZRReport& report, const CZRRecordset& recordset) {
  return report.DetailGrid && report.DetailGrid->Recordset == &recordset;
}

void CZRReport::RaiseBeforePostRecord(CZRRecordset& recordset) {
  if (GeneratedGrid) return;
  const EventScript script{recordset.BeforePostRecordScript, u"BeforePostRecordScript", &recordset};
  IsDesignedRecordset(*this, recordset) ? Raise(script, Event::BeforePostRecord)
                                        : RaiseScript(script);
}

void CZRReport::RaiseBeforeSort(platform::Text sortFields, CZRRecordset& recordset) {
  const EventScript script{BeforeSortScript, u"BeforeSortScript", &recordset};
  IsDesignedRecordset(*this, recordset) ? Raise(script, Event::BeforeSort, sortFields.view())
                                        : RaiseScript(script);
}

void CZRReport::RaiseProcessRecord(CZRRecordset& recordset) {
  Raise({recordset.ProcessRecordScript, u"ProcessRecordScript", &recordset}, Event::ProcessRecord);
}

void CZRReport::RaiseGroupBegin(CZRGroup& group) {
  Raise({group.GroupBeginScript, u"GroupBeginScript", &group}, Event::GroupBegin, group.Dispatch());
}

void CZRReport::RaiseGroupEnd(CZRGroup& group) {
  Raise({group.GroupEndScript, u"GroupEndScript", &group}, Event::GroupEnd, group.Dispatch());
}

// --- pages -----------------------------------------------------------------------------------

void CZRReport::RaiseGeneratePagesBegin() {
  Raise({GeneratePagesBeginScript, u"GeneratePagesBeginScript"}, Event::GeneratePagesBegin);
}

void CZRReport::RaiseGeneratePagesEnd() {
  Raise({GeneratePagesEndScript, u"GeneratePagesEndScript"}, Event::GeneratePagesEnd);
}

void CZRReport::RaisePageStart() { Raise({PageStartScript, u"PageStartScript"}, Event::PageStart); }
void CZRReport::RaisePageEnd() { Raise({PageEndScript, u"PageEndScript"}, Event::PageEnd); }

void CZRReport::RaisePageProcessRecord(CZRRecordset& recordset) {
  Raise({recordset.PageProcessRecordScript, u"PageProcessRecordScript", &recordset},
        Event::PageProcessRecord);
}

void CZRReport::RaiseSectionFormat(CZRSection& section) {
  Raise({section.FormatScript, u"FormatScript", &section}, Event::SectionFormat,
        section.Dispatch());
}

// --- elements --------------------------------------------------------------------------------

void CZRReport::RaiseFieldGetDisplayText(CZRField& field) {
  const EventScript script{field.GetDisplayTextScript, u"GetDisplayTextScript", &field};
  const bool askHost =
      Events.Handled(Event::FieldGetDisplayText) && field.Recordset() == DetailRecordset();
  askHost ? Raise(script, Event::FieldGetDisplayText, field.Dispatch()) : RaiseScript(script);
}

void CZRReport::RaiseTextBoxGetDisplayText(CZRTextBox& box) {
  Raise({box.GetDisplayTextScript, u"GetDisplayTextScript", &box}, Event::TextBoxGetDisplayText,
        box.Dispatch());
}

void CZRReport::RaiseControlCustomDraw(CZRControl& control, ZRReuse::CDrawDevice& device,
                                       const platform::Rect& rect) {
  const EventScript script{control.CustomDrawScript, u"CustomDrawScript", &control};
  if (script.text.empty() && !Events.Handled(Event::ControlCustomDraw)) return;
  auto& graphics = *Graphics();
  const CZRGraphics::Binding binding(graphics, device, rect);
  graphics.SelectFont(control.Font.get());
  Raise(script, Event::ControlCustomDraw, control.Dispatch(), graphics.Dispatch());
}

void CZRReport::RaiseChartRequestData(platform::Object& chart) {
  RaiseToHost(Event::ChartRequestData, chart.Dispatch());
}

// --- output ----------------------------------------------------------------------------------

void CZRReport::RaisePrintBegin() {
  if (Run.reloadPermitted) return;
  const platform::ComPtr<CZRReport> kept(this);
  const ZRReuse::ScopedValue reloads(Run.reloadPermitted, true);
  Run.abortPrint = false;
  Raise({PrintBeginScript, u"PrintBeginScript"}, Event::PrintBegin);
}

void CZRReport::RaisePrintEnd() {
  RaiseHostFirst({PrintEndScript, u"PrintEndScript"}, Event::PrintEnd);
}

void CZRReport::RaisePrintPage(std::int32_t page) {
  RaiseHostFirst({PrintPageScript, u"PrintPageScript"}, Event::PrintPage, page);
}

void CZRReport::RaisePrintAborted() { RaiseToHost(Event::PrintAborted); }

void CZRReport::AbortPrint() {
  Run.abortPrint = true;
  RaisePrintAborted();
}

void CZRReport::RaiseExportBegin(platform::Object& option) {
  Run.abortExport = false;
  COptionIni::OfProcess().ExportPathPicked = false;
  Raise({ExportBeginScript, u"ExportBeginScript", &option}, Event::ExportBegin, option.Dispatch());
}

void CZRReport::RaiseExportEnd(platform::Object& option) {
  Raise({ExportEndScript, u"ExportEndScript", &option}, Event::ExportEnd, option.Dispatch());
}

void CZRReport::RaiseShowPreviewWnd(platform::Object& viewer) {
  Raise({ShowPreviewWndScript, u"ShowPreviewWndScript", &viewer}, Event::ShowPreviewWnd,
        viewer.Dispatch());
}

}  // namespace ZRDefine
