// Lets the user choose a printer, and its paper, tray, orientation and sides. CUPS drivers have no
// dialogs of their own, so this form also stands behind the print dialog's "Properties".
#pragma once

#include <optional>

#include "define/Printer/Dialogs/PrinterGroup.h"

namespace ZRDefine {

class CZRPrinterSetupDialog final : public ZRReuse::Form {
 public:
  // The properties of a printer are the form without the list of printers.
  enum Purpose { kSetup, kProperties };

  // The settings must have a printer.
  CZRPrinterSetupDialog(DeviceSettings device, Purpose purpose);

  DeviceSettings Device;  // It holds what the user has chosen so far.

 private:
  void OnCommand(std::int32_t id) override;
  void ShowPapers();
  void ShowTrays();
  void ShowDevice();

  std::optional<PrinterGroup> printers_;
  std::vector<DeviceSettings::NumberedPaper> papers_;  // They are in the order of the list.
};

}  // namespace ZRDefine
