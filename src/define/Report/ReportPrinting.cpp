// Prints the report, and turns its pages into documents. Handlers may let go of the report in the
// middle of each function, so each one holds it.
#include "define/Report/ReportPrinting.h"

#include "define/Module/PrintViewerClasses.h"
#include "define/Printer/CZRSharePrintSetupObject.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"
#include "define/Utility/CZRBinaryObject.h"

namespace ZRDefine {

using KeptReport = platform::ComPtr<CZRReport>;

ReportPrinting& CZRReport::Printing() {
  if (!printing_) printing_ = CreateReportPrinting(*this);
  return *printing_;
}

void CZRReport::PrintEx(ZRPrintGenerateStyle style, VARIANT_BOOL showPrintDialog) {
  const KeptReport kept(this);
  Printing().Print(style, showPrintDialog);
}

bool CZRReport::BeginLoopPrint(ZRPrintGenerateStyle style, VARIANT_BOOL showPrintDialog) {
  const KeptReport kept(this);
  return Printing().BeginLoopPrint(style, showPrintDialog);
}

void CZRReport::LoopPrint() {
  const KeptReport kept(this);
  Printing().LoopPrint();
}

void CZRReport::EndLoopPrint() {
  const KeptReport kept(this);
  Printing().EndLoopPrint();
}

void CZRReport::PrintPreviewEx(ZRPrintGenerateStyle style, VARIANT_BOOL showModal,
                               VARIANT_BOOL maximize) {
  const KeptReport kept(this);
  TryStep(*this, {"define\\Report", "PrintPreviewEx", 3254},
          [&] { ShowPreviewDialog(*this, style, showModal, maximize); });
}

// --- documents -------------------------------------------------------------------------------

bool CZRReport::PrintDocumentData(CZRBinaryObject* document) {
  const KeptReport kept(this);
  if (!Printing().LoadDocumentData(document ? document->Bytes() : std::string_view())) return false;
  Print(true);
  return true;
}

platform::ComPtr<CZRBinaryObject> CZRReport::GenerateDocumentData() {
  const KeptReport kept(this);
  return CZRBinaryObject::Create(Printing().GenerateDocumentData());
}

bool CZRReport::SaveDocumentFile(std::u16string_view location) {
  return GenerateDocumentData()->SaveToFile(location);
}

// --- the shared print setup ------------------------------------------------------------------

CZRSharePrintSetupObject* CZRReport::SharePrintSetupObject() const {
  return &CZRSharePrintSetupObject::OfThread();
}

void CZRReport::ApplySharePrintSetup() {
  if (SharePrintSetupOptions) SharePrintSetupObject()->CopyTo(*Printer, SharePrintSetupOptions);
}

void CZRReport::StoreSharePrintSetup() {
  if (SharePrintSetupOptions) SharePrintSetupObject()->CopyFrom(*Printer, SharePrintSetupOptions);
}

}  // namespace ZRDefine
