#include "Viewer/Preview/CPreviewRun.h"

#include "Print/Pages/PageTexts.h"
#include "Print/PrintEngine/CPrintEngine.h"
#include "Reuse/Files/FolderPaths.h"
#include "Reuse/Messages/Language.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Window/SendMail.h"
#include "Reuse/Window/UserInterface.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"
#include "Viewer/ExportCommands.h"
#include "Viewer/Preview/CPrintViewerWnd.h"
#include "define/Report/CZRReport.h"
#include "define/Report/DiagnosticFiles.h"
#include "define/Report/ReportFailure.h"
#include "platform/files/path.h"
#include "user_texts.h"

namespace ZRPrint {

using namespace ZRReuse;
using platform::ComPtr;

namespace {

// Until the end of the scope the engine holds these pages, whatever it has made for others since.
class LentPages {
 public:
  LentPages(CPrintEngine& engine, std::shared_ptr<CPageSet> pages)
      : engine_(engine), pages_(std::move(pages)), former_(engine.GetResultPages()) {
    if (pages_) engine_.SetResultPages(pages_);
  }
  ~LentPages() {
    if (pages_ && engine_.GetResultPages() == pages_) engine_.SetResultPages(former_);
  }

 private:
  CPrintEngine& engine_;
  const std::shared_ptr<CPageSet> pages_, former_;
};

// The dialog asks about the name as it was typed, so one that is completed here needs its own
// question.
std::u16string ChooseDocumentPath(std::u16string_view title) {
  const std::u16string name = FileNameOfTitle(title);
  std::u16string path = CurrentUserInterface().ChooseSaveFile(
      GetLangString(TextId::DocumentFiles), u"zrd", name.empty() ? name : name + u".zrd");
  if (path.empty() || HasFileExtension(path)) return path;
  path += u".zrd";
  return !FileExists(path) || AskYesNo(GetLangString(TextId::ReplaceDocument, {path})) ? path : u"";
}

}  // namespace

CPreviewRun::CPreviewRun(CPrintViewerWnd& frame) : frame_(frame) {}

CPreviewRun::~CPreviewRun() {
  FreePages();
  data_.End();
}

ZRDefine::CZRReport* CPreviewRun::GetCurrentReport() const {
  return document_ ? document_.get() : frame_.Report.get();
}

// --- starting and stopping -----------------------------------------------------------------------

// A handler that starts or refreshes the preview while it starts only takes back a Stop. The pages
// are being made this moment, and that handler would ask again each time.
void CPreviewRun::Start() {
  if (isStarting_) return queue_.Clear();
  if (queue_.IsWorking()) return queue_.AddAfterWork([this] { StartNow(false); });
  StartNow(false);
}

void CPreviewRun::StartNow(bool keepsData) {
  if (frame_.Running || !frame_.Report) return;
  queue_.Clear();
  const auto held = frame_.Hold();
  const ComPtr<Report> report = frame_.Report;
  const bool showedDocument = std::exchange(document_, nullptr) != nullptr;
  isStartPending_ = !frame_.Window().Exists();
  if (isStartPending_) return showedDocument ? frame_.ShowPages(nullptr) : void();

  frame_.Running = true;
  const auto enginePages = CPrintEngine::Of(*report).GetResultPages();
  queue_.RunNow([&] {
    const ScopedValue starting(isStarting_, true);
    if (!keepsData || data_.Report() != report.get()) {
      data_.End();
      data_ = report->GenerateData();
    }
    frame_.Running = static_cast<bool>(data_);
    if (frame_.Running && !enginePages) GeneratePreviewPages();
  });
  if (!queue_.IsEmpty()) return queue_.RunWaiting();
  if (frame_.Running) return frame_.ShowPages(ownPages_ ? ownPages_ : enginePages);
  if (frame_.Pages().GetSet()) frame_.ShowPages(nullptr);
}

void CPreviewRun::OnWindowReady() {
  if (std::exchange(isStartPending_, false)) Start();
}

void CPreviewRun::Stop() {
  isStartPending_ = false;
  queue_.Clear();
  if (queue_.IsWorking()) return queue_.AddAfterWork([this] { StopNow(false); });
  StopNow(false);
}

// Pages that the engine had before the run stay, and so they stay on the screen.
void CPreviewRun::StopNow(bool keepsData) {
  if (!frame_.Running) return;
  const auto held = frame_.Hold();
  const bool hadOwnPages = ownPages_ != nullptr;
  FreePages();
  auto rest = hadOwnPages ? nullptr : CPrintEngine::Of(*frame_.Report).GetResultPages();
  if (!keepsData) data_.End();
  frame_.Running = false;
  frame_.ShowPages(std::move(rest));
}

// A refresh raises events, and a handler that answers them with another would never end.
void CPreviewRun::Refresh(bool keepsData) {
  if (isRefreshing_ || (keepsData && !frame_.Running)) return;
  if (isStarting_) return queue_.Clear();
  if (queue_.IsWorking()) {
    // A full refresh replaces whatever waits, and a quick one would add nothing to it.
    if (!keepsData) queue_.Clear();
    if (queue_.IsEmpty()) queue_.AddAfterWork([=, this] { Refresh(keepsData); });
    return;
  }
  const auto held = frame_.Hold();
  const ScopedValue refreshing(isRefreshing_, true);
  StopNow(keepsData);
  StartNow(keepsData);
  if (!frame_.Running) data_.End();
}

void CPreviewRun::GeneratePreviewPages() {
  CPrintEngine& engine = CPrintEngine::Of(*data_.Report());
  const auto style = frame_.GenerateStyle == zrpgsPreviewAll ? zrpgsAll : frame_.GenerateStyle;
  const bool isDone = engine.GenerateRecordedPages(style, frame_.EditMode != zrpemDisable);
  ownPages_ = isDone ? engine.GetResultPages() : nullptr;
}

void CPreviewRun::FreePages() {
  const auto pages = std::exchange(ownPages_, nullptr);
  if (!pages) return;
  CPrintEngine& engine = CPrintEngine::Of(*data_.Report());
  if (engine.GetResultPages() == pages) engine.FreeResultPages();
}

// --- documents -----------------------------------------------------------------------------------

bool CPreviewRun::LoadFromDocumentFile(std::u16string_view location) {
  const auto held = frame_.Hold();
  const auto document = Report::Create();
  CPrintEngine& engine = CPrintEngine::Of(*document);
  ZRDefine::TryStep(*document, {"Print\\PrintViewerWnd", "LoadFromDocumentFile", 1246}, [&] {
    engine.LoadDocumentData(LoadBytesFromURL(location).value_or(std::string()));
  });
  Stop();
  // The run goes on while its own work calls this, and a handler of its end may begin another.
  if (frame_.Running) return false;
  const auto pages = engine.GetResultPages();
  document_ = pages ? document : nullptr;
  frame_.ShowPages(pages);
  return pages != nullptr;
}

std::u16string CPreviewRun::SaveDocumentFile() {
  std::u16string saved;
  WorkOnShownPages(frame_.Report.get(), [&](Report& report) {
    const std::u16string path = ChooseDocumentPath(report.Title);
    if (!path.empty() && report.SaveDocumentFile(path)) saved = path;
  });
  return saved;
}

void CPreviewRun::MailDocumentFile() {
  const std::u16string path = SaveDocumentFile();
  if (!path.empty()) SendMailByMAPI({{}, {}, {}, {platform::NativePath(path)}});
}

// --- printing and exporting ----------------------------------------------------------------------

void CPreviewRun::WorkOnShownPages(Report* report, const std::function<void(Report&)>& work) {
  if (!report) return;
  const auto held = frame_.Hold();
  const ComPtr<Report> kept(report);
  frame_.PageView.Editor.EndEdit(true);
  queue_.RunNow([&] {
    const bool showsReport = document_ ? report == document_.get() : frame_.Running;
    const LentPages lent(CPrintEngine::Of(*report),
                         showsReport ? frame_.Pages().GetSet() : nullptr);
    work(*report);
  });
  queue_.RunWaiting();
}

// A document has no template from which the content alone could be made.
void CPreviewRun::PrintFromPreview(bool showsDialog, bool isCurrentPageOnly) {
  if (!frame_.Pages().GetSet()) return;
  const bool isContentOnly = frame_.GenerateStyle == zrpgsPreviewAll && !document_;
  WorkOnShownPages(GetCurrentReport(), [&](Report& report) {
    ZRDefine::CZRPrinter& printer = *report.Printer;
    const ZRPrintRangeType range = printer.PrintRangeType;
    printer.CurPageNo = frame_.PageView.GetCurPage();
    if (isCurrentPageOnly) printer.PrintRangeType = zrprtCurrentPage;
    report.PrintEx(isContentOnly ? zrpgsPreviewAll : zrpgsAll, showsDialog);
    printer.CurPageNo = 0;
    // Only a print that takes place resets the range.
    if (isCurrentPageOnly && printer.PrintRangeType == zrprtCurrentPage) {
      printer.PrintRangeType = range;
    }
  });
}

void CPreviewRun::SetUpPage() {
  SetUp([](Report& report) { return report.Printer->PageSetupDialog(); });
}

void CPreviewRun::SetUpPrinter() {
  SetUp([](Report& report) {
    return report.Printer->PrinterSetupDialog() && !report.PrintAsDesignPaper;
  });
}

void CPreviewRun::SetUp(bool (*changesPages)(Report&)) {
  const auto held = frame_.Hold();
  const ComPtr<Report> report = frame_.Report;
  if (!report || document_ || !changesPages(*report) || !frame_.Running || queue_.IsWorking())
    return;
  // The user may rather keep the pages as they are, for the next print too.
  const auto pages = frame_.Pages().GetSet();
  if (pages && HasCorrections(*pages) && !AskYesNo(GetLangString(TextId::TakeBackCorrections)))
    return;
  if (!frame_.Running || queue_.IsWorking()) return;
  queue_.RunNow([&] { GeneratePreviewPages(); });
  frame_.ShowPages(ownPages_);
  queue_.RunWaiting();
}

void CPreviewRun::ExportReport(ZRViewer::ToolCommand command) {
  WorkOnShownPages(frame_.Report.get(),
                   [=](Report& report) { ZRViewer::RunExportCommand(report, command); });
}

// --- for support ---------------------------------------------------------------------------------

void CPreviewRun::ShowAbout() {
  if (const ComPtr<Report> report = GetCurrentReport()) report->About();
}

// A cross tab's own records are out of reach while the grid that was made of them runs.
void CPreviewRun::SaveTestData() {
  const ComPtr<Report> report = frame_.Report;
  if (!report || document_) return;
  const bool stops = frame_.Running && report->DetailGrid && report->DetailGrid->IsCrossTab();
  if (stops) {
    ZRDefine::SaveCrossTabTestData(*report);
    Stop();
  }
  ZRDefine::SaveReportTestData(*report);
  if (stops) Start();
}

}  // namespace ZRPrint
