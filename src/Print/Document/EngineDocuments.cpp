// The engine's result pages as a document, together with what the report says about them.
#include <new>

#include "Print/Document/DocumentData.h"
#include "Print/PrintEngine/CPrintEngine.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"

namespace ZRPrint {
namespace {

// Shows what the step throws, and answers false then.
bool TryDocumentStep(ZRDefine::CZRReport& report, const ZRReuse::SourcePlace& place,
                     const std::function<void()>& step) {
  constexpr std::uint32_t kNoMemory = 26065;
  return ZRDefine::TryStep(report, place, [&] {
    try {
      step();
    } catch (const std::bad_alloc&) {
      throw ZRReuse::CZRException(kNoMemory);
    }
  });
}

}  // namespace

std::string CPrintEngine::SaveDocumentData() {
  if (!result_ || result_->Pages.empty()) return {};
  Document document{report_.Title.str(), report_.Unit, result_->Pages.front().Setup, result_};
  // Endless paper is cut to the page, whatever lies in the printer.
  if (!report_.ContinuePrint) {
    const ZRDefine::CZRPrinter& printer = *report_.Printer;
    document.Setup.PaperSize = static_cast<ZRPaperKind>(printer.PaperSize());
    document.Setup.PaperWidth = printer.PaperWidth();
    document.Setup.PaperLength = printer.PaperLength();
    document.Setup.PaperOrientation = printer.PaperOrientation();
  }
  std::string bytes;
  TryDocumentStep(report_, {"define\\Report", "GenerateDocumentData", 2592},
                  [&] { bytes = PackDocument(document); });
  return bytes;
}

bool CPrintEngine::LoadDocumentData(std::string_view bytes) {
  FreeResultPages();
  return TryDocumentStep(report_, {"Print\\PrintEngine", "LoadDocumentData", 0}, [&] {
    Document document = UnpackDocument(bytes);
    report_.SetUnit(document.Unit);
    report_.Title = document.Title;
    ZRDefine::CZRPrinter& printer = *report_.Printer;
    printer.SetPaperSize(document.Setup.PaperSize);
    printer.SetPaperWidth(document.Setup.PaperWidth);
    printer.SetPaperLength(document.Setup.PaperLength);
    printer.SetPaperOrientation(document.Setup.PaperOrientation);
    SetResultPages(std::move(document.Pages));
  });
}

}  // namespace ZRPrint
