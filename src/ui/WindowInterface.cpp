// The entry of the window module, libzregn6ui. It implements Reuse/Window/UserInterface.h with Qt's
// widgets, and is the only part of the project that knows Qt.
//
// The files Qt*.h hold the handles through which the engine reaches a control's windows. Each wraps
// a widget that the user or the host may end at any time (QtWindow.h). The widgets report to the
// engine through their WindowFamily. Dialogs and property pages are the engine's forms, which
// FormWidget mirrors.
#include <QApplication>
#include <QFileDialog>
#include <QMessageBox>
#include <QPushButton>
#include <QTimer>

#include "Reuse/Files/FolderPaths.h"
#include "Reuse/Messages/Language.h"
#include "Reuse/Window/UserInterface.h"
#include "platform/files/path.h"
#include "ui/CProgressDlg.h"
#include "ui/FormWindows.h"
#include "ui/QtDialogWindow.h"
#include "ui/QtViewWindow.h"
#include "ui/RequestFailureDialog.h"
#include "ui/UserTurn.h"
#include "ui/application.h"
#include "ui/texts.h"
#include "user_texts.h"

namespace {

using ZRReuse::MessageStyle;

QMessageBox::Icon IconOf(MessageStyle style) {
  switch (style) {
    case MessageStyle::Error: return QMessageBox::Critical;
    case MessageStyle::Information: return QMessageBox::Information;
    case MessageStyle::YesNo: return QMessageBox::Question;
  }
  return QMessageBox::NoIcon;
}

// The dialog stands on the stack. When the window below it ends meanwhile, as a preview may, the
// dialog leaves that parent rather than be deleted with it.
int RunDialog(QDialog& dialog) {
  const UserTurn turn;
  if (dialog.parent()) {
    QObject::connect(dialog.parent(), &QObject::destroyed, &dialog, [&dialog] {
      dialog.reject();
      dialog.setParent(nullptr);
    });
  }
  return dialog.exec();
}

QString ChosenPath(QFileDialog& dialog) {
  return RunDialog(dialog) == QDialog::Accepted ? dialog.selectedFiles().value(0) : QString();
}

std::u16string ChooseFile(QFileDialog::AcceptMode mode, std::u16string_view typeName,
                          std::u16string_view extension, std::u16string_view proposedPath) {
  QFileDialog dialog(OwnerOfNewWindow());
  dialog.setAcceptMode(mode);
  dialog.setFileMode(mode == QFileDialog::AcceptOpen ? QFileDialog::ExistingFile
                                                     : QFileDialog::AnyFile);
  dialog.setNameFilters({QString("%1(*.%2)").arg(ToQt(typeName), ToQt(extension)),
                         LanguageText(TextId::AllFiles) + "(*)"});
  const auto folder = platform::NativePath(ZRReuse::GetFolderOfPath(proposedPath));
  if (std::error_code error; is_directory(folder, error)) {
    dialog.setDirectory(QString::fromStdString(folder));
  }
  const auto name = ZRReuse::KeepFileNameChars(ZRReuse::GetFileNameOfPath(proposedPath));
  dialog.selectFile(ToQt(name).trimmed());
  return ChosenPath(dialog).toStdU16String();
}

// Answers as much of a message as leaves room for its button. The reason often stands at the end,
// so the middle is left out.
std::u16string ForWindow(std::u16string_view text) {
  constexpr int kMostCharacters = 2000, kMostLines = 30;
  const auto endOfFitting = [](auto begin, auto end, int characters, int lines) {
    return std::find_if(begin, end, [&](char16_t c) {
      characters -= c < 0x2E80 ? 1 : 2;  // Chinese characters are twice as wide.
      lines -= c == u'\n';
      return characters < 0 || lines == 0;
    });
  };
  if (endOfFitting(text.begin(), text.end(), kMostCharacters, kMostLines) == text.end())
    return std::u16string(text);
  constexpr int kHalf = kMostCharacters / 2 - 5;
  const auto head = endOfFitting(text.begin(), text.end(), kHalf, kMostLines / 2);
  const auto tail = endOfFitting(text.rbegin(), text.rend(), kHalf, kMostLines / 2 - 1).base();
  return std::u16string(text.begin(), head).append(u"\n...\n").append(tail, text.end());
}

class WindowInterface final : public ZRReuse::UserInterface {
 public:
  bool ShowMessage(std::u16string_view text, MessageStyle style) override {
    QMessageBox box(IconOf(style), LanguageText(TextId::MessageTitle), ToQt(ForWindow(text)),
                    QMessageBox::NoButton, OwnerOfNewWindow());
    box.setTextFormat(Qt::PlainText);
    if (style != MessageStyle::YesNo) {
      box.addButton(LanguageText(TextId::Ok), QMessageBox::AcceptRole);
      RunDialog(box);
      return false;
    }
    const auto* yes = box.addButton(LanguageText(TextId::Yes), QMessageBox::YesRole);
    box.setEscapeButton(box.addButton(LanguageText(TextId::No), QMessageBox::NoRole));
    RunDialog(box);
    return box.clickedButton() == yes;
  }
  void ShowRequestFailure(std::u16string_view text, std::u16string_view address) override {
    RequestFailureDialog dialog(ToQt(text), ToQt(address), OwnerOfNewWindow());
    RunDialog(dialog);
  }
  std::u16string ChooseOpenFile(std::u16string_view typeName, std::u16string_view extension,
                                std::u16string_view proposedPath) override {
    return ChooseFile(QFileDialog::AcceptOpen, typeName, extension, proposedPath);
  }
  std::u16string ChooseSaveFile(std::u16string_view typeName, std::u16string_view extension,
                                std::u16string_view proposedPath) override {
    return ChooseFile(QFileDialog::AcceptSave, typeName, extension, proposedPath);
  }
  std::u16string ChooseFolder(std::u16string_view title) override {
    QFileDialog dialog(OwnerOfNewWindow(), ToQt(title));
    dialog.setFileMode(QFileDialog::Directory);
    dialog.setOption(QFileDialog::ShowDirsOnly);
    return ChosenPath(dialog).toStdU16String();
  }
  void ShowWaitCursor(bool isOn) override {
    isOn ? QApplication::setOverrideCursor(Qt::WaitCursor) : QApplication::restoreOverrideCursor();
  }
  void ShowProgress(std::u16string_view text) override {
    text.empty() ? CProgressDlg::End() : CProgressDlg::ShowText(ToQt(text));
  }
  void AdvanceProgress() override {
    if (CProgressDlg* progress = CProgressDlg::Current()) progress->Advance();
  }
  void RunForm(ZRReuse::Form& form) override { RunFormDialog(form); }
  std::unique_ptr<ZRReuse::FormWindow> EmbedForm(ZRReuse::Form& form, QWidget* parent) override {
    return EmbedFormWidget(form, parent);
  }
  std::unique_ptr<ZRReuse::ViewWindow> CreateFrame(ZRReuse::CZRWindowBase& handler,
                                                   platform::Object& owner, QWidget* parent,
                                                   platform::Size size) override {
    return QtViewWindow::CreateFrame(handler, owner, parent, size);
  }
  std::unique_ptr<ZRReuse::DialogWindow> CreateDialog(std::function<void()> onEnd) override {
    return CreateQtDialogWindow(std::move(onEnd));
  }
  // A loop of its own also deletes the widgets that wait for it, which processEvents would not.
  void ProcessEvents(std::int32_t milliseconds) override {
    QEventLoop loop;
    QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
    loop.exec();
  }
};

}  // namespace

extern "C" ZRReuse::UserInterface* ZRWindowInterface(bool needsUser) {
  static WindowInterface windows;
  return (needsUser ? CanShowWindows() : CanMakeWindows()) ? &windows : nullptr;
}
