// The course of a print: its checks, events and dialog, and then the sheets.
//
// A print that has raised PrintBegin ends in PrintEnd or in PrintAborted, never in both. PrintEnd
// says that the printer has taken the whole document. Handlers run in the middle of a print and may
// do anything, so it holds its pages and works with a copy of the printer's settings.
#include "Print/Sheets/CReportPrinting.h"

#include <span>

#include "Print/Pages/PageTexts.h"
#include "Print/PrintEngine/ResultPages.h"
#include "Print/Sheets/CPrintDocument.h"
#include "Reuse/Window/UserInterface.h"
#include "define/Printer/PageSelection.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"
#include "platform/text/characters.h"
#include "user_texts.h"

namespace ZRPrint {
namespace {

// A title of 200 units is cut to its first 127, and an empty one gives way to the text for
// untitled reports.
std::u16string DocumentName(std::u16string_view title) {
  constexpr std::size_t kLongest = 127;
  return title.empty() ? ZRReuse::GetLangString(TextId::UntitledReport)
                       : std::u16string(platform::FirstUnits(title, kLongest));
}

void ShowPrinterFailure(const platform::Printer& printer) {
  ZRReuse::ShowMessageIfEnabled(ZRReuse::GetLangString(TextId::PrintingFailed, {printer.name}),
                                ZRReuse::MessageStyle::Error);
}

// Keeps the pages of a preview aside until the end of its scope.
class PagesAside {
 public:
  explicit PagesAside(CPrintEngine& engine) : engine_(engine) {}
  PagesAside(const PagesAside&) = delete;
  PagesAside& operator=(const PagesAside&) = delete;
  // This runs on each way out of the scope, so a print that is aborted gives the preview its pages
  // back too.
  ~PagesAside() { engine_.SetResultPages(std::move(pages_)); }

  CPageSet* get() const { return pages_.get(); }

 private:
  // Must stand before pages_, whose initializer already uses it to detach the pages.
  CPrintEngine& engine_;
  std::shared_ptr<CPageSet> pages_ = engine_.DetachResultPages();
};

// Print does everything in one call: it gets the pages, lets StartPrintDoc make the document, and
// has PrintAndEnd draw and send it. A loop spreads this over three calls. BeginLoopPrint makes the
// document, each LoopPrint generates pages into the loop's own set, and EndLoopPrint draws and
// sends them all.
class CReportPrinting final : public ZRDefine::PagePrinting {
 public:
  CReportPrinting(ZRDefine::CZRReport& report, SheetWriterCreator createWriter)
      : createWriter_(createWriter), report_(report) {}

  void Print(ZRPrintGenerateStyle style, bool showsDialog) override;
  bool BeginLoopPrint(ZRPrintGenerateStyle style, bool showsDialog) override;
  void LoopPrint() override;
  void EndLoopPrint() override;

  std::string GenerateDocumentData() override {
    // SaveDocumentData is not handed the pages, so this object stays in scope until the data is
    // made. Without pages the answer is empty.
    const ResultPages pages(report_);
    return pages.get() ? engine_.SaveDocumentData() : std::string();
  }
  bool LoadDocumentData(std::string_view document) override {
    return engine_.LoadDocumentData(document);
  }

 private:
  // The document is made when the loop begins, so its copy of the device settings stays as it was
  // then, whatever changes before EndLoopPrint.
  struct Loop {
    std::unique_ptr<CPrintDocument> document;
    ZRPrintGenerateStyle style;
    CPageSet pages{false};
  };

  bool MayLoop() const;
  std::unique_ptr<CPrintDocument> StartPrintDoc(bool showsDialog);
  // Answers the numbers of the pages that the printer has taken.
  std::vector<std::int32_t> PrintAndEnd(CPrintDocument& document, const CPageSet& pages,
                                        bool keepsPagesPaper);
  void DoPrint(CPrintDocument& document, const CPageSet& pages,
               std::span<const std::int32_t> numbers, bool keepsPagesPaper);
  void PrintSheet(CPrintDocument& document, CSheetLayout& layout, const CPageSet& pages,
                  std::span<const std::int32_t> numbers);

  const SheetWriterCreator createWriter_;
  ZRDefine::CZRReport& report_;
  CPrintEngine& engine_ = CPrintEngine::Of(report_);
  std::shared_ptr<Loop> loop_;  // It is set between BeginLoopPrint and EndLoopPrint.
};

void CReportPrinting::Print(ZRPrintGenerateStyle style, bool showsDialog) {
  report_.Printer->LoadPrintOffsets();
  // Without a printer, or without pages below, PrintAborted is raised though PrintBegin never was.
  if (!report_.Printer->CheckPrinterInstalled()) return report_.RaisePrintAborted();
  // Declared before the pages to print and so destroyed after them: the preview's pages return to
  // the engine only when the printed ones have been let go.
  std::optional<PagesAside> preview;
  if (style == zrpgsPreviewAll) preview.emplace(engine_);
  // With a preview set aside, the pages are made in the style zrpgsOnlyContent, and the preview's
  // own pages are passed along.
  const ResultPages pages(report_, preview ? zrpgsOnlyContent : style,
                          preview ? preview->get() : nullptr);
  if (!pages.get()) return report_.RaisePrintAborted();

  // Set before PrintBegin, so that its handlers can already read the count.
  report_.Printer->PageCount = static_cast<std::int32_t>(pages.get()->Pages.size());
  report_.RaisePrintBegin();
  if (report_.Run.abortPrint) return;
  const auto document = StartPrintDoc(showsDialog);
  if (!document) return report_.RaisePrintAborted();
  // Pages are noted on the preview when there is one, and otherwise on the printed set. The two
  // sets may differ in length: with 5 pages shown and 7 printed, numbers 6 and 7 are passed over.
  CPageSet& shown = preview && preview->get() ? *preview->get() : *pages.get();
  for (const std::int32_t number : PrintAndEnd(*document, *pages.get(), false)) {
    if (number <= std::ssize(shown.Pages)) NoteSaved(shown.Pages[number - 1]);
  }
}

// --- loops -------------------------------------------------------------------------------------

bool CReportPrinting::MayLoop() const {
  if (!report_.ContinuePrint && !report_.Running() && !engine_.GetResultPages() && !loop_) {
    return true;
  }
  ZRReuse::ShowMessageByIdIfEnabled(TextId::NoLoopPrinting, ZRReuse::MessageStyle::Error);
  return false;
}

bool CReportPrinting::BeginLoopPrint(ZRPrintGenerateStyle style, bool showsDialog) {
  report_.Printer->PageCount = -1;  // Nobody knows how many pages the loop will have.
  report_.RaisePrintBegin();
  if (report_.Run.abortPrint) return false;
  std::unique_ptr<CPrintDocument> document;
  // MayLoop is asked after PrintBegin, so it sees what the handlers have changed, such as a loop
  // that one of them has begun.
  if (MayLoop() && report_.Printer->CheckPrinterInstalled()) {
    report_.ApplySharePrintSetup();
    document = StartPrintDoc(showsDialog);
  }
  if (!document) {
    report_.RaisePrintAborted();
    return false;
  }
  loop_ = std::make_shared<Loop>(Loop{std::move(document), style});
  return true;
}

void CReportPrinting::LoopPrint() {
  // This second owner keeps the loop alive if a handler calls EndLoopPrint while data or pages are
  // being generated.
  const auto loop = loop_;
  if (!loop) return;
  if (const auto data = report_.GenerateData()) {
    engine_.LoopGeneratePages(loop->pages, loop->style);
  }
}

void CReportPrinting::EndLoopPrint() {
  // Emptying loop_ first means that a handler which calls EndLoopPrint again during this print
  // finds nothing to print twice.
  if (const auto loop = std::exchange(loop_, nullptr))
    PrintAndEnd(*loop->document, loop->pages, true);
}

// --- the document ------------------------------------------------------------------------------

// Gives null when the user cancels, or has been told that the printer takes no job.
std::unique_ptr<CPrintDocument> CReportPrinting::StartPrintDoc(bool showsDialog) {
  if (showsDialog && !report_.Printer->PrintDialog()) return nullptr;
  // Read after the dialog, so that what the user has changed there counts for this document.
  const ZRDefine::DeviceSettings device = report_.Printer->Device();
  if (!device.printer) return nullptr;
  if (!device.printer->State().TakesJobs()) {
    ShowPrinterFailure(*device.printer);
    return nullptr;
  }
  return std::make_unique<CPrintDocument>(device, DocumentName(report_.Title), createWriter_);
}

// The sheets before an abort are printed, for their PrintPage events have said so.
std::vector<std::int32_t> CReportPrinting::PrintAndEnd(CPrintDocument& document,
                                                       const CPageSet& pages,
                                                       bool keepsPagesPaper) {
  const auto pageCount = static_cast<std::int32_t>(pages.Pages.size());
  if (pageCount > 0 && !HoldsPages(*report_.Printer, pageCount)) {
    ZRReuse::ShowMessageByIdIfEnabled(TextId::NoPageInRange, ZRReuse::MessageStyle::Error);
    report_.RaisePrintAborted();
    report_.Printer->ResetPrintJob();
    return {};
  }
  std::vector<std::int32_t> numbers = SelectPages(*report_.Printer, pageCount);
  // Stays false when the step breaks off before Send has answered, and the print then counts as
  // aborted.
  bool isSent = false;
  const bool isDrawn = ZRDefine::TryStep(report_, {"define\\Report", "DoPrint", 3113}, [&] {
    const ZRReuse::WaitCursor cursor;
    // CSheetLayout reads the first page, so it must not be made for an empty loop. Such a loop
    // skips the range check above as well, Send has no job to print and answers true, and the
    // print ends with PrintEnd.
    if (pageCount > 0) DoPrint(document, pages, numbers, keepsPagesPaper);
    isSent = document.Send();
  });
  // This message is only for a printer that has refused a job. A step that failed earlier doesn't
  // get it.
  if (isDrawn && !isSent) ShowPrinterFailure(*document.Device.printer);
  // After an abort the sheets already drawn have still been sent, but no page is reported as
  // taken, so Print notes none of them.
  if (!isSent || report_.Run.abortPrint) numbers.clear();
  if (!report_.Run.abortPrint) isSent ? report_.RaisePrintEnd() : report_.RaisePrintAborted();
  report_.Printer->ResetPrintJob();
  return numbers;
}

void CReportPrinting::DoPrint(CPrintDocument& document, const CPageSet& pages,
                              std::span<const std::int32_t> numbers, bool keepsPagesPaper) {
  CSheetLayout layout(report_, document.Device, pages, keepsPagesPaper);
  const std::int32_t rounds = document.CountRounds();
  for (std::int32_t round = 0; round < rounds && !report_.Run.abortPrint; ++round) {
    // In the first round the job has no sheets yet, and this does nothing. Standing at the start
    // of a round, it adds no blank sheet after the last one.
    document.EndRound();
    // Ten pages with four to a sheet are taken as 4, 4 and 2. Each round goes through all numbers
    // again, so PrintPage is raised anew for each copy drawn this way.
    for (auto rest = numbers; !rest.empty() && !report_.Run.abortPrint;) {
      const std::size_t count = std::min(layout.PagesPerSheet(), rest.size());
      PrintSheet(document, layout, pages, rest.first(count));
      rest = rest.subspan(count);
    }
  }
}

// The sheet begins with its first page, so that an abort leaves no blank one.
void CReportPrinting::PrintSheet(CPrintDocument& document, CSheetLayout& layout,
                                 const CPageSet& pages, std::span<const std::int32_t> numbers) {
  // Page numbers count from 1 and the set from 0. The first page's setup decides the paper for all
  // pages on this sheet.
  const Sheet& sheet = layout.SheetFor(pages.Pages[numbers.front() - 1].Setup);
  const PageColors colors = report_.MonoPrint ? PageColors::Gray : PageColors::Full;
  SheetWriter* writer = nullptr;
  for (std::size_t cell = 0; cell < numbers.size(); ++cell) {
    report_.RaisePrintPage(numbers[cell]);
    if (report_.Run.abortPrint) break;
    // The sheet is begun only after the first PrintPage event has passed without an abort. If the
    // event of the third page aborts, the first two are already drawn, and the sheet is ended with
    // them.
    if (!writer) writer = &document.BeginSheet(sheet);
    const CGeneratedPage& page = pages.Pages[numbers[cell] - 1];
    writer->PrintPageOnPrinter(page, layout.Place(sheet, cell, page.Setup), colors);
  }
  if (writer) writer->EndSheet();
}

}  // namespace

std::unique_ptr<ZRDefine::PagePrinting> CreatePagePrinting(ZRDefine::CZRReport& report,
                                                           SheetWriterCreator createWriter) {
  return std::make_unique<CReportPrinting>(report, createWriter);
}

}  // namespace ZRPrint
