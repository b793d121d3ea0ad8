// The group at the top of the print dialog and the printer setup: the list of printers, and the
// state of the chosen one.
#pragma once

#include "Reuse/Window/Form.h"
#include "define/Printer/DeviceSettings.h"

namespace ZRDefine {

class PrinterGroup {
 public:
  static constexpr std::int32_t kPrinterList = 1139;

  // The settings have a printer, and get the one that the user chooses.
  PrinterGroup(ZRReuse::Form& form, DeviceSettings& device);

  // The buttons stand beside the list.
  ZRReuse::FormItem MakeItem(std::vector<ZRReuse::FormItem> buttons = {}) const;
  // Takes the list's printer and shows its state. The form calls it when it has its items, and
  // after each choice.
  void TakeChoice();

 private:
  ZRReuse::Form& form_;
  DeviceSettings& device_;
  std::vector<platform::PrinterPtr> printers_;  // They are in the order of the list.
  // The user may only pass a printer in the list, so what it can't do must not be lost. These are
  // the settings as the user left them, and what the chosen printer has made of them.
  DeviceSettings wanted_, adapted_;
};

}  // namespace ZRDefine
