// The printer object's three dialogs. They have no forms yet, so each one counts as cancelled.
#include "define/Report/CZRReport.h"

namespace ZRDefine {

bool CZRPrinter::BeginDialog() {
  if (!CheckPrinterInstalled()) return false;
  if (report_) report_->ApplySharePrintSetup();
  return true;
}

bool CZRPrinter::PrintDialog() { return BeginDialog(), false; }
bool CZRPrinter::PrinterSetupDialog() { return BeginDialog(), false; }
bool CZRPrinter::PageSetupDialog() { return BeginDialog(), false; }

}  // namespace ZRDefine
