#include "define/Report/ReportFailure.h"

#include "Reuse/Utility/TextFile.h"
#include "Reuse/Utility/UserInterface.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

namespace {

using ZRReuse::GetLangString;

constexpr std::uint32_t kUnknownError = 26001;
constexpr std::uint32_t kSaveForDevelopers = 26014;
constexpr std::uint32_t kTextFile = 27000;
constexpr std::uint32_t kTextExtension = 27031;

bool AskToSave(std::u16string_view failure) {
  return ZRReuse::AskYesNo(std::u16string(failure) + GetLangString(kSaveForDevelopers));
}

void ReportAndSave(std::uint32_t id, std::u16string_view proposedName, std::string_view bytes) {
  if (!ZRReuse::Switches().DebugMode) return ZRReuse::ShowErrorMessageByIdIfEnabled(id);
  if (!AskToSave(GetLangString(id))) return;
  const auto path = ZRReuse::CurrentUserInterface().ChooseSaveFile(
      GetLangString(kTextFile), GetLangString(kTextExtension), proposedName);
  if (!path.empty()) ZRReuse::WriteFileOrThrow(path, bytes);
}

}  // namespace

void ReportError(CZRReport& report, std::uint32_t id, const ZRReuse::SourcePlace& place) {
  const auto text = ZRReuse::TextWithSource(GetLangString(id), place);
  if (!ZRReuse::Switches().DebugMode) return ZRReuse::ShowErrorMessageIfEnabled(text);
  if (AskToSave(text)) DoSaveReportDataToXMLAndSelDir(report);
}

void ReportUnknownError(CZRReport& report, const ZRReuse::SourcePlace& place) {
  ReportError(report, kUnknownError, place);
}

void ReportErrorWithText(std::uint32_t id, std::u16string_view text) {
  ReportAndSave(id, u"zorbelreport_error.txt", ZRReuse::EncodeTextForFile(text, zrtemUTF8));
}

void ReportTemplateLoadFailure(std::uint32_t id, std::string_view bytes) {
  ReportAndSave(id, u"zorbelreport_bin.txt", bytes);
}

void SaveTemplateAndData(CZRReport& report, std::u16string_view folder) {
  const auto path = std::u16string(folder) + u"/zorbelreport.zrf";
  const auto copy = CZRReport::Create();
  copy->Assign(&report);
  copy->DocType = zrdtJSON;
  copy->ConnectionString = {};
  copy->QuerySQL = {};
  ZRReuse::WriteFileOrThrow(path, copy->SaveToBytes());
  ZRReuse::ShowMessageIfEnabled(u"报表模板与数据保存至文件 " + path,
                                ZRReuse::MessageStyle::Information);
}

void DoSaveReportDataToXMLAndSelDir(CZRReport& report) {
  const auto folder = ZRReuse::CurrentUserInterface().ChooseFolder(u"选择保存报表测试数据的目录");
  if (folder.empty()) return;
  try {
    SaveTemplateAndData(report, folder);
  } catch (...) {
    ZRReuse::ShowErrorWithSourceIfEnabled(
        ZRReuse::FillText(u"保存测试数据到目录文件 '%s',失败，请选择其它保存目录。", {folder}),
        {"define\\ReportData", "DoSaveReportDataToXMLAndSelDir", 1203});
  }
}

}  // namespace ZRDefine
