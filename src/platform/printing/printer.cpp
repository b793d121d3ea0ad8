#include "platform/printing/printer.h"

#include <algorithm>

namespace platform {

std::vector<PrinterPtr> ListPrinters() {
  auto printers = ListCupsPrinters();
  if (auto files = PdfFilePrinter()) printers.push_back(std::move(files));
  return printers;
}

PrinterPtr FindPrinter(std::u16string_view name) {
  const auto printers = ListPrinters();
  const auto found = std::ranges::find(
      printers, name, [](const auto& printer) { return std::u16string_view(printer->name); });
  return found != printers.end() ? *found : nullptr;
}

}  // namespace platform
