/*
 * Passes printing and document calls on to one PagePrinting, opens previews through the upper
 * layers, and exchanges printer settings with a shared setup object. The functions that run pages
 * hold a reference to the report, because event handlers may let go of it meanwhile. Pages are
 * reported as saved only once their bytes have been made and, for a file, written.
 */
#include "define/Report/ReportPrinting.h"

#include "define/Printer/CZRSharePrintSetupObject.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"
#include "define/Report/UpperLayers.h"
#include "define/Utility/CZRBinaryObject.h"

namespace ZRDefine {

// Handlers may release the report in the middle of each function, so each one holds it.
using KeptReport = platform::ComPtr<CZRReport>;

PagePrinting& ReportPrinting::Printing() {
  // The object is made once and then kept, so the pages loaded by PrintDocumentData and the job
  // opened by BeginLoopPrint are still there for the calls that follow.
  if (!printing_) printing_ = UpperLayers::Get().CreatePagePrinting(report_);
  return *printing_;
}

void ReportPrinting::PrintEx(ZRPrintGenerateStyle style, VARIANT_BOOL showPrintDialog) {
  const KeptReport kept(&report_);
  Printing().Print(style, showPrintDialog);
}

bool ReportPrinting::BeginLoopPrint(ZRPrintGenerateStyle style, VARIANT_BOOL showPrintDialog) {
  const KeptReport kept(&report_);
  return Printing().BeginLoopPrint(style, showPrintDialog);
}

void ReportPrinting::LoopPrint() {
  const KeptReport kept(&report_);
  Printing().LoopPrint();
}

void ReportPrinting::EndLoopPrint() {
  const KeptReport kept(&report_);
  Printing().EndLoopPrint();
}

void ReportPrinting::AbortPrint() {
  // The flag is set before the event is raised, so a handler already finds the print marked as
  // aborted.
  report_.Run.abortPrint = true;
  report_.RaisePrintAborted();
}

void ReportPrinting::PrintPreviewEx(ZRPrintGenerateStyle style, VARIANT_BOOL showModal,
                                    VARIANT_BOOL maximize) {
  const KeptReport kept(&report_);
  TryStep(report_, {"define\\Report", "PrintPreviewEx", 3254},
          [&] { UpperLayers::Get().ShowPreviewDialog(report_, style, showModal, maximize); });
}

// --- documents -------------------------------------------------------------------------------

bool ReportPrinting::PrintDocumentData(CZRBinaryObject* document) {
  const KeptReport kept(&report_);
  // A missing document is passed on as empty bytes. True means that the document was loaded and
  // Print was called, not that anything reached the paper, as Print answers nothing.
  if (!Printing().LoadDocumentData(document ? document->Bytes() : std::string_view())) return false;
  Print(true);
  return true;
}

// What the host does with the bytes is its own affair, so they count as saved.
platform::ComPtr<CZRBinaryObject> ReportPrinting::GenerateDocumentData() {
  const KeptReport kept(&report_);
  auto document = CZRBinaryObject::Create(Printing().GenerateDocumentData());
  // Empty bytes mean a failure, so the pages don't count as saved, but the caller still gets an
  // object.
  if (!document->Bytes().empty()) UpperLayers::Get().OnPagesSaved(report_);
  return document;
}

bool ReportPrinting::SaveDocumentFile(std::u16string_view location) {
  const KeptReport kept(&report_);
  const auto document = CZRBinaryObject::Create(Printing().GenerateDocumentData());
  if (!document->SaveToFile(location)) return false;
  UpperLayers::Get().OnPagesSaved(report_);
  return true;
}

// --- the shared print setup ------------------------------------------------------------------

CZRSharePrintSetupObject* ReportPrinting::SharePrintSetupObject() const {
  return &CZRSharePrintSetupObject::OfThread();
}

// The designed paper of a report is nobody's choice, so the report neither takes a shared one nor
// gives its own to others.
static std::int32_t SharedOptionsOf(const CZRReport& report) {
  constexpr std::int32_t kPaper = zrspsoPaperKind | zrspsoPaperOrientation;
  // With PrintAsDesignPaper the two paper bits are masked out and the others stay. If only paper
  // bits were set, the result is 0, and both functions below leave the printer and the shared
  // setup untouched.
  return report.SharePrintSetupOptions & ~(report.PrintAsDesignPaper ? kPaper : 0);
}

void ReportPrinting::ApplySharePrintSetup() {
  const std::int32_t options = SharedOptionsOf(report_);
  if (options) SharePrintSetupObject()->CopyTo(*report_.Printer, options);
}

void ReportPrinting::StoreSharePrintSetup() {
  const std::int32_t options = SharedOptionsOf(report_);
  if (options) SharePrintSetupObject()->CopyFrom(*report_.Printer, options);
}

}  // namespace ZRDefine
