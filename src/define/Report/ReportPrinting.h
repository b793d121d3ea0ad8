// The base class of CZRReport through which hosts print and preview it, and turn its pages into
// documents. Prints and documents use the pages that the report has already, such as those of a
// preview or a loaded document. Without any they make pages of their own.
#pragma once

#include <memory>
#include <string_view>

#include "define/Report/PagePrinting.h"
#include "platform/com/pointer.h"

namespace ZRDefine {

class CZRBinaryObject;
class CZRSharePrintSetupObject;

class ReportPrinting {
 public:
  void Print(VARIANT_BOOL showPrintDialog) { PrintEx(zrpgsAll, showPrintDialog); }
  void PrintEx(ZRPrintGenerateStyle style, VARIANT_BOOL showPrintDialog);
  // Each LoopPrint between the other two adds the pages of one run to a single print job.
  bool BeginLoopPrint(ZRPrintGenerateStyle style, VARIANT_BOOL showPrintDialog);
  void LoopPrint();
  void EndLoopPrint();
  void AbortPrint();  // The print stops before its next sheet.

  // A modal preview returns when the user has closed it. Without a display neither kind does
  // anything.
  void PrintPreview(VARIANT_BOOL showModal) { PrintPreviewEx(zrpgsAll, showModal, true); }
  void PrintPreviewEx(ZRPrintGenerateStyle style, VARIANT_BOOL showModal, VARIANT_BOOL maximize);

  bool PrintDocumentData(CZRBinaryObject* document);
  // After a failure, which the user has seen, the object is empty.
  platform::ComPtr<CZRBinaryObject> GenerateDocumentData();
  void GenerateDocumentFile(std::u16string_view location) { SaveDocumentFile(location); }
  // This does the same, and answers false after a failure.
  bool SaveDocumentFile(std::u16string_view location);

  // All reports of the process share one set of print settings. Apply copies those that
  // SharePrintSetupOptions names from it to this report's printer, and Store copies them back. A
  // report with PrintAsDesignPaper keeps its own paper.
  CZRSharePrintSetupObject* SharePrintSetupObject() const;
  void ApplySharePrintSetup();
  void StoreSharePrintSetup();

 protected:
  explicit ReportPrinting(CZRReport& report) : report_(report) {}

 private:
  PagePrinting& Printing();

  CZRReport& report_;
  std::unique_ptr<PagePrinting> printing_;  // It is null until the first print or document.
};

}  // namespace ZRDefine
