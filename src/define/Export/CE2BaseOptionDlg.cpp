/*
 * Runs the part that export dialogs share: the file name, the choice of a folder, and the mail
 * settings. Run completes the name before the dialog shows, and OnCommand reacts to the buttons
 * and the mail box. OnOK checks the file name and then the options of the particular format, and
 * only then stores the mail texts and the other controls. Names pass through WithExtension, which
 * takes the extension from the format's own text resources.
 */
#include "define/Export/CE2BaseOptionDlg.h"

#include <filesystem>

#include "Reuse/Files/FolderPaths.h"
#include "Reuse/Messages/Language.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Window/FormItems.h"
#include "Reuse/Window/UserInterface.h"
#include "define/Export/ExportFiles.h"
#include "define/Printer/COptionIni.h"
#include "platform/files/path.h"
#include "platform/text/locale.h"
#include "user_texts.h"

namespace ZRDefine {

using namespace ZRReuse;
using namespace ZRReuse::forms;

namespace {

constexpr std::int32_t kFileName = 221, kBrowse = 249, kMail = 259, kMailSettings = 260;

class CExportMailSettingsDlg : public Form {
 public:
  CExportMailSettingsDlg(platform::Text& recipient, platform::Text& subject, platform::Text& text) {
    Title = GetLangString(TextId::MailTitle);
    Content = Column({Fields({Label(TextId::MailRecipient), Bound(Edit(257), recipient),  //
                              Label(TextId::MailSubject), Bound(Edit(222), subject)}),
                      Label(TextId::MailText), Bound(MultiLineEdit(214), text)});
  }
};

}  // namespace

// The mail texts are copied, because their dialog may be confirmed and this one cancelled
// afterwards. OnOK writes them back.
CE2BaseOptionDlg::CE2BaseOptionDlg(CZRExportOption& option, TextId title)
    : option_(option),
      mailTo_(option.MailTo),
      mailSubject_(option.MailSubject),
      mailText_(option.MailText) {
  Title = GetLangString(title);
}

bool CE2BaseOptionDlg::Run() {
  FileName() = WithFolderAndExtension(FileName());
  EnableControls();
  return DoModal();
}

FormItem CE2BaseOptionDlg::FileRows() {
  return Column({Row({Label(TextId::ExportFile), Bound(Edit(kFileName), option_.FileName),
                      Button(kBrowse, u"...")}),
                 Row({Bound(CheckBox(kMail, TextId::MailExportFile), option_.MailExportFile),
                      Space(), Button(kMailSettings, TextId::MailButton)})});
}

std::u16string& CE2BaseOptionDlg::FileName() { return (*this)[kFileName].Text; }

std::u16string CE2BaseOptionDlg::WithExtension(std::u16string name) {
  if (name.empty() || HasFileExtension(name)) return name;
  return name + u'.' + GetLangString(GetFileTextResID().extension);
}

void CE2BaseOptionDlg::RenewExtension() {
  std::u16string& name = FileName();
  if (HasFileExtension(name)) {
    const std::size_t point = name.rfind(u'.');
    const std::u16string wanted = GetLangString(GetFileTextResID().extension);
    // An extension that differs only in case is left as the user typed it. Otherwise the part
    // after the last point is replaced: with "pdf" wanted, "a.xls" becomes "a.pdf".
    if (platform::SameName(name.substr(point + 1), wanted)) return;
    name.replace(point + 1, name.npos, wanted);
  }
  name = WithExtension(name);
}

std::u16string CE2BaseOptionDlg::WithFolderAndExtension(std::u16string name) {
  name = WithExtension(std::move(name));
  // Only a bare file name gets a folder. A name with any folder in it stays, even a relative one.
  if (name.empty() || GetFileNameOfPath(name) != name) return name;
  const std::u16string last = COptionIni::OfProcess().GetExportPath();
  // If the current folder can't be found, the path is empty and the name stays bare.
  std::error_code ignored;
  const auto folder =
      last.empty() ? std::filesystem::current_path(ignored) : platform::NativePath(last);
  return platform::TextOfPath(folder / platform::NativePath(name));
}

void CE2BaseOptionDlg::Browse() {
  const auto [extension, description] = GetFileTextResID();
  const std::u16string chosen = CurrentUserInterface().ChooseSaveFile(
      GetLangString(description), GetLangString(extension), FileName());
  // Without a choice the old name stays, and the path doesn't count as picked.
  if (chosen.empty()) return;
  FileName() = WithFolderAndExtension(chosen);
  isPathPicked_ = true;
}

void CE2BaseOptionDlg::OnCommand(std::int32_t id) {
  if (id == kBrowse) Browse();
  if (id == kMail) (*this)[kMailSettings].IsEnabled = (*this)[kMail].IsChecked;
  if (id == kMailSettings) CExportMailSettingsDlg(mailTo_, mailSubject_, mailText_).DoModal();
  EnableControls();
}

bool CE2BaseOptionDlg::Refuse(TextId message, std::int32_t itemId) {
  ShowMessageByIdIfEnabled(message, MessageStyle::Information);
  // The dialog stays open after a refusal, with the focus on the item to correct. The answer is
  // always false, so that checks can return it directly.
  FocusId = itemId;
  return false;
}

// How many files there will be shows only when the pages have been made. Where the second one is
// free, so are mostly the others.
std::optional<std::u16string> CE2BaseOptionDlg::FindOldFile() {
  // NameOfFile works from the option, not from the text box, so the typed name stands in the
  // option during the search.
  const ScopedValue named(option_.FileName, platform::Text(FileName()));
  if (!(*this)[kMail].IsChecked) ExportDefaultFileName(option_, {}, false);
  // Index 1 is tried only for formats that may make several files.
  for (std::size_t index = 0; index < (MakesSeveralFiles() ? 2 : 1); ++index) {
    std::u16string file = option_.NameOfFile(index);
    if (FileExists(file)) return file;
  }
  return std::nullopt;
}

bool CE2BaseOptionDlg::ValidateFileName() {
  std::u16string& name = FileName();
  // An empty name will do when the file is to be mailed, and then the remaining checks are
  // skipped.
  if (name.empty()) return (*this)[kMail].IsChecked || Refuse(TextId::NoExportFile, kFileName);
  if (!IsValidFilePath(name)) return Refuse(TextId::WrongCharactersInPath, kFileName);
  // The extension must be there before the search, or an existing "a.pdf" would be missed when the
  // user typed "a".
  name = WithExtension(name);
  const auto old = FindOldFile();
  if (!old || AskYesNo(GetLangString(TextId::ReplaceExportFile, {*old}))) return true;
  FocusId = kFileName;
  return false;
}

bool CE2BaseOptionDlg::OnOK() {
  if (!ValidateFileName() || !ValidateOptions()) return false;
  // A path that was picked earlier still counts when this run of the dialog picked none.
  option_.ExportPathPicked |= isPathPicked_;
  option_.MailTo = mailTo_;
  option_.MailSubject = mailSubject_;
  option_.MailText = mailText_;
  ControlsToOptions();
  return true;
}

}  // namespace ZRDefine
