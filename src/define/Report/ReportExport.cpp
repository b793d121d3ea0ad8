/*
 * Exports a report in one call or in steps, and hands the files to the user's programs.
 * ExportDirect makes an option for ExportWithOption, which raises ExportBegin and may show the
 * option dialog, while PrepareExport and Export split that path so that the caller can set the
 * option in between. Both ways meet in DoExportToFile, which fills a memory buffer, writes the
 * files from it and, only if that succeeded, opens, mails and raises ExportEnd. Run.abortExport
 * carries a call of AbortExport to both ways.
 */
#include "define/Report/ReportExport.h"

#include "Reuse/Files/CTaskMemBuffer.h"
#include "Reuse/Files/FolderPaths.h"
#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Window/SendMail.h"
#include "Reuse/ZRDataSource/DataLocation.h"
#include "define/Export/ExportFiles.h"
#include "define/Printer/COptionIni.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"
#include "define/Report/UpperLayers.h"
#include "platform/files/path.h"
#include "platform/shell/desktop.h"
#include "platform/text/calendar.h"
#include "user_texts.h"

namespace ZRDefine {

namespace {

double PrintableWidth(CZRPrinter& printer) {
  printer.RefreshPaper();
  // In landscape the paper's length runs across the page. Paper of 21 by 29.7 with margins of 2 on
  // each side gives 17 upright and 25.7 in landscape.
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
  // A cross table counts as squeezed whatever its width. Otherwise the average column decides: on
  // a width of 17, 17 columns give 1 and pass, while 18 give 0.94 and are squeezed. The test for
  // columns avoids a division by zero.
  return grid->IsCrossTab() || (columns > 0 && PrintableWidth(*report.Printer) / columns < 1);
}

using FileNames = std::vector<std::u16string>;

void SendMail(const CZRReport& report, const CZRExportOption& option, const FileNames& files) {
  std::u16string subject = option.MailSubject.str();
  if (subject.empty()) {
    // Without a subject of its own the mail gets the title with the day appended, so a report
    // titled Sales is sent as Sales and eight digits for year, month and day.
    subject =
        report.Title.str() + ZRReuse::CDateFormat(u"yyyyMMdd").Format(platform::CurrentDate());
  }
  platform::Mail mail{platform::ToUtf8(option.MailTo), platform::ToUtf8(subject),
                      platform::ToUtf8(option.MailText), {}};
  for (const std::u16string& file : files) mail.attachments.push_back(platform::NativePath(file));
  ZRReuse::SendMailByMAPI(mail);
}

void HandToPrograms(const CZRReport& report, const CZRExportOption& option, const FileNames& files,
                    bool opens) {
  const auto location = ZRReuse::ResolveDataURL(option.FileName);
  // Programs and mail need a file on this machine. An export to a server ends here, without
  // opening and without mail.
  if (!location || !location->isLocal) return;
  const auto file = platform::NativePath(location->address);
  // Only the file that the option names is opened, while the mail below takes all files written.
  // AbortOpenFile overrules the caller's wish to open, but doesn't hold back the mail.
  if (opens && !option.AbortOpenFile && !platform::OpenWithDesktop(file)) {
    ZRReuse::ShowMessageIfEnabled(
        ZRReuse::GetLangString(TextId::NoProgramForFile, {location->address}),
        ZRReuse::MessageStyle::Information);
  }
  if (option.MailExportFile) SendMail(report, option, files);
}

}  // namespace

platform::ComPtr<CZRExportOption> ReportExport::CreateExportOption(ZRExportType type) {
  auto option = CZRExportOption::Create(type);
  option->Report = &report_;
  if (type == zretXLS && IsSqueezed(report_)) {
    // The cast relies on Create making a CZRE2XLSOption for zretXLS. Other types keep their
    // defaults even if the columns are squeezed.
    auto& sheet = static_cast<CZRE2XLSOption&>(*option);
    sheet.SameAsPrint = sheet.ExportPageBreak = sheet.ExportPageHeaderFooter = 0;
  }
  return option;
}

bool ReportExport::ExportDirect(ZRExportType type, std::u16string_view fileName,
                                VARIANT_BOOL showOptionDlg, VARIANT_BOOL doneOpen) {
  const auto option = CreateExportOption(type);
  option->FileName = fileName;
  return ExportWithOption(*option, showOptionDlg, doneOpen);
}

bool ReportExport::ExportWithOption(CZRExportOption& option, bool showsOptionDlg, bool opens) {
  const platform::ComPtr<CZRReport> kept(&report_);  // A handler may release the report.
  // This comes before the event, so that an option left from PrepareExport is dropped, but one
  // that a handler prepares is kept.
  UnprepareExport();
  option.ExportPathPicked = false;  // An earlier export may have been cancelled.
  report_.RaiseExportBegin(option);
  if (report_.Run.abortExport) return true;
  if (showsOptionDlg) {
    // The name is filled in before the dialog opens, so that the user sees it there.
    ExportDefaultFileName(option, report_.Title, false);
    if (!option.ShowOptionDlg()) return false;
  }
  return DoExportToFile(option, opens);
}

void ReportExport::AbortExport() { report_.Run.abortExport = true; }

CZRExportOption* ReportExport::PrepareExport(ZRExportType type) {
  preparedExport_ = CreateExportOption(type);
  // The copy keeps this option alive while its handlers run. The answer is whatever is prepared
  // afterwards, which is null if a handler has called UnprepareExport.
  const auto option = preparedExport_;  // A handler may prepare another one.
  report_.RaiseExportBegin(*option);
  return preparedExport_.get();
}

bool ReportExport::Export(VARIANT_BOOL doneOpen) {
  const auto option = preparedExport_;
  // Without a prepared option the answer is false. After an abort it is true, although nothing is
  // written.
  return option && (report_.Run.abortExport || DoExportToFile(*option, doneOpen));
}

bool ReportExport::DoExportToFile(CZRExportOption& option, bool opens) {
  const platform::ComPtr<CZRReport> kept(&report_);  // A handler may release the report.
  // Whether this export succeeds or fails, the next one may go to a folder of the host's.
  const bool isPathPicked = std::exchange(option.ExportPathPicked, false);
  // Two results are needed: isDone says that nothing was thrown, isWritten that ExportRun answered
  // true. It can answer false without throwing, and then no files are written.
  bool isWritten = false;
  FileNames files;
  const bool isDone = TryStep(report_, {"define\\Report", "DoExportToFile", 4223}, [&] {
    ExportDefaultFileName(option, report_.Title, option.MailExportFile);
    option.BeginFiles();
    report_.SetProgressText(TextId::ExportingReport);
    ZRReuse::CTaskMemBuffer output;
    isWritten = UpperLayers::Get().ExportRun(report_, option, output);
    if (isWritten) files = WriteExportFiles(option, output);
    // This closes the progress after a step that went through. If something throws, TryStep does
    // it.
    report_.EndProgress();
  });
  // It stands outside the step, so that it follows a failure as well and learns whether the files
  // are complete.
  option.EndFiles(isDone && isWritten);
  if (!isDone || !isWritten) return false;
  const bool isMadeOfPages = !dynamic_cast<const CZRE2CellOption*>(&option);
  if (isMadeOfPages) UpperLayers::Get().OnPagesSaved(report_);
  HandToPrograms(report_, option, files, opens);
  // Handlers hear of the end after opening and mailing, and only if the export succeeded.
  report_.RaiseExportEnd(option);
  // Only a folder that was picked is remembered as the export path, not one that the host has set.
  if (isPathPicked) {
    COptionIni::OfProcess().SetExportPath(ZRReuse::GetFolderOfPath(option.FileName));
  }
  return true;
}

}  // namespace ZRDefine
