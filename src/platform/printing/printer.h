// Printers of this computer: those of CUPS, and one that writes each document into a file of the
// user's folder "PDF".
//
// A printer takes whole documents in PDF. Lengths are tenths of a millimetre.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct PrinterPaper {
  std::u16string name;
  std::int32_t width = 0, length = 0;  // upright
};

struct PrintJob {
  std::u16string title;
  std::int32_t copies = 1;
  bool collates = true;  // copy by copy
  enum Sides { OneSide, BothSidesLongEdge, BothSidesShortEdge } sides = OneSide;
};

class Printer {
 public:
  virtual ~Printer() = default;

  std::u16string name;

  // The paper in the printer is the first.
  virtual std::vector<PrinterPaper> Papers() = 0;
  virtual bool TakesAnyPaperSize() { return true; }
  virtual bool CanCollate() { return true; }
  virtual bool CanPrintBothSides() { return true; }
  virtual bool IsOnline() { return true; }

  // False when the printer does not take the document.
  virtual bool Print(std::string_view pdf, const PrintJob& job) = 0;
};
using PrinterPtr = std::shared_ptr<Printer>;

// The user's default printer is the first.
std::vector<PrinterPtr> ListPrinters();
PrinterPtr FindPrinter(std::u16string_view name);  // null when there is none of that name

// What the list is made of.
std::vector<PrinterPtr> ListCupsPrinters();
PrinterPtr PdfFilePrinter();  // null for a user without a folder of his own

}  // namespace platform
