#include "Viewer/ExportCommands.h"

#include "define/Report/CZRReport.h"

namespace ZRViewer {

namespace {

// The commands of each menu are numbered in the order of the types.
std::optional<ZRExportType> ExportTypeOfCommand(ToolCommand command) {
  if (command == zrtctExportXLSBtn) return zretXLS;
  if (command == zrtctExportPDFBtn) return zretPDF;
  for (const ToolCommand first : {zrtctExportXLS, zrtctMailXLS}) {
    if (command < first || command > first + zretIMG - zretXLS) continue;
    return static_cast<ZRExportType>(zretXLS + command - first);
  }
  return std::nullopt;
}

}  // namespace

bool IsExportCommand(ToolCommand command) { return ExportTypeOfCommand(command).has_value(); }

void RunExportCommand(ZRDefine::CZRReport& report, ToolCommand command) {
  const bool mails = command >= zrtctMailXLS;
  const auto option = report.CreateExportOption(ExportTypeOfCommand(command).value());
  option->MailExportFile = mails;
  report.ExportWithOption(*option, true, !mails);
}

}  // namespace ZRViewer
