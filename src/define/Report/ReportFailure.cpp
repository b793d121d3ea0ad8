#include "define/Report/ReportFailure.h"

#include "Reuse/Files/TextFile.h"
#include "Reuse/Window/UserInterface.h"
#include "define/Report/CZRReport.h"
#include "define/Report/DiagnosticFiles.h"

namespace ZRDefine {

namespace {

using ZRReuse::GetLangString;

constexpr std::uint32_t kSaveForDevelopers = 26014;
constexpr std::uint32_t kFontMissing = 26250;
constexpr std::uint32_t kTextFile = 27000;
constexpr std::uint32_t kTextExtension = 27031;

bool AskToSave(std::u16string_view failure) {
  if (!ZRReuse::CurrentUserInterface().HasUser()) {
    ZRReuse::ShowErrorMessage(failure);
    return false;
  }
  return ZRReuse::AskYesNo(std::u16string(failure) + GetLangString(kSaveForDevelopers));
}

void ReportAndSave(std::u16string_view failure, std::u16string_view proposedName,
                   std::string_view bytes) {
  if (!ZRReuse::Switches().DebugMode) return ZRReuse::ShowErrorMessageIfEnabled(failure);
  if (!AskToSave(failure)) return;
  const auto path = ZRReuse::CurrentUserInterface().ChooseSaveFile(
      GetLangString(kTextFile), GetLangString(kTextExtension), proposedName);
  if (!path.empty()) ZRReuse::WriteFileOrThrow(path, bytes);
}

}  // namespace

void ReportError(CZRReport& report, std::u16string_view text, const ZRReuse::SourcePlace& place) {
  const auto failure = ZRReuse::TextWithSource(text, place);
  if (!ZRReuse::Switches().DebugMode) return ZRReuse::ShowErrorMessageIfEnabled(failure);
  if (AskToSave(failure)) DoSaveReportDataToXMLAndSelDir(report);
}

void ShowFontFailure(const platform::FontError& error) {
  ZRReuse::ShowErrorMessageIfEnabled(GetLangString(kFontMissing, {error.name}));
}

bool TryStep(CZRReport& report, const ZRReuse::SourcePlace& place,
             const std::function<void()>& step) {
  try {
    step();
    return true;
  } catch (const ZRReuse::CZRException& exception) {
    report.EndProgress();
    ZRReuse::ShowExceptionMessageIfEnabled(exception);
  } catch (const platform::FontError& error) {
    report.EndProgress();
    ShowFontFailure(error);
  } catch (...) {
    report.EndProgress();
    ReportError(report, ZRReuse::TextWithCause(GetLangString(kUnknownError)), place);
  }
  return false;
}

void TryAndShow(std::uint32_t id, const ZRReuse::SourcePlace& place,
                const std::function<void()>& step) {
  try {
    step();
  } catch (const ZRReuse::CZRException& exception) {
    ZRReuse::ShowExceptionMessageIfEnabled(exception);
  } catch (...) {
    ZRReuse::ShowErrorWithSourceIfEnabled(ZRReuse::TextWithCause(GetLangString(id)), place);
  }
}

void ReportErrorWithText(std::uint32_t id, std::u16string_view text, std::u16string_view place) {
  ReportAndSave(GetLangString(id).append(place), u"zorbelreport_error.txt",
                ZRReuse::EncodeTextForFile(text, zrtemUTF8));
}

void ReportTemplateLoadFailure(std::uint32_t id, std::string_view bytes) {
  ReportAndSave(GetLangString(id), u"zorbelreport_bin.txt", bytes);
}

}  // namespace ZRDefine
