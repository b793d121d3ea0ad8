#include "Reuse/Utility/ScopedValue.h"
#include "define/Control/CZRTextBox.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

using Event = _IZorbelReportEvents;

static CZRReport* firingReport = nullptr;

CZRReport* CZRReport::FiringReport() const { return firingReport; }

// A handler may release the report.
template <class Steps>
void CZRReport::Fire(Steps steps) noexcept {
  const platform::ComPtr<CZRReport> kept(this);
  const ZRReuse::ScopedValue firing(firingReport, this);
  try {
    steps();
  } catch (...) {
  }
}

template <class... Arguments>
void CZRReport::RaiseToHost(DISPID event, const Arguments&... arguments) {
  if (Events.Handled(event)) Fire([&] { Events.Fire(event, arguments...); });
}

// --- data ------------------------------------------------------------------------------------

void CZRReport::RaiseInitialize() { RaiseToHost(Event::Initialize); }
void CZRReport::RaiseProcessBegin() { RaiseToHost(Event::ProcessBegin); }
void CZRReport::RaiseProcessEnd() { RaiseToHost(Event::ProcessEnd); }

void CZRReport::RaiseFetchRecord(CZRRecordset&, bool askHost) {
  if (askHost) RaiseToHost(Event::FetchRecord);
}

void CZRReport::RaiseBeforePostRecord(CZRRecordset& recordset) {
  if (GeneratedGrid) return;
  if (DetailRecordset() == &recordset) RaiseToHost(Event::BeforePostRecord);
}

void CZRReport::RaiseBeforeSort(std::u16string_view sortFields, CZRRecordset& recordset) {
  if (DetailGrid && DetailGrid->Recordset == &recordset) RaiseToHost(Event::BeforeSort, sortFields);
}

void CZRReport::RaiseProcessRecord(CZRRecordset&) { RaiseToHost(Event::ProcessRecord); }
void CZRReport::RaiseGroupBegin(CZRGroup& group) {
  RaiseToHost(Event::GroupBegin, group.Dispatch());
}
void CZRReport::RaiseGroupEnd(CZRGroup& group) { RaiseToHost(Event::GroupEnd, group.Dispatch()); }

// --- pages -----------------------------------------------------------------------------------

void CZRReport::RaiseGeneratePagesBegin() { RaiseToHost(Event::GeneratePagesBegin); }
void CZRReport::RaiseGeneratePagesEnd() { RaiseToHost(Event::GeneratePagesEnd); }
void CZRReport::RaisePageStart() { RaiseToHost(Event::PageStart); }
void CZRReport::RaisePageEnd() { RaiseToHost(Event::PageEnd); }
void CZRReport::RaisePageProcessRecord(CZRRecordset&) { RaiseToHost(Event::PageProcessRecord); }
void CZRReport::RaiseSectionFormat(CZRSection& section) {
  RaiseToHost(Event::SectionFormat, section.Dispatch());
}

// --- elements --------------------------------------------------------------------------------

void CZRReport::RaiseFieldGetDisplayText(CZRField& field) {
  RaiseToHost(Event::FieldGetDisplayText, field.Dispatch());
}

void CZRReport::RaiseTextBoxGetDisplayText(CZRTextBox& box) {
  RaiseToHost(Event::TextBoxGetDisplayText, box.Dispatch());
}

void CZRReport::RaiseControlCustomDraw(CZRControl& control, ZRReuse::CDrawDevice& device,
                                       const platform::Rect& rect) {
  if (!Events.Handled(Event::ControlCustomDraw)) return;
  Fire([&] {
    auto& graphics = *Graphics();
    const CZRGraphics::Binding binding(graphics, device, rect);
    graphics.SelectFont(control.Font.get());
    Events.Fire(Event::ControlCustomDraw, control.Dispatch(), graphics.Dispatch());
  });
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
  RaiseToHost(Event::PrintBegin);
}

void CZRReport::RaisePrintEnd() { RaiseToHost(Event::PrintEnd); }
void CZRReport::RaisePrintPage(std::int32_t page) { RaiseToHost(Event::PrintPage, page); }
void CZRReport::RaisePrintAborted() { RaiseToHost(Event::PrintAborted); }

void CZRReport::RaiseExportBegin(platform::Object& option) {
  Run.abortExport = false;
  RaiseToHost(Event::ExportBegin, option.Dispatch());
}

void CZRReport::RaiseExportEnd(platform::Object& option) {
  RaiseToHost(Event::ExportEnd, option.Dispatch());
}

void CZRReport::RaiseShowPreviewWnd(platform::Object& viewer) {
  RaiseToHost(Event::ShowPreviewWnd, viewer.Dispatch());
}

}  // namespace ZRDefine
