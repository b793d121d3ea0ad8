// The base class of CZRReport that raises its events. Each Raise function runs the template's
// script for the event and then calls the hosts' handlers. What they throw ends the event, but
// seldom reaches the caller. A host's sink may say which events it handles, so an event that nobody
// handles costs one test. The scripts of a run share one Script/CzrScriptEngine.h.
//
// Handlers may walk the records, and leave one open: afterwards the report stands on its own record
// again (RecordsPlace.h).
#pragma once

#include <cstdint>
#include <memory>

#include "Reuse/Messages/CZRException.h"
#include "platform/com/events.h"
#include "platform/graphics/geometry.h"

namespace ZRReuse {
class CDrawDevice;
}

namespace ZRDefine {

class CZRControl;
class CZRField;
class CZRGroup;
class CZRRecordset;
class CZRReport;
class CZRSection;
class CZRTextBox;
class CzrScriptEngine;
struct EventScript;

class ReportEvents {
 public:
  platform::EventSource Events;
  HRESULT QueryMore(const IID& id, void** result) { return Events.Query(id, result); }

  // Answers the report whose event this thread is handling, or null outside of events.
  CZRReport* FiringReport() const;
  // Answers how many events this thread has handled. As long as the count is the same, no handler
  // can have changed a report.
  static std::uint32_t FiredEvents();

  void RaiseInitialize();
  void RaiseProcessBegin();
  void RaiseProcessEnd();
  // The hosts come first here, and only if askHost is set. What they throw reaches the caller.
  void RaiseFetchRecord(CZRRecordset& recordset, bool askHost);
  void RaiseBeforePostRecord(CZRRecordset& recordset);
  // The text is passed as a copy, since handlers may change the recordset's own.
  void RaiseBeforeSort(platform::Text sortFields, CZRRecordset& recordset);
  void RaiseProcessRecord(CZRRecordset& recordset);
  void RaiseGroupBegin(CZRGroup& group);
  void RaiseGroupEnd(CZRGroup& group);

  void RaiseGeneratePagesBegin();
  void RaiseGeneratePagesEnd();
  void RaisePageStart();
  void RaisePageEnd();
  // Tells whether a script or a host hears that pages begin or end.
  bool HandlesPages() const;
  void RaisePageProcessRecord(CZRRecordset& recordset);
  void RaiseSectionFormat(CZRSection& section);
  // Tells whether a script or a host may change the section in that event.
  bool HandlesSectionFormat(const CZRSection& section) const;

  void RaiseFieldGetDisplayText(CZRField& field);
  void RaiseTextBoxGetDisplayText(CZRTextBox& box);
  // Handlers paint into the control's rectangle on the device.
  void RaiseControlCustomDraw(CZRControl& control, ZRReuse::CDrawDevice& device,
                              const platform::Rect& rect);
  void RaiseChartRequestData(platform::Object& chart);

  void RaisePrintBegin();  // A handler may load the report anew, or abort the print.
  // In these two the hosts come before the script.
  void RaisePrintEnd();
  void RaisePrintPage(std::int32_t page);
  void RaisePrintAborted();
  void RaiseExportBegin(platform::Object& option);  // A handler may set Run.abortExport.
  void RaiseExportEnd(platform::Object& option);
  void RaiseShowPreviewWnd(platform::Object& viewer);

  // Ends the script engine with all variables of the scripts. The next script starts a new one.
  void CloseScripts() { scripts_.reset(); }

 protected:
  explicit ReportEvents(CZRReport& report);

 private:
  template <class Steps>
  void Fire(const EventScript& script, const Steps& steps) noexcept;
  template <class... Arguments>
  void RaiseToHost(DISPID event, const Arguments&... arguments);
  template <class... Arguments>
  void Raise(const EventScript& script, DISPID event, const Arguments&... arguments);
  template <class... Arguments>
  void RaiseHostFirst(const EventScript& script, DISPID event, const Arguments&... arguments);
  void RaiseScript(const EventScript& script);
  void ExecuteEventScript(const EventScript& script);
  void ShowScriptError(const ZRReuse::CZRException& error);

  CZRReport& report_;
  std::shared_ptr<CzrScriptEngine> scripts_;  // It is null until a run's first script.
};

}  // namespace ZRDefine
