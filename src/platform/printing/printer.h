// Printers of this computer: those of CUPS, and one that writes each document into a file of the
// user's folder "PDF".
//
// A printer takes whole documents in PDF and prints their pages at their true size. Lengths are
// tenths of a millimetre unless they say otherwise. Threads may share a printer.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct PrinterPaper {
  std::u16string name;
  std::int32_t width = 0, length = 0;  // The sizes are those of the upright paper.
};

struct PrintJob {
  std::u16string title;
  std::int32_t copies = 1;
  bool collates = true;  // Each copy is printed whole before the next.
  enum Sides { OneSide, BothSidesLongEdge, BothSidesShortEdge } sides = OneSide;
  std::int32_t paperWidth = 2100, paperLength = 2970;
  // It is one of the printer's Trays. An empty one leaves the choice to the printer.
  std::string tray{};
};

// The dots that a printer can set on one paper. Lengths are points, of the upright paper.
struct PrinterRaster {
  double paperWidth = 0, paperLength = 0;   // These are as the printer has rounded them.
  double leftMargin = 0, bottomMargin = 0;  // The dots count from this corner.
  std::int32_t dpiX = 0, dpiY = 0;
};

struct PrinterState {
  // A printer that is stopped or offline still takes jobs, and keeps them for later.
  enum Status { Ready, Printing, Stopped, Offline, RejectsJobs, Unreachable } status = Ready;
  std::u16string model{}, location{}, comment{};

  bool IsOnline() const { return status == Ready || status == Printing; }
  bool TakesJobs() const { return status != RejectsJobs && status != Unreachable; }
};

class Printer {
 public:
  virtual ~Printer() = default;

  std::u16string name;

  // The paper that the printer uses by default is the first.
  virtual std::vector<PrinterPaper> Papers() = 0;
  // Trays have the keywords of IPP's "media-source", such as "manual" and "tray-2".
  virtual std::vector<std::string> Trays() { return {}; }
  virtual bool TakesAnyPaperSize() { return true; }
  virtual bool TakesSeveralPapersInAJob() { return false; }
  virtual bool CanCollate() { return true; }
  virtual bool CanPrintBothSides() { return true; }
  // Answers nothing when the printer doesn't tell its resolution.
  virtual std::optional<PrinterRaster> Raster(const PrinterPaper&) { return {}; }
  // Each call asks the printer anew.
  virtual PrinterState State() { return {}; }

  // Answers false when the printer does not take the document.
  virtual bool Print(std::string_view pdf, const PrintJob& job) = 0;
};
using PrinterPtr = std::shared_ptr<Printer>;

// The user's default printer is the first.
std::vector<PrinterPtr> ListPrinters();
PrinterPtr FindPrinter(std::u16string_view name);  // Answers null when no printer has that name.

// ListPrinters puts its list together from these two.
std::vector<PrinterPtr> ListCupsPrinters();
PrinterPtr PdfFilePrinter();  // Answers null when the user has no home folder.

// Answers a job's title in UTF-8, without control characters and cut after a whole character.
std::string JobName(std::u16string_view title, std::size_t mostBytes);

}  // namespace platform
