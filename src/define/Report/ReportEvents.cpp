/*
 * Runs the handlers of a report's events, the template's script and the host's sinks, inside one
 * guarded frame. The Raise functions pack script text, script name and often a sender into an
 * EventScript, and the private templates decide whether anybody listens and in which order script
 * and host run. Fire then keeps the objects alive, notes the firing report and the depth of
 * nesting for this thread, and swallows what the handlers throw. Scripts share one engine, made
 * when the first of them runs and kept until CloseScripts. RaiseFetchRecord is the one that
 * carries a host's exception out to its caller.
 */
#include "define/Report/ReportEvents.h"

#include "Reuse/Messages/Messages.h"
#include "Reuse/Model/ScopedValue.h"
#include "define/Control/CZRTextBox.h"
#include "define/Report/CZRReport.h"
#include "define/Report/RecordsPlace.h"
#include "define/Script/CzrScriptEngine.h"
#include "user_texts.h"

namespace ZRDefine {

using Event = _IZorbelReportEvents;

// CZRReport derives from this class, so the report isn't constructed yet at this point. Its
// reference may be stored, but its members can't be used here.
ReportEvents::ReportEvents(CZRReport& report) : Events(report, Event::info), report_(report) {}

// These belong to the thread and not to one report, so an event that one report raises inside a
// handler of another adds to the same depth.
static thread_local CZRReport* firingReport = nullptr;
static thread_local int firingEvents = 0;
// It only counts up, and wraps to 0 after the largest 32-bit value, so compare two readings for
// equality and not for order.
static thread_local std::uint32_t firedEvents = 0;
// Events that cause each other without end would exhaust the stack.
constexpr int kMostFiringEvents = 100;

// Answers the innermost report that is firing on this thread, which may be another one than the
// object asked.
CZRReport* ReportEvents::FiringReport() const { return firingReport; }
std::uint32_t ReportEvents::FiredEvents() { return firedEvents; }

// Holds the report during the steps, since a handler may release it.
template <class Steps>
void ReportEvents::Fire(const EventScript& script, const Steps& steps) noexcept {
  // At the limit the event is dropped silently: neither script nor host runs, and firedEvents
  // stays as it is. Depths 0 to 99 pass, so at most 100 events are nested.
  if (firingEvents >= kMostFiringEvents) return;
  // Counted before the handlers run, so an event counts even if its handler throws, since it may
  // have changed the report before that.
  ++firedEvents;
  const platform::ComPtr<CZRReport> kept(&report_);
  // The sender needs a hold of its own, since a handler may drop the section or group in question
  // while the report lives on.
  const platform::ComPtr<platform::Object> sender(script.sender);
  // Both values go back when Fire returns, so after a nested event the outer report is the firing
  // one again.
  const ZRReuse::ScopedValue firing(firingReport, &report_);
  const ZRReuse::ScopedValue nested(firingEvents, firingEvents + 1);
  try {
    // The place is made inside the try block, and so goes back to the report's record before a
    // catch is entered, also when a handler throws. After Forget the report stays on the record
    // that the handlers chose. Fire is noexcept, so an exception that got past this block would
    // end the process.
    RecordsPlace place(report_);
    if (script.choosesRecord) place.Forget();
    steps();
  } catch (...) {
  }
}

template <class... Arguments>
void ReportEvents::Raise(const EventScript& script, DISPID event, const Arguments&... arguments) {
  // An event that nobody hears returns before Fire, so it neither touches the records nor raises
  // the count that FiredEvents answers.
  if (script.text.empty() && !Events.Handled(event)) return;
  Fire(script, [&] {
    ExecuteEventScript(script);
    // ExecuteEventScript catches what the script throws, so the host hears of the event even after
    // its script has failed.
    Events.Fire(event, arguments...);
  });
}

template <class... Arguments>
void ReportEvents::RaiseHostFirst(const EventScript& script, DISPID event,
                                  const Arguments&... arguments) {
  if (script.text.empty() && !Events.Handled(event)) return;
  Fire(script, [&] {
    // Here the order matters for failures too: if a host's handler throws, Fire ends the steps and
    // the script doesn't run.
    Events.Fire(event, arguments...);
    ExecuteEventScript(script);
  });
}

template <class... Arguments>
void ReportEvents::RaiseToHost(DISPID event, const Arguments&... arguments) {
  // With no script text the event depends on the host alone: Raise tests just the sinks, and
  // ExecuteEventScript returns at once.
  Raise({platform::Text(), {}}, event, arguments...);
}

void ReportEvents::RaiseScript(const EventScript& script) {
  if (!script.text.empty()) Fire(script, [&] { ExecuteEventScript(script); });
}

// --- scripts ---------------------------------------------------------------------------------

// Holds the script engine during the call, since the script may end the run that owns it.
void ReportEvents::ExecuteEventScript(const EventScript& script) try {
  if (script.text.empty()) return;
  // The try block spans the whole function, so a failure to create the engine is shown to the user
  // like that of a script.
  if (!scripts_) scripts_ = std::make_shared<CzrScriptEngine>(report_);
  const auto scripts = scripts_;
  scripts->RunEventScript(script);
} catch (const ZRReuse::CZRException& error) {
  ShowScriptError(error);
} catch (...) {
  ZRReuse::ShowErrorWithSourceIfEnabled(
      ZRReuse::FillText(u"Unknown error arised when execute '%s' script.", {script.name}),
      {"define\\Report", "ExecuteEventScript", 4878});
}

// The user sees one error for each run of the outermost report, however many scripts fail.
void ReportEvents::ShowScriptError(const ZRReuse::CZRException& error) {
  CZRReport* outermost = &report_;
  while (auto* const parent = outermost->ParentReport.get()) outermost = parent;
  auto& run = outermost->Run;
  // The exchange stores the current generation and answers the one stored before. Say the
  // generation is 5 and scriptErrorShown is 4: the first failure gets 4 and shows its message, the
  // second gets 5 and returns. A new generation opens the test again.
  if (std::exchange(run.scriptErrorShown, run.generation) == run.generation) return;
  ZRReuse::ShowExceptionMessageIfEnabled(error);
}

// --- data ------------------------------------------------------------------------------------

void ReportEvents::RaiseInitialize() {
  Raise({report_.InitializeScript, u"InitializeScript"}, Event::Initialize);
}

void ReportEvents::RaiseProcessBegin() {
  Raise({report_.ProcessBeginScript, u"ProcessBeginScript"}, Event::ProcessBegin);
}

void ReportEvents::RaiseProcessEnd() {
  Raise({report_.ProcessEndScript, u"ProcessEndScript"}, Event::ProcessEnd);
}

void ReportEvents::RaiseFetchRecord(CZRRecordset& recordset, bool askHost) {
  const EventScript script{recordset.FetchRecordScript, u"FetchRecordScript", &recordset};
  // Without a host to ask only the script runs, and then nothing reaches the caller.
  if (!askHost || !Events.Handled(Event::FetchRecord)) return RaiseScript(script);
  std::exception_ptr failure;
  Fire(script, [&] {
    try {
      Events.Fire(Event::FetchRecord);
    } catch (...) {
      // Fire would swallow the exception, so it is kept here and thrown anew once Fire has put the
      // report's state back. The early return skips the script, which has no fetched records to
      // work on.
      failure = std::current_exception();
      return;
    }
    ExecuteEventScript(script);
  });
  if (!failure) return;
  const auto text = ZRReuse::GetLangString(TextId::HostWithoutRecords);
  throw ZRReuse::CZRException(ZRReuse::TextWithCause(text, failure));
}

// Hosts hear only of the detail grid's records, since these events don't say which are meant.
static bool IsDesignedRecordset(const CZRReport& report, const CZRRecordset& recordset) {
  return report.DetailGrid && report.DetailGrid->Recordset == &recordset;
}

void ReportEvents::RaiseBeforePostRecord(CZRRecordset& recordset) {
  // While GeneratedGrid is set, neither the script nor the host hears of posted records.
  if (report_.GeneratedGrid) return;
  const EventScript script{recordset.BeforePostRecordScript, u"BeforePostRecordScript", &recordset};
  IsDesignedRecordset(report_, recordset) ? Raise(script, Event::BeforePostRecord)
                                          : RaiseScript(script);
}

void ReportEvents::RaiseBeforeSort(platform::Text sortFields, CZRRecordset& recordset) {
  // The script belongs to the report but its sender is the recordset being sorted, so one script
  // serves the sorts of different recordsets.
  const EventScript script{report_.BeforeSortScript, u"BeforeSortScript", &recordset};
  IsDesignedRecordset(report_, recordset) ? Raise(script, Event::BeforeSort, sortFields.view())
                                          : RaiseScript(script);
}

void ReportEvents::RaiseProcessRecord(CZRRecordset& recordset) {
  Raise({recordset.ProcessRecordScript, u"ProcessRecordScript", &recordset}, Event::ProcessRecord);
}

void ReportEvents::RaiseGroupBegin(CZRGroup& group) {
  Raise({group.GroupBeginScript, u"GroupBeginScript", &group}, Event::GroupBegin, group.Dispatch());
}

void ReportEvents::RaiseGroupEnd(CZRGroup& group) {
  Raise({group.GroupEndScript, u"GroupEndScript", &group}, Event::GroupEnd, group.Dispatch());
}

// --- pages -----------------------------------------------------------------------------------

void ReportEvents::RaiseGeneratePagesBegin() {
  Raise({report_.GeneratePagesBeginScript, u"GeneratePagesBeginScript"}, Event::GeneratePagesBegin);
}

void ReportEvents::RaiseGeneratePagesEnd() {
  Raise({report_.GeneratePagesEndScript, u"GeneratePagesEndScript"}, Event::GeneratePagesEnd);
}

void ReportEvents::RaisePageStart() {
  Raise({report_.PageStartScript, u"PageStartScript"}, Event::PageStart);
}
void ReportEvents::RaisePageEnd() {
  Raise({report_.PageEndScript, u"PageEndScript"}, Event::PageEnd);
}

bool ReportEvents::HandlesPages() const {
  // These are the tests that Raise makes for the two page events. If the answer is false,
  // RaisePageStart and RaisePageEnd return without effect.
  return !report_.PageStartScript.empty() || !report_.PageEndScript.empty() ||
         Events.Handled(Event::PageStart) || Events.Handled(Event::PageEnd);
}

void ReportEvents::RaisePageProcessRecord(CZRRecordset& recordset) {
  Raise({recordset.PageProcessRecordScript, u"PageProcessRecordScript", &recordset},
        Event::PageProcessRecord);
}

void ReportEvents::RaiseSectionFormat(CZRSection& section) {
  // A header or footer outside the grid shows the record that its handlers choose.
  const bool choosesRecord = dynamic_cast<CZRPageSection*>(&section) != nullptr;
  Raise({section.FormatScript, u"FormatScript", &section, choosesRecord}, Event::SectionFormat,
        section.Dispatch());
}

bool ReportEvents::HandlesSectionFormat(const CZRSection& section) const {
  return !section.FormatScript.empty() || Events.Handled(Event::SectionFormat);
}

// --- elements --------------------------------------------------------------------------------

void ReportEvents::RaiseFieldGetDisplayText(CZRField& field) {
  const EventScript script{field.GetDisplayTextScript, u"GetDisplayTextScript", &field};
  // A host is asked only about fields of the detail recordset. Other fields still run their own
  // script, even if the host handles the event.
  const bool askHost =
      Events.Handled(Event::FieldGetDisplayText) && field.Recordset() == report_.DetailRecordset();
  askHost ? Raise(script, Event::FieldGetDisplayText, field.Dispatch()) : RaiseScript(script);
}

void ReportEvents::RaiseTextBoxGetDisplayText(CZRTextBox& box) {
  Raise({box.GetDisplayTextScript, u"GetDisplayTextScript", &box}, Event::TextBoxGetDisplayText,
        box.Dispatch());
}

void ReportEvents::RaiseControlCustomDraw(CZRControl& control, ZRReuse::CDrawDevice& device,
                                          const platform::Rect& rect) {
  const EventScript script{control.CustomDrawScript, u"CustomDrawScript", &control};
  // Raise makes the same test, but it has to come here as well, before the graphics object is
  // bound for a control that nobody draws.
  if (script.text.empty() && !Events.Handled(Event::ControlCustomDraw)) return;
  auto& graphics = *report_.Graphics();
  // The binding must stand before the font is selected and until Raise returns, since handlers
  // paint through the graphics object that it ties to this device and rectangle.
  const CZRGraphics::Binding binding(graphics, device, rect);
  graphics.SelectFont(control.Font.get());
  Raise(script, Event::ControlCustomDraw, control.Dispatch(), graphics.Dispatch());
}

void ReportEvents::RaiseChartRequestData(platform::Object& chart) {
  RaiseToHost(Event::ChartRequestData, chart.Dispatch());
}

// --- output ----------------------------------------------------------------------------------

void ReportEvents::RaisePrintBegin() {
  // Reloads are permitted below for the time of the event. A print that a handler starts meanwhile
  // therefore raises no second PrintBegin, and leaves abortPrint as the handler has set it.
  if (report_.PermitsReloads()) return;
  // Declared before reloads and so destroyed after it: the report is still alive when the
  // permission ends, even if a handler has released it. The hold in Fire is gone by then.
  const platform::ComPtr<CZRReport> kept(&report_);
  const auto reloads = report_.PermitReloads(true);
  // Cleared before the handlers run, so that an abort left from an earlier print doesn't stop this
  // one.
  report_.Run.abortPrint = false;
  Raise({report_.PrintBeginScript, u"PrintBeginScript"}, Event::PrintBegin);
}

void ReportEvents::RaisePrintEnd() {
  RaiseHostFirst({report_.PrintEndScript, u"PrintEndScript"}, Event::PrintEnd);
}

void ReportEvents::RaisePrintPage(std::int32_t page) {
  RaiseHostFirst({report_.PrintPageScript, u"PrintPageScript"}, Event::PrintPage, page);
}

void ReportEvents::RaisePrintAborted() { RaiseToHost(Event::PrintAborted); }

void ReportEvents::RaiseExportBegin(platform::Object& option) {
  // ReportExport reads this flag after the event. Clearing it first means that an abort found
  // there comes from this export and not from an earlier one.
  report_.Run.abortExport = false;
  Raise({report_.ExportBeginScript, u"ExportBeginScript", &option}, Event::ExportBegin,
        option.Dispatch());
}

void ReportEvents::RaiseExportEnd(platform::Object& option) {
  Raise({report_.ExportEndScript, u"ExportEndScript", &option}, Event::ExportEnd,
        option.Dispatch());
}

void ReportEvents::RaiseShowPreviewWnd(platform::Object& viewer) {
  Raise({report_.ShowPreviewWndScript, u"ShowPreviewWndScript", &viewer}, Event::ShowPreviewWnd,
        viewer.Dispatch());
}

}  // namespace ZRDefine
