// Turns the report into files, and hands them to the user's programs.
#include "Reuse/Files/FolderPaths.h"
#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Window/SendMail.h"
#include "Reuse/ZRDataSource/DataLocation.h"
#include "define/Export/ExportFiles.h"
#include "define/Export/ExportRun.h"
#include "define/Printer/COptionIni.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"
#include "platform/files/path.h"
#include "platform/shell/desktop.h"
#include "platform/text/calendar.h"

namespace ZRDefine {

namespace {

constexpr std::uint32_t kExportingData = 26073;

double PrintableWidth(CZRPrinter& printer) {
  printer.RefreshPaper();
  const double width =
      printer.PaperOrientation() == zrpoLandscape ? printer.PaperLength() : printer.PaperWidth();
  return width - printer.LeftMargin - printer.RightMargin;
}

// Columns that the page squeezes would be too narrow to read in a sheet.
bool IsSqueezed(const CZRReport& report) {
  const auto* const grid = report.DetailGrid.get();
  if (!grid || (grid->PrintAdaptMethod != zrcpamResizeToFit &&
                grid->PrintAdaptMethod != zrcpamShrinkToFit)) {
    return false;
  }
  const std::int32_t columns = grid->Columns->Count();
  return grid->IsCrossTab() || (columns > 0 && PrintableWidth(*report.Printer) / columns < 1);
}

void SendMail(const CZRReport& report, const CZRExportOption& option,
              const std::filesystem::path& file) {
  std::u16string subject = option.MailSubject.str();
  if (subject.empty()) {
    subject =
        report.Title.str() + ZRReuse::CDateFormat(u"yyyyMMdd").Format(platform::CurrentDate());
  }
  ZRReuse::SendMailByMAPI({platform::ToUtf8(option.MailTo), platform::ToUtf8(subject),
                           platform::ToUtf8(option.MailText), file});
}

void HandToPrograms(const CZRReport& report, const CZRExportOption& option, bool opens) {
  const auto location = ZRReuse::ResolveDataURL(option.FileName);
  if (!location || !location->isLocal) return;
  const auto file = platform::NativePath(location->address);
  if (opens && !option.AbortOpenFile && !platform::OpenWithDesktop(file)) {
    ZRReuse::ShowMessageIfEnabled(ZRReuse::GetLangString(27814, {location->address}),
                                  ZRReuse::MessageStyle::Information);
  }
  if (option.MailExportFile) SendMail(report, option, file);
}

}  // namespace

platform::ComPtr<CZRExportOption> CZRReport::CreateExportOption(ZRExportType type) {
  auto option = CZRExportOption::Create(type);
  option->Report = this;
  COptionIni::ExportPathPicked = false;
  if (auto* const sheet = dynamic_cast<CZRE2XLSOption*>(option.get()); sheet && IsSqueezed(*this)) {
    sheet->SameAsPrint = sheet->ExportPageBreak = sheet->ExportPageHeaderFooter = 0;
  }
  return option;
}

bool CZRReport::ExportDirect(ZRExportType type, std::u16string_view fileName,
                             VARIANT_BOOL showOptionDlg, VARIANT_BOOL doneOpen) {
  const auto option = CreateExportOption(type);
  option->FileName = fileName;
  return ExportWithOption(*option, showOptionDlg, doneOpen);
}

bool CZRReport::ExportWithOption(CZRExportOption& option, bool showsOptionDlg, bool opens) {
  const platform::ComPtr<CZRReport> kept(this);  // handlers may let go of it
  UnprepareExport();
  RaiseExportBegin(option);
  if (Run.abortExport) return true;
  if (showsOptionDlg) {
    ExportDefaultFileName(option, Title, false);
    if (!option.ShowOptionDlg()) return false;
  }
  return DoExportToFile(option, opens);
}

CZRExportOption* CZRReport::PrepareExport(ZRExportType type) {
  preparedExport_ = CreateExportOption(type);
  const auto option = preparedExport_;  // which a handler may replace
  RaiseExportBegin(*option);
  return preparedExport_.get();
}

bool CZRReport::Export(VARIANT_BOOL doneOpen) {
  const auto option = preparedExport_;
  return option && DoExportToFile(*option, doneOpen);
}

bool CZRReport::DoExportToFile(CZRExportOption& option, bool opens) {
  const platform::ComPtr<CZRReport> kept(this);  // handlers may let go of it
  bool isWritten = false;
  const bool isDone = TryStep(*this, {"define\\Report", "DoExportToFile", 4223}, [&] {
    ExportDefaultFileName(option, Title, option.MailExportFile);
    SetProgressText(kExportingData);
    ZRReuse::CTaskMemBuffer output;
    isWritten = ExportRun(*this, option, output);
    if (isWritten) WriteExportFiles(option, output);
    EndProgress();
  });
  if (!isDone || !isWritten) return false;
  HandToPrograms(*this, option, opens);
  RaiseExportEnd(option);
  auto& settings = COptionIni::OfProcess();
  if (settings.ExportPathPicked) settings.SetExportPath(ZRReuse::GetFolderOfPath(option.FileName));
  return true;
}

}  // namespace ZRDefine
