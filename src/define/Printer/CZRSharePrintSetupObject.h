// The one print setup that the reports of a process can share: margins, paper and printer. Each
// report says by its SharePrintSetupOptions which of them it follows.
//
// The settings stand in a printer object that belongs to no report. References are not counted
// atomically, so each thread reaches that printer through an object of its own. While one thread
// shows a dialog for it, the others wait.
#pragma once

#include <mutex>

#include "define/Printer/CZRPrinter.h"

namespace ZRDefine {

class CZRSharePrintSetupObject : public platform::Object {
  // Holds the lock until the end of the expression that uses the printer.
  struct LockedPrinter {
    std::lock_guard<std::recursive_mutex> lock;
    CZRPrinter* printer;
    CZRPrinter* operator->() const { return printer; }
  };
  static LockedPrinter Printer();

 public:
  using Interface = IZRSharePrintSetupObject;
  static CZRSharePrintSetupObject& OfThread();

  // The options are bits of ZRSharePrintSetupOption.
  void CopyTo(CZRPrinter& printer, std::int32_t options);
  void CopyFrom(CZRPrinter& printer, std::int32_t options);

  ZRUnit Unit() { return Printer()->LengthUnit(); }
  void SetUnit(ZRUnit unit);  // It converts all lengths.

  double LeftMargin() { return Printer()->LeftMargin; }
  double RightMargin() { return Printer()->RightMargin; }
  double TopMargin() { return Printer()->TopMargin; }
  double BottomMargin() { return Printer()->BottomMargin; }
  void SetLeftMargin(double margin) { Printer()->LeftMargin = margin; }
  void SetRightMargin(double margin) { Printer()->RightMargin = margin; }
  void SetTopMargin(double margin) { Printer()->TopMargin = margin; }
  void SetBottomMargin(double margin) { Printer()->BottomMargin = margin; }

  double PaperWidth() { return Printer()->PaperWidth(); }
  double PaperLength() { return Printer()->PaperLength(); }
  std::int32_t PaperSize() { return Printer()->PaperSize(); }
  ZRPaperOrientation PaperOrientation() { return Printer()->PaperOrientation(); }
  ZRPaperSourceKind PaperSource() { return Printer()->PaperSource(); }
  std::u16string PaperName() { return std::u16string(Printer()->PaperName()); }
  std::u16string PrinterName() { return std::u16string(Printer()->PrinterName()); }
  void SetPaperWidth(double width) { Printer()->SetPaperWidth(width); }
  void SetPaperLength(double length) { Printer()->SetPaperLength(length); }
  void SetPaperSize(std::int32_t size) { Printer()->SetPaperSize(size); }
  void SetPaperOrientation(ZRPaperOrientation value) { Printer()->SetPaperOrientation(value); }
  void SetPaperSource(ZRPaperSourceKind source) { Printer()->SetPaperSource(source); }
  void SetPaperName(std::u16string_view name) { Printer()->SetPaperName(name); }
  void SetPrinterName(std::u16string_view name) { Printer()->SetPrinterName(name); }

  bool PrintDialog() { return Printer()->PrintDialog(); }
  bool PrinterSetupDialog() { return Printer()->PrinterSetupDialog(); }
  bool PageSetupDialog() { return Printer()->PageSetupDialog(); }
};

}  // namespace ZRDefine
