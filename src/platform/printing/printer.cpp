/*
 * Joins the CUPS printers and the file printer into one list, finds printers by name and cleans
 * job titles.
 */
#include "platform/printing/printer.h"

#include <algorithm>

#include "platform/text/encoding.h"

namespace platform {

std::vector<PrinterPtr> ListPrinters() {
  auto printers = ListCupsPrinters();
  if (auto files = PdfFilePrinter()) printers.push_back(std::move(files));
  return printers;
}

PrinterPtr FindPrinter(std::u16string_view name) {
  const auto printers = ListPrinters();
  // The first match wins, so a CUPS printer named "PDF" hides the file printer.
  const auto found = std::ranges::find(
      printers, name, [](const auto& printer) { return std::u16string_view(printer->name); });
  return found != printers.end() ? *found : nullptr;
}

std::string JobName(std::u16string_view title, std::size_t mostBytes) {
  std::string name = ToUtf8(title);
  // Unsigned bytes keep UTF-8 parts above 0x7F from counting as control characters.
  std::ranges::replace_if(
      name, [](unsigned char c) { return c < ' ' || c == 0x7F; }, ' ');
  return std::string(FrontOfUtf8(name, mostBytes));
}

}  // namespace platform
