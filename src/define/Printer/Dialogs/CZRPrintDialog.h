// Asks for the printer, the pages and the copies of a print, and for how pages lie on its sheets.
// It works on copies of the printer object's settings.
#pragma once

#include "define/Printer/CZRPrinter.h"
#include "define/Printer/Dialogs/PrinterGroup.h"

namespace ZRDefine {

class CZRPrintDialog final : public ZRReuse::Form {
 public:
  explicit CZRPrintDialog(CZRPrinter& printer);  // A printer must be installed.

  // These hold the user's choices once the dialog has been accepted.
  DeviceSettings Device;
  PrintJobSettings Job;
  double OffsetX, OffsetY;

 private:
  ZRReuse::FormItem MakeRangeGroup();
  ZRReuse::FormItem MakeCopiesGroup();
  ZRReuse::FormItem MakeSheetGroup();

  void OnCommand(std::int32_t id) override;
  bool OnOK() override;
  void OnPrinterChanged();
  void ShowProperties();
  void FillSheetPaperList(std::int32_t chosen);
  void ShowOffsets(double x, double y);

  const ZRUnit unit_;
  const bool keepsOffsetsPerPrinter_;
  PrinterGroup printers_{*this, Device};
};

}  // namespace ZRDefine
