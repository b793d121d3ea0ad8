// The engine's forms and its progress window as real windows.
#include <gmock/gmock.h>

#include <QCheckBox>
#include <QComboBox>
#include <QDialog>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QProgressBar>
#include <QPushButton>
#include <QWindow>
#include <thread>

#include "Reuse/Utility/UserInterface.h"
#include "define/Report/CZRReport.h"
#include "support/temporary_folder.h"
#include "ui/on_screen.h"

using namespace ZRDefine;

namespace {

class Dialogs : public OnScreen {
 protected:
  Dialogs() { ZRReuse::CurrentUserInterface(); }  // makes the application

  static void Press(QWidget& widget, Qt::Key key) {
    QKeyEvent event(QEvent::KeyPress, key, {});
    QApplication::sendEvent(&widget, &event);
  }
  static QWidget* Progress() {
    for (QWidget* window : QApplication::topLevelWidgets()) {
      if (window->objectName() == "progress") return window;
    }
    return nullptr;
  }

  const TemporaryFolder folder;
  const platform::ComPtr<CZRReport> report = CZRReport::Create();
};

// No text is cut, and Tab leads from top to bottom.
void ExpectGoodLayout(QDialog& dialog) {
  for (const QWidget* widget : dialog.findChildren<QWidget*>()) {
    if (!qobject_cast<const QLabel*>(widget) && !qobject_cast<const QCheckBox*>(widget)) continue;
    EXPECT_GE(widget->width(), widget->sizeHint().width()) << widget->objectName().toStdString();
  }
  int top = 0;
  for (QWidget* next = dialog.nextInFocusChain(); next != &dialog;
       next = next->nextInFocusChain()) {
    if (next->objectName().toInt() == 0 || next->focusPolicy() == Qt::NoFocus) continue;
    const QRect place(next->mapTo(&dialog, QPoint()), next->size());
    EXPECT_GT(place.bottom(), std::exchange(top, place.top())) << next->objectName().toStdString();
  }
}

TEST_F(Dialogs, EveryExportDialogStoresOnEnterAndNotOnEscape) {
  for (const auto type : {zretXLS, zretTXT, zretHTM, zretRTF, zretPDF, zretCSV, zretIMG}) {
    CZRExportOption& option = *report->PrepareExport(type);
    const std::u16string file = (folder.path / "a.b").u16string();
    for (const bool accepts : {false, true}) {
      WhenShown<QDialog>([&](QDialog& dialog) {
        ExpectGoodLayout(dialog);
        Item<QLineEdit>(dialog, 221).setText(QString::fromStdU16String(file));
        Item<QCheckBox>(dialog, 259).click();
        Screenshot(dialog, QString("export-%1").arg(type));
        Press(Item<QLineEdit>(dialog, 221), accepts ? Qt::Key_Return : Qt::Key_Escape);
      });
      EXPECT_EQ(option.ShowOptionDlg(), accepts) << type;
      EXPECT_EQ(option.FileName.str(), accepts ? file : u"");
      EXPECT_EQ(option.MailExportFile, accepts);
    }
  }
}

TEST_F(Dialogs, ListsEditsAndTheMailDialogReachTheOption) {
  auto& option = static_cast<CZRE2CSVOption&>(*report->PrepareExport(zretCSV));
  option.FileName = (folder.path / "a").u16string();
  WhenShown<QDialog>([](QDialog& dialog) {
    Item<QLineEdit>(dialog, 219).setText(";;");
    Item<QComboBox>(dialog, 20209).setCurrentText("UTF-8");
    WhenShown<QDialog>([](QDialog& mail) {
      ExpectGoodLayout(mail);
      Item<QLineEdit>(mail, 257).setText("li@example.org");
      Item<QPlainTextEdit>(mail, 214).setPlainText("a\nb");
      Screenshot(mail, "mail");
      Item<QPushButton>(mail, 1).click();
    });
    Item<QPushButton>(dialog, 260).click();
    Item<QPushButton>(dialog, 1).click();
  });
  ASSERT_TRUE(option.ShowOptionDlg());
  EXPECT_EQ(option.DelimiterChar, ';');
  EXPECT_EQ(option.TextEncode, zrtemUTF8);
  EXPECT_EQ(option.MailTo.str(), u"li@example.org");
  EXPECT_EQ(option.MailText.str(), u"a\nb");
}

TEST_F(Dialogs, TheAboutBoxNamesTheBuild) {
  QString text;
  WhenShown<QDialog>([&](QDialog& dialog) {
    ExpectGoodLayout(dialog);
    Screenshot(dialog, "about");
    text = Item<QLabel>(dialog, 297).text();
    dialog.close();
  });
  report->About();
  EXPECT_THAT(text.toStdString(), testing::HasSubstr("[Build:6.0.0.1 - 2"));
}

TEST_F(Dialogs, ProgressAppearsMovesAndGoesWithoutAnEventLoop) {
  for (int turn = 0; turn < 20; ++turn) {
    report->SetShowProgressUI(true);
    report->SetProgressText(26074);
    report->SetShowProgressUI(false);
    ASSERT_FALSE(Progress());
  }
  report->SetShowProgressUI(true);
  report->SetProgressText(26037);
  ASSERT_TRUE(Progress());
  EXPECT_TRUE(Progress()->windowHandle()->isExposed());
  EXPECT_EQ(Item<QLabel>(*Progress(), 1003).text(), "正在获取报表记录集数据...");

  const int before = Item<QProgressBar>(*Progress(), 1001).value();
  std::this_thread::sleep_for(std::chrono::milliseconds(510));
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"a", zrftInteger);
  report->PrepareLoadData();
  for (int i = 0; i < 1000; ++i) {
    records.Append();
    records.Post();
  }
  EXPECT_EQ(Item<QProgressBar>(*Progress(), 1001).value(), before + 1);
  Screenshot(*Progress(), "progress");

  EXPECT_TRUE(report->ExportDirect(zretPDF, (folder.path / "a").u16string(), false, false));
  EXPECT_FALSE(Progress());
}

}  // namespace
