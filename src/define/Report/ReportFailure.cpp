/*
 * Turns failures in a report's work into messages and, in debug mode, offers to save the data
 * behind them. TryStep and TryAndShow run a callback and show what it throws, and TryStep passes
 * unexpected exceptions on to ReportError, which can save the report's data. The two functions for
 * templates share ReportAndSave, which writes the unreadable input to a file that the user
 * chooses.
 */
#include "define/Report/ReportFailure.h"

#include "Reuse/Files/TextFile.h"
#include "Reuse/Window/UserInterface.h"
#include "define/Report/CZRReport.h"
#include "define/Report/DiagnosticFiles.h"
#include "user_texts.h"

namespace ZRDefine {

namespace {

using ZRReuse::GetLangString;

bool AskToSave(std::u16string_view failure) {
  // With no user to answer a question, the failure is only shown as a message, and the answer
  // false keeps the callers from saving.
  if (!ZRReuse::CurrentUserInterface().HasUser()) {
    ZRReuse::ShowErrorMessage(failure);
    return false;
  }
  return ZRReuse::AskYesNo(std::u16string(failure) + GetLangString(TextId::SaveForDevelopers));
}

void ReportAndSave(std::u16string_view failure, std::u16string_view proposedName,
                   std::string_view bytes) {
  if (!ZRReuse::Switches().DebugMode) return ZRReuse::ShowErrorMessageIfEnabled(failure);
  if (!AskToSave(failure)) return;
  const auto path = ZRReuse::CurrentUserInterface().ChooseSaveFile(
      GetLangString(TextId::TextFiles), GetLangString(TextId::TextExtension), proposedName);
  // An empty path means that no file was chosen, and nothing is written. A failure to write goes
  // on to the caller.
  if (!path.empty()) ZRReuse::WriteFileOrThrow(path, bytes);
}

}  // namespace

void ReportError(CZRReport& report, std::u16string_view text, const ZRReuse::SourcePlace& place) {
  const auto failure = ZRReuse::TextWithSource(text, place);
  if (!ZRReuse::Switches().DebugMode) return ZRReuse::ShowErrorMessageIfEnabled(failure);
  if (AskToSave(failure)) DoSaveReportDataToXMLAndSelDir(report);
}

void ShowFontFailure(const platform::FontError& error) {
  ZRReuse::ShowErrorMessageIfEnabled(GetLangString(TextId::FontNotLoaded, {error.name}));
}

bool TryStep(CZRReport& report, const ZRReuse::SourcePlace& place,
             const std::function<void()>& step) {
  try {
    step();
    return true;
  } catch (const ZRReuse::CZRException& exception) {
    // The progress is ended first in each of these handlers, so that it isn't left open while the
    // user reads the message.
    report.EndProgress();
    ZRReuse::ShowExceptionMessageIfEnabled(exception);
  } catch (const platform::FontError& error) {
    report.EndProgress();
    ShowFontFailure(error);
  } catch (...) {
    report.EndProgress();
    // TextWithCause gets no exception as an argument, so it has to be called in here, while the
    // exception is still the current one.
    ReportError(report, ZRReuse::TextWithCause(GetLangString(TextId::UnknownError)), place);
  }
  return false;
}

void TryAndShow(TextId message, const ZRReuse::SourcePlace& place,
                const std::function<void()>& step) {
  try {
    step();
  } catch (const ZRReuse::CZRException& exception) {
    ZRReuse::ShowExceptionMessageIfEnabled(exception);
  } catch (...) {
    // The caller's message is used only here, since a CZRException brings its own text.
    ZRReuse::ShowErrorWithSourceIfEnabled(ZRReuse::TextWithCause(GetLangString(message)), place);
  }
}

void ReportErrorWithText(TextId message, std::u16string_view text, std::u16string_view place) {
  // The place is appended to the message, while the file gets the whole text as UTF-8, whatever
  // encoding the template had.
  ReportAndSave(GetLangString(message).append(place), u"zorbelreport_error.txt",
                ZRReuse::EncodeTextForFile(text, zrtemUTF8));
}

void ReportTemplateLoadFailure(TextId message, std::string_view bytes) {
  ReportAndSave(GetLangString(message), u"zorbelreport_bin.txt", bytes);
}

}  // namespace ZRDefine
