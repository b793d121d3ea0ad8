/*
 * Moves print settings between a report's printer and the one printer that the process shares.
 * Both directions go through CopySettings, which copies what the option bits select and converts
 * lengths from the unit of the source to that of the target. The shared printer is reached through
 * Printer(), whose result carries the lock, so the lock lasts as long as that result.
 */
#include "define/Printer/CZRSharePrintSetupObject.h"

#include "shells/IZRSharePrintSetupObject.h"

namespace ZRDefine {

static void CopySettings(CZRPrinter& from, CZRPrinter& to, std::int32_t options) {
  const auto converted = [&](double length) {
    return ZRReuse::ConvertLengthUnit(length, from.LengthUnit(), to.LengthUnit());
  };
  if (options & zrspsoSelectedPrinter) to.SetPrinterName(from.PrinterName());
  if (options & zrspsoPaperMargin) {
    for (const auto margin : {&CZRPrinter::LeftMargin, &CZRPrinter::RightMargin,
                              &CZRPrinter::TopMargin, &CZRPrinter::BottomMargin}) {
      to.*margin = converted(from.*margin);
    }
  }
  if (options & zrspsoPaperKind) {
    to.SetPaperName(from.PaperName());
    to.SetPaperSize(from.PaperSize());
    // Other sizes follow from their number, so only a custom paper brings its own width and
    // length.
    if (from.PaperSize() == kCustomPaper) {
      to.SetPaperWidth(converted(from.PaperWidth()));
      to.SetPaperLength(converted(from.PaperLength()));
    }
  }
  if (options & zrspsoPaperOrientation) to.SetPaperOrientation(from.PaperOrientation());
  if (options & zrspsoPaperSource) to.SetPaperSource(from.PaperSource());
}

CZRSharePrintSetupObject::LockedPrinter CZRSharePrintSetupObject::Printer() {
  // A thread that already holds the lock, for instance while its dialog is open, can call
  // Printer() again without blocking itself.
  static std::recursive_mutex mutex;
  static const auto printer = [] {
    auto made = CZRPrinter::Create();
    made->LeaveModuleUnlocked();
    made->Device();  // It has no design, so it begins with the default printer's paper.
    return made;
  }();
  return {std::lock_guard(mutex), printer.get()};
}

CZRSharePrintSetupObject& CZRSharePrintSetupObject::OfThread() {
  thread_local const auto object = [] {
    auto made = platform::MakeObject<CZRSharePrintSetupObject>();
    made->LeaveModuleUnlocked();
    return made;
  }();
  return *object;
}

void CZRSharePrintSetupObject::CopyTo(CZRPrinter& printer, std::int32_t options) {
  constexpr std::int32_t kPaperOptions =
      zrspsoSelectedPrinter | zrspsoPaperKind | zrspsoPaperOrientation;
  if (!(options & kPaperOptions)) return CopySettings(*Printer().printer, printer, options);
  // This has to be a copy taken before the settings change, since NoteChosenPaper needs the former
  // ones.
  const DeviceSettings before = printer.Device();
  CopySettings(*Printer().printer, printer, options);
  printer.NoteChosenPaper(before);
}

void CZRSharePrintSetupObject::CopyFrom(CZRPrinter& printer, std::int32_t options) {
  CopySettings(printer, *Printer().printer, options);
}

void CZRSharePrintSetupObject::SetUnit(ZRUnit unit) {
  // The named variable holds the lock over both calls, so no other thread can change the unit
  // between reading and converting it.
  const LockedPrinter printer = Printer();
  printer->ConvertUnit(printer->LengthUnit(), unit);
}

}  // namespace ZRDefine
