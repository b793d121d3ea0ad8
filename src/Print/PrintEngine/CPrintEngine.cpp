/*
 * Makes a report's pages by one run at a time, keeps the result, and turns it into document bytes
 * and back. The public generating methods first ask MayBeginRun and then share GeneratePages,
 * which raises the events around the run and reports a failure. While run_ is set, the report's
 * questions go to that run; afterwards only the stored page count still answers. Documents are
 * packed from the result pages and, when loaded, replace them.
 */
#include "Print/PrintEngine/CPrintEngine.h"

#include <new>

#include "Print/Document/DocumentData.h"
#include "Print/Pages/PageTexts.h"
#include "Print/PrintEngine/CPageRun.h"
#include "Print/Recorders/CzrMetaDevice.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Window/UserInterface.h"
#include "define/Report/ReportFailure.h"
#include "user_texts.h"

namespace ZRPrint {

constexpr ZRReuse::SourcePlace kPlace{"Print\\PrintEngine", "GeneratePages", 0};

CPrintEngine& CPrintEngine::Of(const ZRDefine::CZRReport& report) {
  // The cast is unchecked: it relies on the report's Pages being an engine of this class.
  return static_cast<CPrintEngine&>(*report.Pages);
}

bool CPrintEngine::MayBeginRun() const {
  if (run_) ZRReuse::ShowErrorMessageByIdIfEnabled(TextId::BusyWithPages);
  return !run_;
}

bool CPrintEngine::GenerateRecordedPages(ZRPrintGenerateStyle style, bool recordEmptyTexts) {
  if (!MayBeginRun()) return false;
  // The old pages go before the run begins, so a failure leaves none. The new set becomes the
  // result only when it is complete.
  result_.reset();
  auto pageSet = std::make_shared<CPageSet>(report_.MirrorMargins);
  CzrMetaDevice device(*pageSet, recordEmptyTexts);
  if (!GeneratePages(device, *pageSet, style)) return false;
  result_ = std::move(pageSet);
  return true;
}

// All runs share their fonts and pictures, so that a logo reaches the printer once.
void CPrintEngine::LoopGeneratePages(CPageSet& loop, ZRPrintGenerateStyle style) {
  // Records name fonts and pictures by number, so pages may move to the loop only because both
  // sets share the same resources.
  CPageSet pageSet(report_.MirrorMargins, &loop);
  CzrMetaDevice device(pageSet);
  if (!MayBeginRun() || !GeneratePages(device, pageSet, style)) return;
  std::ranges::move(pageSet.Pages, std::back_inserter(loop.Pages));
}

bool CPrintEngine::GeneratePages(CzrPageDevice& device, CPageSet& pageSet,
                                 ZRPrintGenerateStyle style) {
  report_.ApplySharePrintSetup();
  report_.SetProgressText(TextId::MakingPages);
  report_.RaiseGeneratePagesBegin();
  // The count stays 0 if the run fails, since it is set only after Generate has returned.
  pageCount_ = 0;
  const bool done = ZRDefine::TryStep(report_, kPlace, [&] {
    const ZRReuse::WaitCursor cursor;
    CPageRun run(report_, device, pageSet, style);
    // Declared after the run, this is undone before the run is destroyed, also when something
    // throws. So run_ never points to a run that has ended.
    const ZRReuse::ScopedValue running(run_, &run);
    run.Generate();
    pageSet.Setup = run.Layout.Setup;
    pageCount_ = run.GetPageCount();
  });
  // The end is announced after a failure too. Handlers that ask for the page count here get the
  // stored one, because run_ is already back to its old value.
  report_.RaiseGeneratePagesEnd();
  report_.EndProgress();
  if (!done) ZRDefine::ReportError(report_, ZRReuse::GetLangString(TextId::NoPagesMade), kPlace);
  return done;
}

bool CPrintEngine::GenerateCellPages(CzrPageDevice& device, CPageSet& pageSet) {
  return MayBeginRun() && GeneratePages(device, pageSet, zrpgsAll);
}

// --- documents -------------------------------------------------------------------------------

// Shows what the step throws, and answers false then.
static bool TryDocumentStep(ZRDefine::CZRReport& report, const ZRReuse::SourcePlace& place,
                            const std::function<void()>& step) {
  return ZRDefine::TryStep(report, place, [&] {
    try {
      step();
    } catch (const std::bad_alloc&) {
      // Lack of memory becomes an exception with a text of the program's own, which the
      // surrounding step can show.
      throw ZRReuse::CZRException(TextId::OutOfMemory);
    }
  });
}

std::string CPrintEngine::SaveDocumentData() {
  if (!result_ || result_->Pages.empty()) return {};
  Document document{report_.Title.str(), report_.Unit, result_->Setup, result_};
  if (report_.ContinuePrint) {
    // Endless paper is cut to the page, whatever lies in the printer.
    document.Setup = result_->Pages.front().Setup;
  } else {
    const ZRDefine::CZRPrinter& printer = *report_.Printer;
    // Only kind, width, length and orientation of the paper are replaced; the rest of the setup
    // stays as the run left it.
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
    // This comes last, so that a failure in any step before it leaves the report without pages.
    SetResultPages(std::move(document.Pages));
  });
}

// --- for the report --------------------------------------------------------------------------

bool CPrintEngine::FirstPass() const { return run_ && run_->ReadIsFirstPass(); }
double CPrintEngine::PageBlankHeight() const {
  constexpr double kOnEndlessPage = 600;  // A handler may make a section as high as the answer.
  if (!run_) return 0;
  return run_->Layout.Setup.PageHeight == kEndlessPageHeight ? kOnEndlessPage
                                                             : run_->ReadPageBlankHeight();
}
Point CPrintEngine::PageOffsetInPaper() const { return run_ ? run_->BandOrigin() : Point{}; }
// During a run the question goes through ReadPageCount, which may note that the answer was asked
// for; this is why the method isn't const.
std::int64_t CPrintEngine::PageCount() { return run_ ? run_->ReadPageCount() : pageCount_; }
std::int64_t CPrintEngine::PageNumber() const { return run_ ? run_->ReadPageNumber() : 0; }

// The run of a free grid goes on with the numbers of the report's run around it.
std::int32_t CPrintEngine::CurrentPageNo() const {
  if (!run_) return 0;
  // Climbs only while the parent shows the same report, so the run of a sub-report does not take
  // its numbers from another report.
  const CPageRun* own = run_;
  while (own->Parent && &own->Parent->Report == &report_) own = own->Parent;
  // Adds how far the nested run is ahead of the outer one: at position 7, with page numbers 4
  // inside and 3 outside, the answer is 7 + 4 - 3 = 8. Without nesting both numbers cancel out.
  return own->GetCurrentPageNo() + run_->GetPageNumber() - own->GetPageNumber();
}

void CPrintEngine::ForceNewPage() {
  if (run_) run_->ForceNewPage();
}

bool CPrintEngine::HasCorrectedTexts() const { return result_ && HasCorrections(*result_); }

}  // namespace ZRPrint
