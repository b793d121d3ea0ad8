// The printer object's three dialogs, and how it takes over what the user has chosen in them. The
// host's handlers run while a dialog is shown and may let go of the printer, so each one holds it.
#include "define/Printer/COptionIni.h"
#include "define/Printer/Dialogs/CPageSetupDlg.h"
#include "define/Printer/Dialogs/CZRPrintDialog.h"
#include "define/Printer/Dialogs/CZRPrinterSetupDialog.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

using KeptPrinter = platform::ComPtr<CZRPrinter>;

bool CZRPrinter::BeginDialog() {
  if (!CheckPrinterInstalled()) return false;
  if (report_) report_->ApplySharePrintSetup();
  return true;
}

void CZRPrinter::ApplyDeviceSettings(const DeviceSettings& chosen) {
  Device() = chosen;
  if (report_) report_->StoreSharePrintSetup();
}

bool CZRPrinter::PrintDialog() {
  const KeptPrinter kept(this);
  if (!BeginDialog()) return false;
  LoadPrintOffsets();
  const std::u16string formerPrinter(PrinterName());
  CZRPrintDialog dialog(*this);
  if (!dialog.DoModal()) return false;

  ApplyDeviceSettings(dialog.Device);
  if (PrintOffsetSaveToLocal && (dialog.OffsetX != PrintOffsetX || dialog.OffsetY != PrintOffsetY ||
                                 PrinterName() != formerPrinter)) {
    COptionIni::OfProcess().SetPrintOffset(PrinterName(), unit_, dialog.OffsetX, dialog.OffsetY);
  }
  PrintOffsetX = dialog.OffsetX;
  PrintOffsetY = dialog.OffsetY;
  PrintJobSettings::operator=(dialog.Job);
  return true;
}

bool CZRPrinter::PrinterSetupDialog() {
  const KeptPrinter kept(this);
  if (!BeginDialog()) return false;
  CZRPrinterSetupDialog dialog(Device(), CZRPrinterSetupDialog::kSetup);
  if (!dialog.DoModal()) return false;
  ApplyDeviceSettings(dialog.Device);
  if (report_ && report_->PrintAsDesignPaper) TakeDesignPaper();
  return true;
}

bool CZRPrinter::PageSetupDialog() {
  const KeptPrinter kept(this);
  if (!BeginDialog()) return false;
  CPageSetupDlg dialog(*this);
  if (!dialog.DoModal() || !dialog.IsModified()) return false;
  if (report_) report_->StoreSharePrintSetup();
  return true;
}

}  // namespace ZRDefine
