/*
 * Finds the export format that a command belongs to by searching the format table, and runs the
 * export with fresh options for that format.
 */
#include "Viewer/ExportCommands.h"

#include "define/Export/ExportFormats.h"
#include "define/Report/CZRReport.h"

namespace ZRViewer {

namespace {

struct ExportCommand {
  ZRExportType Type;
  bool Mails;
};

std::optional<ExportCommand> Find(ToolCommand command) {
  for (const auto& format : ZRDefine::ExportFormats()) {
    // A format's mail item decides this alone; its export item and its optional button both give
    // false.
    const bool mails = command == format.MailItem.Command;
    if (mails || command == format.ExportItem.Command ||
        (format.Button && command == format.Button->Command)) {
      return ExportCommand{format.Type, mails};
    }
  }
  return std::nullopt;
}

}  // namespace

bool IsExportCommand(ToolCommand command) { return Find(command).has_value(); }

void RunExportCommand(ZRDefine::CZRReport& report, ToolCommand command) {
  // For a command that IsExportCommand denies, value() throws std::bad_optional_access.
  const auto [type, mails] = Find(command).value();
  const auto option = report.CreateExportOption(type);
  option->MailExportFile = mails;
  report.ExportWithOption(*option, true, !mails);
}

}  // namespace ZRViewer
